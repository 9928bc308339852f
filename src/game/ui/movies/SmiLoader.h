#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

struct SubtitleSMI {
    std::int16_t mPosType = 0;  // 0 below; anything else above
    std::int64_t mFrame = 0;    // milliseconds; it stays until the next one
    std::string mContext;       // with colour marks

    bool operator==(const SubtitleSMI&) const = default;
};

// Subtitles out of SAMI files, one folder a language. Nothing: the film runs without.
class SmiLoader {
  public:
    using Subtitles = std::optional<std::vector<SubtitleSMI>>;

    static Subtitles OpenFromResourceSMI(std::string_view fileName);  // built into the app
    static Subtitles OpenFromBundleSMI(std::string_view fileName);

    static std::optional<std::string> GetPath(std::string_view fileName, bool isBundle);
    static int GetLanguageCodeIndex(bool isBundle);  // the place of the folder; -1: has no subtitles

    // One "<SYNC" a line; tags in capitals, except for fonts and line breaks.
    static Subtitles SMIParsing(std::string_view text);
};

}  // namespace game
