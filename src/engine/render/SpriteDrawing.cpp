#include "engine/render/SpriteDrawing.h"

#include <algorithm>
#include <vector>

#include "engine/render/DrawList.h"

namespace engine {
namespace {

constexpr int kMostTiles = 512;  // along one axis

// A stretch of the sprite along one axis, and where it comes to lie.
struct Span {
    float from, to;  // in the sprite's own units
    float placedFrom, placedTo;
};

// A sprite's measures along one axis.
struct Extent {
    float size, trimmedFrom, trimmedTo, borderLow, borderHigh;
};

class Spans {
  public:
    explicit Spans(const Extent& extent) : mExtent(extent) {}

    // Only the part that the trimmed picture holds.
    void Add(Span span) {
        const float scale =
            span.to > span.from ? (span.placedTo - span.placedFrom) / (span.to - span.from) : 0;
        const float from = std::max(span.from, mExtent.trimmedFrom);
        const float to = std::min(span.to, mExtent.trimmedTo);
        if (to <= from || scale <= 0) return;
        spans.push_back({from, to, span.placedFrom + (from - span.from) * scale,
                         span.placedFrom + (to - span.from) * scale});
    }

    std::vector<Span> spans;

  private:
    const Extent& mExtent;
};

std::vector<Span> SpreadOut(const Extent& extent, SpriteMode mode, float size) {
    Spans result(extent);
    const float middleFrom = extent.borderLow, middleTo = extent.size - extent.borderHigh;
    // Where there is no room for both borders they share it.
    const float squeeze = std::min(1.0f, size / std::max(extent.borderLow + extent.borderHigh, 1e-6f));
    const float placedFrom = extent.borderLow * squeeze, placedTo = size - extent.borderHigh * squeeze;

    result.Add({0, middleFrom, 0, placedFrom});
    if (mode == SpriteMode::Sliced) {
        result.Add({middleFrom, middleTo, placedFrom, placedTo});
    } else {
        const float period = std::max(middleTo - middleFrom, size / kMostTiles);
        for (float at = placedFrom; at < placedTo; at += period) {
            const float length = std::min(period, placedTo - at);
            result.Add({middleFrom, middleFrom + length, at, at + length});
        }
    }
    result.Add({middleTo, extent.size, placedTo, size});
    return std::move(result.spans);
}

std::vector<Span> Fill(const Extent& extent, float from, float to) {
    Spans result(extent);
    result.Add({from * extent.size, to * extent.size, from * extent.size, to * extent.size});
    return std::move(result.spans);
}

}  // namespace

void DrawSprite(DrawList& list, const Sprite& sprite, const SpriteShape& shape, const Matrix& place,
                std::uint32_t color) {
    const Rect& trimmed = sprite.trimmed;
    const Extent extentX{sprite.size.x, trimmed.x, trimmed.x + trimmed.width, sprite.border.left,
                         sprite.border.right};
    const Extent extentY{sprite.size.y, trimmed.y, trimmed.y + trimmed.height, sprite.border.bottom,
                         sprite.border.top};
    Vector2 size = sprite.size;
    std::vector<Span> columns, rows;
    if (shape.mode == SpriteMode::Sliced || shape.mode == SpriteMode::Tiled) {
        size = shape.size;
        columns = SpreadOut(extentX, shape.mode, size.x);
        rows = SpreadOut(extentY, shape.mode, size.y);
    } else {
        const float fill = shape.mode == SpriteMode::Filled ? std::clamp(shape.fill, 0.0f, 1.0f) : 1;
        const FillDirection direction = shape.fillDirection;
        columns = direction == FillDirection::Right  ? Fill(extentX, 0, fill)
                  : direction == FillDirection::Left ? Fill(extentX, 1 - fill, 1)
                                                     : Fill(extentX, 0, 1);
        rows = direction == FillDirection::Up     ? Fill(extentY, 0, fill)
               : direction == FillDirection::Down ? Fill(extentY, 1 - fill, 1)
                                                  : Fill(extentY, 0, 1);
    }

    const float signX = shape.flipX ? -1.0f : 1.0f, signY = shape.flipY ? -1.0f : 1.0f;
    const auto toWorld = [&](float x, float y) {
        const Vector3 point = place.TransformPoint(
            {(x - sprite.pivot.x * size.x) * signX, (y - sprite.pivot.y * size.y) * signY, 0});
        return Vector2{point.x, point.y};
    };
    const Rect& uv = sprite.uv;
    const auto toU = [&](float x) { return uv.x + (x - trimmed.x) / trimmed.width * uv.width; };
    const auto toV = [&](float y) { return uv.y + (y - trimmed.y) / trimmed.height * uv.height; };

    if (columns.empty() || rows.empty()) return;
    DrawList::Vertex* corner = list.AddQuads(columns.size() * rows.size());
    for (const Span& row : rows) {
        for (const Span& column : columns) {
            *corner++ = {
                toWorld(column.placedFrom, row.placedFrom), {toU(column.from), toV(row.from)}, color};
            *corner++ = {toWorld(column.placedTo, row.placedFrom), {toU(column.to), toV(row.from)}, color};
            *corner++ = {toWorld(column.placedFrom, row.placedTo), {toU(column.from), toV(row.to)}, color};
            *corner++ = {toWorld(column.placedTo, row.placedTo), {toU(column.to), toV(row.to)}, color};
        }
    }
}

}  // namespace engine
