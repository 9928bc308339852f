#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Json.h"
#include "engine/core/Text.h"
#include "engine/platform/Files.h"

namespace game {

// Texts out of bundles or files, and records as JSON in the form that the game's tools share.
class FileUtils {
  public:
    static constexpr engine::JsonForm kJsonForm{true, true, "Plexmoor.Game.Common."};

    // Whether a name that came from a server stays in the folder it is used in.
    static bool IsPlainName(std::string_view name);

    // The whole text, or nothing if it can't be opened. A byte-order mark wins over the encoding.
    static std::optional<std::string> CreateStreamReader(std::string_view filePath, engine::Encoding encoding,
                                                         bool bundle);

    // Reads only from the bundles. `data` is nothing, without an error, if none of them lists the path.
    template <class T>
    static engine::Error LoadJsonFile(std::string_view path, std::unique_ptr<T>& data) {
        data = nullptr;
        const std::optional<std::string> text = CreateStreamReader(path, engine::Encoding::Ascii, true);
        if (!text) return {};
        auto record = std::make_unique<T>();
        engine::Error error = engine::ReadJson(*text, *record, kJsonForm);
        if (!error) data = std::move(record);
        return error;
    }
    // Writes to a file, never to a bundle.
    template <class T>
    static engine::FileStatus SaveJsonFile(std::string_view path, const T& data) {
        return engine::Files::Get().Write(path, engine::WriteJson(data, kJsonForm));
    }
};

}  // namespace game
