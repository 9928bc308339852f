#include "game/tables/CSVTools.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "engine/platform/Files.h"
#include "game/tables/CSVReader.h"

namespace game {
namespace {

// Splits at commas outside of double quotes; the quotes stay.
std::vector<std::string_view> SplitOutsideQuotes(std::string_view line) {
    std::vector<std::string_view> cells;
    std::size_t start = 0;
    bool isQuoted = false;
    for (std::size_t i = 0; i < line.size(); ++i) {
        if (line[i] == '"') isQuoted = !isQuoted;
        if (line[i] != ',' || isQuoted) continue;
        cells.push_back(line.substr(start, i - start));
        start = i + 1;
    }
    cells.push_back(line.substr(start));
    return cells;
}

CsvValue ToValue(std::string_view cell) {
    std::string text(CsvReadHelper::Unwrap(cell, '"', '"'));
    std::erase(text, '\\');
    if (const auto number = engine::ReadNumber<int>(text)) return *number;
    if (engine::EqualsIgnoringCase(engine::Trim(text), "true")) return true;
    if (engine::EqualsIgnoringCase(engine::Trim(text), "false")) return false;
    if (text.find(',') == text.npos) {
        if (const auto number = engine::ReadNumber<float>(text)) return *number;
        if (const auto number = engine::ReadNumber<double>(text)) return *number;
    }
    return text;
}

// "(1, 2)" and the like.
std::string Join(std::string_view brackets, std::initializer_list<float> numbers) {
    std::string text(1, brackets[0]);
    for (const float number : numbers) {
        if (text.size() > 1) text += ", ";
        text += engine::WriteNumber(number);
    }
    return text + brackets[1];
}

}  // namespace

std::vector<engine::OrderedMap<std::string, CsvValue>> ReadUntyped(std::string_view text) {
    std::vector<engine::OrderedMap<std::string, CsvValue>> rows;
    const std::vector<std::string_view> lines = engine::SplitLines(text);
    if (lines.size() <= 1) return rows;
    const std::vector<std::string_view> header = SplitOutsideQuotes(lines[0]);
    for (std::size_t line = 1; line < lines.size(); ++line) {
        const std::vector<std::string_view> cells = SplitOutsideQuotes(lines[line]);
        if (cells[0].empty()) continue;
        auto& row = rows.emplace_back();
        for (std::size_t i = 0; i < std::min(cells.size(), header.size()); ++i) {
            row.Set(std::string(header[i]), ToValue(cells[i]));
        }
    }
    return rows;
}

std::optional<std::vector<std::string>> ReadCSV(std::string_view path) {
    const std::optional<std::string> bytes = engine::Files::Get().Load(path);
    if (!bytes) {
        engine::LogError(std::string(path) + " : File not exist!!!");
        return std::nullopt;
    }
    const std::string text = engine::DecodeText(*bytes);
    const std::vector<std::string_view> lines = engine::SplitLines(text);
    return std::vector<std::string>(lines.begin(), lines.end());
}

bool CsvFileReader::ReadRow(CsvRow& row) {
    const std::size_t end = std::min(mText.find_first_of("\r\n", mPosition), mText.size());
    row.LineText = mText.substr(mPosition, end - mPosition);
    mPosition = end + (mText.compare(end, 2, "\r\n") == 0 ? 2 : end < mText.size() ? 1 : 0);

    const std::string& line = row.LineText;
    row.cells.clear();
    if (line.empty()) return false;
    for (std::size_t i = 0; i <= line.size(); ++i) {  // one cell at a time, up to the comma after it
        std::string& cell = row.cells.emplace_back();
        if (i < line.size() && line[i] == '"') {
            for (++i; i < line.size(); ++i) {
                if (line[i] == '"' && (i + 1 == line.size() || line[++i] != '"')) break;
                cell += line[i];
            }
            i = std::min(line.find(',', i), line.size());
        } else {
            const std::size_t comma = std::min(line.find(',', i), line.size());
            cell = line.substr(i, comma - i);
            i = comma;
        }
    }
    return true;
}

namespace CSVBuilder {

std::string GetCsvLine(std::span<const std::string> values) {
    std::string line;
    for (const std::string& value : values) {
        if (&value != values.data()) line += ',';
        line += value;
    }
    return line;
}

std::string GetString(std::string_view text) {
    return "\"" + std::string(text) + "\"";
}
std::string GetVector2(engine::Vector2 v) {
    return GetString(Join("()", {v.x, v.y}));
}
std::string GetVector3(engine::Vector3 v) {
    return GetString(Join("()", {v.x, v.y, v.z}));
}
std::string GetQuaternion(engine::Quaternion q) {
    return GetString(Join("()", {q.x, q.y, q.z, q.w}));
}
std::string GetColor(engine::Color c) {
    return GetString(Join("<>", {c.r, c.g, c.b, c.a}));
}

std::string GetVector2List(std::span<const engine::Vector2> vectors) {
    std::vector<std::string> pairs;
    for (const engine::Vector2 vector : vectors) pairs.push_back(Join("()", {vector.x, vector.y}));
    return GetString("{" + GetCsvLine(pairs) + "}");
}

}  // namespace CSVBuilder
}  // namespace game
