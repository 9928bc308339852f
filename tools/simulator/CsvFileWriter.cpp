#include "simulator/CsvFileWriter.h"

#include "engine/core/Json.h"

namespace game {
namespace {

// Records and maps have no place in a cell.
bool IsColumn(const engine::FieldInfo& field) {
    switch (field.type->kind) {
        case engine::TypeKind::Record:
        case engine::TypeKind::Owned:
        case engine::TypeKind::Map:
        case engine::TypeKind::Reference:
        case engine::TypeKind::Asset: return false;
        default: return true;
    }
}

std::string ToCell(const engine::TypeInfo& type, const void* value) {
    if (type.kind == engine::TypeKind::Text) return *static_cast<const std::string*>(value);
    if (type.kind == engine::TypeKind::Bool) return *static_cast<const bool*>(value) ? "True" : "False";
    if (type.kind == engine::TypeKind::Enumeration) {
        const auto& enumeration = static_cast<const engine::EnumerationType&>(type);
        return std::string(enumeration.info().NameOf(enumeration.Load(value)));
    }
    if (type.kind == engine::TypeKind::List) {
        const auto& list = static_cast<const engine::ListType&>(type);
        std::string text = "{";
        for (std::size_t i = 0; i < list.Count(value); ++i) {
            text += (i > 0 ? "," : "") + ToCell(list.element, list.At(value, i));
        }
        return text + "}";
    }
    return engine::WriteJson(type, value);  // numbers
}

std::string Quoted(const std::string& text) {
    if (text.find_first_of("\",\r\n") == text.npos) return text;
    std::string quoted = "\"";
    for (const char letter : text) quoted += letter == '"' ? std::string("\"\"") : std::string(1, letter);
    return quoted + '"';
}

}  // namespace

void CsvFileWriter::WriteRow(CsvRow& row) {
    row.LineText.clear();
    for (const std::string& text : row) {
        if (&text != &row.front()) row.LineText += ',';
        row.LineText += Quoted(text);
    }
    mStream << row.LineText << '\n';
}

void CsvFileWriter::WriteNames(const engine::ClassDetails& details) {
    CsvRow row;
    for (const engine::FieldInfo& field : details.fields) {
        if (IsColumn(field)) row.emplace_back(field.name);
    }
    WriteRow(row);
}

void CsvFileWriter::WriteValues(const engine::ClassDetails& details, const void* record) {
    CsvRow row;
    for (const engine::FieldInfo& field : details.fields) {
        if (IsColumn(field)) row.push_back(ToCell(*field.type, field.In(record)));
    }
    WriteRow(row);
}

}  // namespace game
