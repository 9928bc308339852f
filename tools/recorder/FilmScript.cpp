#include "recorder/FilmScript.h"

#include <optional>

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"

namespace recorder {
namespace {

std::optional<FilmScript::Cell> ReadCell(std::string_view text) {
    const std::size_t comma = std::min(text.find(','), text.size() - 1);
    const std::optional<int> x = engine::ReadNumber<int>(text.substr(0, comma));
    const std::optional<int> y = engine::ReadNumber<int>(text.substr(comma + 1));
    return x && y ? std::optional(FilmScript::Cell{*x, *y}) : std::nullopt;
}

}  // namespace

engine::Error FilmScript::Read(std::string_view text) {
    for (const std::string_view line : engine::SplitLines(text)) {
        const bool isTap = line.starts_with("tap: ");
        if (!isTap && !line.starts_with("drag: ")) {
            level.append(line).append("\n");
            continue;
        }
        const std::vector<std::string_view> words = engine::Split(line, " ");
        const std::optional<Cell> from = ReadCell(words[1]), to = ReadCell(words.back());
        if (words.size() != (isTap ? 2u : 3u) || !from || !to)
            return {"it isn't clear which cells to touch: " + std::string(line)};
        touches.push_back({*from, *to});
    }
    return touches.empty() ? engine::Error{"it has no \"tap:\" or \"drag:\" line"} : engine::Error{};
}

}  // namespace recorder
