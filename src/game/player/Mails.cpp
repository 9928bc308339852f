#include "game/player/Mails.h"

#include <algorithm>

#include "game/foundation/ArrayExtensions.h"
#include "game/player/CachingManager.h"

namespace game::CachingManager {

std::vector<Mail>& GetMailList() {
    return GameCache().mailCache.mails;
}

void SetMailList(const std::vector<Mail>& mails) {
    GetMailList() = mails;
}

void AddMail(const Mail& mail) {
    GetMailList().push_back(mail);
}

Mail GetMail(int mailIndex) {
    const std::vector<Mail>& mails = GetMailList();
    return IsInOfRange(mails, mailIndex) ? mails[static_cast<std::size_t>(mailIndex)] : Mail();
}

Mail GetMailFindIndex(std::int64_t mailIndex) {
    const std::vector<Mail>& mails = GetMailList();
    const auto found = std::find_if(mails.begin(), mails.end(),
                                    [mailIndex](const Mail& mail) { return mail.id == mailIndex; });
    return found == mails.end() ? Mail() : *found;
}

}  // namespace game::CachingManager
