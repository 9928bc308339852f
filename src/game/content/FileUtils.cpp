#include "game/content/FileUtils.h"

#include <algorithm>

#include "engine/assets/TextAsset.h"
#include "game/content/ResourcesManager.h"

namespace game {

bool FileUtils::IsPlainName(std::string_view name) {
    return !name.empty() && name != "." && name != ".." && std::ranges::none_of(name, [](char c) {
        return c == '/' || c == '\\' || c == ':' || static_cast<unsigned char>(c) < ' ' || c == 0x7f;
    });
}

std::optional<std::string> FileUtils::CreateStreamReader(std::string_view filePath, engine::Encoding encoding,
                                                         bool bundle) {
    if (!bundle) {
        const std::optional<std::string> bytes = engine::Files::Get().Load(filePath);
        return bytes ? std::optional(engine::DecodeText(*bytes, encoding)) : std::nullopt;
    }
    const auto text = ResourcesManager::Load<engine::TextAsset>(filePath, true);
    return text ? std::optional(engine::DecodeText(text->bytes, encoding)) : std::nullopt;
}

}  // namespace game
