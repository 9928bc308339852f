#include "game/net/AccountTerms.h"

#include "engine/core/Text.h"
#include "engine/platform/Window.h"

namespace game {

// The device says "ko-KR", or only "ko".
std::string AccountTerms::GetCountryCode() {
    const std::string language = engine::Window::Exists() ? engine::Window::Get().Language() : std::string();
    const std::size_t country = language.find('-');
    return country == std::string::npos ? std::string() : engine::ToLower(language.substr(country + 1));
}

}  // namespace game
