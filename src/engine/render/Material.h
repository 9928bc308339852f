#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"

namespace engine {

// A shader with its values. Setting a value that the shader lacks changes nothing.
class Material {
  public:
    explicit Material(const Shader& shader = Shader::Plain());

    const Shader& GetShader() const { return *mShader; }
    void SetShader(const Shader& shader);  // values that both have are kept

    bool HasProperty(int id) const { return FindValue(id) != nullptr; }
    bool HasProperty(std::string_view name) const { return HasProperty(PropertyId(name)); }
    Vector4 GetVector(int id) const;  // zero if it has none
    void SetVector(int id, Vector4 value);
    float GetFloat(int id) const { return GetVector(id).x; }
    void SetFloat(int id, float value) { SetVector(id, {value, 0, 0, 0}); }
    Color GetColor(int id) const { return ToColor(GetVector(id)); }
    void SetColor(int id, Color color) { SetVector(id, ToVector4(color)); }

    bool IsKeywordEnabled(std::string_view keyword) const;
    void SetKeyword(std::string_view keyword, bool enabled);

    static constexpr int kUsualQueue = 3000;
    int renderQueue = kUsualQueue;  // among renderers of equal sorting order, lower ones draw first
    TextureRef texture;             // of meshes; sprites bring their own
    Vector2 textureOffset{};

  private:
    const Vector4* FindValue(int id) const;

    const Shader* mShader;
    std::vector<Vector4> mValues;  // in the order of the shader's properties
    std::vector<std::string> mKeywords;
};

using MaterialRef = std::shared_ptr<Material>;

}  // namespace engine
