#include "game/ui/lobby/town/TownHouse.h"

#include <memory>

#include "engine/core/SceneObject.h"
#include "engine/render/Picking.h"

namespace game {

void TownHouse::OnTap() {
    const engine::Vector2 size = Object().GetComponent<engine::PickBox>()->size;
    const engine::Vector3 foot = Object().LocalPosition(), middle = street->Object().LocalPosition();
    const engine::Vector2 whole = street->Size();
    auto cut = std::make_shared<engine::Sprite>(*street->sprite);
    const engine::Rect uv = cut->uv;
    cut->uv = {uv.x + uv.width * ((foot.x - size.x / 2 - middle.x) / whole.x + 0.5f),
               uv.y + uv.height * ((foot.y - middle.y) / whole.y + 0.5f), uv.width * size.x / whole.x,
               uv.height * size.y / whole.y};
    cut->size = size;
    cut->trimmed = {0, 0, size.x, size.y};
    cut->pivot = {0.5f, 0};

    engine::SceneObject& swollen = engine::SceneObject::Create("swollen", &Object());
    swollen.SetLayer(Object().Layer());
    auto& picture = swollen.AddComponent<engine::SpriteRenderer>();
    picture.sprite = std::move(cut);
    picture.materials = street->materials;
    engine::Tween::Scale(swollen, {1.03f, 1.03f, 1}, 0.1f)
        .SetPingPong()
        .OnComplete([&swollen] { swollen.Destroy(); })
        .Start();
}

}  // namespace game
