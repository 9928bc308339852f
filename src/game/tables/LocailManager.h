#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Enum.h"
#include "game/foundation/Singleton.h"

namespace engine {
class Font;
}

namespace game {

// Any other number is a language that the game doesn't speak: it shows English, in each label's own font.
ENUM(SystemLanguage, Dutch = 9, English = 10, French = 14, German = 15, Italian = 21, Japanese = 22,
     Korean = 23, Polish = 27, Portuguese = 28, Russian = 30, Spanish = 34, Turkish = 37,
     ChineseSimplified = 40, ChineseTraditional = 41, Unknown = 42)

// The language that the game is shown in: the player's choice or, until there is one, the device's. Its code
// names the text files; its fonts are used only after LoadFont.
class LocailManager : public Singleton<LocailManager> {
  public:
    using Font = std::shared_ptr<const engine::Font>;

    ~LocailManager();
    void Initialize();

    SystemLanguage GetPrefsLanguageType() const;  // Unknown: the player has not chosen
    void SetPrefsLanguageType(SystemLanguage type);
    SystemLanguage GetLanguage() const;  // the device's
    // Loads neither texts nor fonts.
    void ChangeLanguage(SystemLanguage type, bool isSetPrefs);

    std::string_view LanguageTypeToCountryCode() const {
        return TargetLanguageTypeToCountryCode(mLanguageType);
    }
    static std::string_view TargetLanguageTypeToCountryCode(SystemLanguage targetLanguage);
    const std::string& GetCountryCode() const { return mCountryCode; }
    SystemLanguage GetLanguageCode() const { return mLanguageType; }

    // At the start, from the bundles that came with the app.
    void LoadResourceFont();
    void LoadFont(bool isFontChangeEvent);

    const Font& GetTitleFont() const { return mCurrentTitleFont; }
    const Font& GetDecriptionFont() const { return mCurrentDecriptionFont; }
    const Font& GetNumberFont() const { return mCurrentNumberFont; }

  private:
    static Font LoadFont(const std::string& fontName);
    void UseCodeOfLanguage();

    SystemLanguage mLanguageType = SystemLanguage::Unknown;
    std::string mCountryCode;
    Font mCurrentTitleFont, mCurrentDecriptionFont, mCurrentNumberFont;
};

}  // namespace game
