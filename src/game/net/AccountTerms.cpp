#include "game/net/AccountTerms.h"

#include <algorithm>
#include <string_view>

#include "engine/core/Text.h"
#include "engine/platform/DeviceInfo.h"
#include "game/flow/WindowHost.h"
#include "game/foundation/LocalPrefs.h"
#include "game/tables/TextTables.h"

namespace game {
namespace {

constexpr std::string_view PREFS_STRING_TERMS_SERVICE = "PREFS_STRING_TERMS_SERVICE";

}  // namespace

std::string AccountTerms::GetCountryCode() {
    return engine::ToLower(engine::DeviceInfo::Read().country);
}

bool AccountTerms::MustAgreedPush() {
    return GetCountryCode() == "kr";
}

bool AccountTerms::MustAgreedTerms() {
    const std::string country = GetCountryCode();
    return country == "kr" || country == "jp" ||
           std::ranges::any_of(GameTableManager::RowsOf<EuropeTable>(), [&country](const auto& entry) {
               return engine::EqualsIgnoringCase(entry.value->code, country);
           });
}

bool AccountTerms::HasAgreedTerms() {
    return LocalPrefs::GetBoolFromKey(PREFS_STRING_TERMS_SERVICE, false);
}

void AccountTerms::SetAgreedTerms(bool isAgree) {
    LocalPrefs::SetBoolFromKey(PREFS_STRING_TERMS_SERVICE, isAgree);
}

void AccountTerms::OnTermsOfService() {
    if (!HasAgreedTerms() && MustAgreedTerms()) WindowHost::Get().OpenModalWindow("UITermsOfServicePopup");
}

}  // namespace game
