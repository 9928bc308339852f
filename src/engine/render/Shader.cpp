#include "engine/render/Shader.h"

#include <algorithm>
#include <array>

namespace engine {

int PropertyId(std::string_view name) {
    static std::vector<std::string> names;
    const auto known = std::ranges::find(names, name);
    if (known != names.end()) return static_cast<int>(known - names.begin());
    names.emplace_back(name);
    return static_cast<int>(names.size()) - 1;
}

const Shader* Shader::Find(std::string_view name) {
    constexpr Vector4 kWhite{1, 1, 1, 1}, kOne{1, 0, 0, 0}, kNone{};
    constexpr Vector4 kEverywhere{-1e6f, -1e6f, 1e6f, 1e6f};
    const Property color{PropertyId("_Color"), kWhite};
    const Property intensity{PropertyId("_Intensity"), kOne};
    const Property grayness{PropertyId("_EffectAmount"), kNone};
    const Property area{PropertyId("_Area"), kEverywhere};
    static const std::array shaders{
        Shader{"Sprites/Default", {color}, false},
        Shader{"Unlit/Transparent Colored", {color}, false},
        Shader{"Unlit/Transparent Colored Burn", {color, intensity}, false},
        Shader{"Unlit/Transparent Colored (Gray)", {color, grayness, intensity}, false},
        Shader{"Particles/Additive", {color}, true},
        Shader{"Particles/Additive Area Clip", {color, area}, true},
    };
    const auto shader = std::ranges::find(shaders, name, &Shader::name);
    return shader == shaders.end() ? nullptr : &*shader;
}

const Shader& Shader::Plain() {
    static const Shader* plain = Find("Sprites/Default");
    return *plain;
}

}  // namespace engine
