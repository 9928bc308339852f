#include "engine/render/Material.h"

#include <algorithm>

namespace engine {

Material::Material(const Shader& shader) : mShader(&shader) {
    for (const Shader::Property& property : shader.properties) mValues.push_back(property.usual);
}

void Material::SetShader(const Shader& shader) {
    std::vector<Vector4> values;
    for (const Shader::Property& property : shader.properties) {
        const Vector4* kept = FindValue(property.id);
        values.push_back(kept ? *kept : property.usual);
    }
    mShader = &shader;
    mValues = std::move(values);
}

const Vector4* Material::FindValue(int id) const {
    for (std::size_t i = 0; i < mValues.size(); ++i) {
        if (mShader->properties[i].id == id) return &mValues[i];
    }
    return nullptr;
}

Vector4 Material::GetVector(int id) const {
    const Vector4* value = FindValue(id);
    return value ? *value : Vector4{};
}

void Material::SetVector(int id, Vector4 value) {
    if (const Vector4* own = FindValue(id)) mValues[static_cast<std::size_t>(own - mValues.data())] = value;
}

bool Material::IsKeywordEnabled(std::string_view keyword) const {
    return std::ranges::find(mKeywords, keyword) != mKeywords.end();
}

void Material::SetKeyword(std::string_view keyword, bool enabled) {
    if (IsKeywordEnabled(keyword) == enabled) return;
    if (enabled) {
        mKeywords.emplace_back(keyword);
    } else {
        std::erase(mKeywords, keyword);
    }
}

}  // namespace engine
