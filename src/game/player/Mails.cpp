#include "game/player/Mails.h"

#include <algorithm>

#include "game/flow/UIEvent.h"
#include "game/foundation/ArrayExtensions.h"
#include "game/foundation/LocalPrefs.h"
#include "game/net/GameAccountManager.h"
#include "game/player/CachingManager.h"

namespace game::CachingManager {
namespace {

std::string MailBadgeKey() {
    return LocalPrefs::GetKey("{0}_{1}", "PREFS_SETTING_MAIL_BADGE",
                              GameAccountManager::Instance().GetUserKey());
}

}  // namespace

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

bool HasMailBadge() {
    return LocalPrefs::GetBoolFromKey(MailBadgeKey(), false);
}

void SetMailBadge(bool isShown) {
    LocalPrefs::SetBoolFromKey(MailBadgeKey(), isShown);
    UIEvent::Invoke<EventMailBadge>();
}

}  // namespace game::CachingManager
