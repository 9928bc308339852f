#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/core/ClassInfo.h"
#include "engine/core/Error.h"

namespace engine {

class Bundle;
class Font;
class Template;
class Texture;
struct AnimatorController;
struct AudioClip;
struct SheetFile;
struct Sprite;
struct SpriteSheet;
struct TextAsset;

// A file on its way to become an asset.
struct AssetFile {
    std::string_view path;  // as its bundle lists it
    std::string bytes;
    Bundle& bundle;  // for what the asset is made of besides
};

// What an asset can be asked for as. There is one object of each kind, so its address tells it.
struct AssetKind {
    std::string_view name;
    std::vector<std::string_view> extensions;  // of the files that can become one
    // Without an error there is an asset.
    Error (*load)(AssetFile& file, std::shared_ptr<void>& asset);

    bool Accepts(std::string_view path) const;
};

Error LoadRecord(const AssetFile& file, const ClassInfo& info, void* record);

// The kind behind a C++ type. Any described record is one, too: configuration, read from JSON.
template <class T>
const AssetKind& KindOf() {
    static const AssetKind kKind{
        T::DescribedName(), {".json"}, [](AssetFile& file, std::shared_ptr<void>& asset) {
            auto record = std::make_shared<T>();
            asset = record;
            return LoadRecord(file, ClassOf<T>(), record.get());
        }};
    return kKind;
}
// None for a type that is no asset.
const AssetKind* FindKind(const std::type_info& type);

template <>
const AssetKind& KindOf<AnimatorController>();
template <>
const AssetKind& KindOf<AudioClip>();
template <>
const AssetKind& KindOf<SheetFile>();  // the list of a sheet, without its texture
template <>
const AssetKind& KindOf<Texture>();
template <>
const AssetKind& KindOf<Sprite>();  // a picture that stands alone; those of a sheet are found by name
template <>
const AssetKind& KindOf<SpriteSheet>();
template <>
const AssetKind& KindOf<Template>();
template <>
const AssetKind& KindOf<TextAsset>();
template <>
const AssetKind& KindOf<Font>();

}  // namespace engine
