#include "engine/render/DrawList.h"

namespace engine {

void DrawList::Clear() {
    mVertexCount = 0;
    mBatches.clear();
    mViews.clear();
    mHasNewState = true;
}

void DrawList::BeginView(const View& view) {
    mViews.push_back(view);
    mViews.back().firstBatch = static_cast<std::uint32_t>(mBatches.size());
    mClip = {};
    mTexture = nullptr;
    Resolve(nullptr);
}

void DrawList::Use(const TextureRef& texture, const Material* material) {
    if (texture == mTexture && material == mMaterial) return;
    mTexture = texture;
    Resolve(material);
}

void DrawList::SetClip(const ClipRegion& clip) {
    if (clip == mClip) return;
    mClip = clip;
    Resolve(mMaterial);
}

void DrawList::Resolve(const Material* material) {
    static const int kColor = PropertyId("_Color"), kIntensity = PropertyId("_Intensity"),
                     kGrayness = PropertyId("_EffectAmount"), kArea = PropertyId("_Area");
    mMaterial = material;
    mHasNewState = true;
    mState = {mClip};
    mTint = {};
    mIsAdditive = false;
    if (!material) return;

    const Shader& shader = material->GetShader();
    mIsAdditive = shader.isAdditive;
    for (const Shader::Property& property : shader.properties) {
        const Vector4 value = material->GetVector(property.id);
        if (property.id == kColor) {
            mTint = ToColor(value);
        } else if (property.id == kIntensity) {
            mState.intensity = value.x;
        } else if (property.id == kGrayness) {
            mState.grayness = value.x;
        } else if (property.id == kArea) {  // left, bottom, right, top
            mState.clip = {{(value.x + value.z) / 2, (value.y + value.w) / 2},
                           {(value.z - value.x) / 2, (value.w - value.y) / 2},
                           {}};
        }
    }
}

void DrawList::BeginBatch() {
    mHasNewState = false;
    const bool isFirst = mBatches.size() == mViews.back().firstBatch;
    if (!isFirst && mBatches.back().texture == mTexture && mBatches.back().state == mState) return;
    mBatches.push_back({mTexture, mState, static_cast<std::uint32_t>(mVertexCount / 4), 0});
}

std::span<const DrawList::Batch> DrawList::BatchesOf(std::size_t view) const {
    const std::size_t end = view + 1 < mViews.size() ? mViews[view + 1].firstBatch : mBatches.size();
    return std::span(mBatches).subspan(mViews[view].firstBatch, end - mViews[view].firstBatch);
}

void DrawList::Grow() {
    mVertices.resize(std::max(mVertexCount, mVertices.size() * 2));
}

}  // namespace engine
