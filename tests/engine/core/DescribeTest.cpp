#include <gtest/gtest.h>

#include <array>
#include <memory>
#include <optional>

#include "engine/core/Describe.h"
#include "engine/core/DescribeClasses.h"
#include "engine/core/Runtime.h"

namespace {

ENUM(Shape, Round, Square, Star = 10, Cross, Missing = -1)

struct Gem {
    virtual ~Gem() = default;
    std::int16_t carats = 1;
    DESCRIBE(Gem, engine::NoBase, carats)
};
struct Ruby : Gem {
    float glow = 0.5f;
    DESCRIBE(Ruby, Gem, glow)
};

struct Chest {
    std::string name = "chest";
    Shape shape = Shape::Round;
    std::vector<std::unique_ptr<Gem>> gems;
    engine::OrderedMap<std::string, std::vector<int>> keys;
    std::optional<engine::Vector3> place;
    std::array<bool, 2> locks{};
    DESCRIBE(Chest, engine::NoBase, name, shape, gems, keys, place, locks)
};

class Bell : public engine::Component {
  public:
    int rings = 0;
    float volume = 0;
    engine::Ref<engine::SceneObject> rope;
    std::string heard;
    DESCRIBE(Bell, engine::Component, rings, volume, rope, heard)
    DESCRIBE_METHODS(Ring, SetVolume, SetLoud, SetRope, Hear)

    void Ring() { ++rings; }
    int SetVolume(float newVolume) { return static_cast<int>(volume = newVolume); }
    void SetLoud(bool loud) { volume = loud ? 1 : 0; }
    void SetRope(engine::SceneObject* object) { rope = object; }
    void Hear(const std::string& what) { heard = what; }
};
class BigBell : public Bell {
  public:
    DESCRIBE(BigBell, Bell)
};

const engine::DescribedClasses<Ruby, Chest, BigBell> kClasses;

Chest FullChest() {
    Chest chest;
    chest.name = "old";
    chest.shape = Shape::Star;
    chest.gems.push_back(std::make_unique<Ruby>());
    chest.gems.push_back(nullptr);
    chest.gems.push_back(std::make_unique<Gem>());
    static_cast<Ruby&>(*chest.gems[0]).glow = 2;
    chest.keys["b"] = {3, 4};
    chest.keys["a"] = {};
    chest.place = {1, 2, 3};
    chest.locks = {false, true};
    return chest;
}

TEST(Enum, KnowsItsMembers) {
    EXPECT_EQ(engine::EnumName(Shape::Cross), "Cross");
    EXPECT_EQ(static_cast<int>(Shape::Cross), 11);
    EXPECT_EQ(engine::FindEnum<Shape>("Missing"), Shape::Missing);
    EXPECT_EQ(engine::FindEnum<Shape>("star"), std::nullopt);
    EXPECT_EQ(engine::EnumName(static_cast<Shape>(5)), "");
}

TEST(Describe, CopiesAreEqualAndIndependent) {
    const Chest chest = FullChest();
    Chest copy;
    copy.keys["old"] = {1};
    engine::CopyRecord(chest, copy);
    EXPECT_TRUE(engine::AreRecordsEqual(chest, copy));
    EXPECT_NE(copy.keys.Find("b"), nullptr);
    EXPECT_EQ(copy.keys.Find("old"), nullptr);

    static_cast<Ruby&>(*copy.gems[0]).glow = 3;
    EXPECT_FALSE(engine::AreRecordsEqual(chest, copy));
    EXPECT_EQ(static_cast<Ruby&>(*chest.gems[0]).glow, 2);
}

TEST(Describe, FindsOnlyClassesOfTheFamily) {
    EXPECT_EQ(engine::FindClass(engine::ClassOf<Gem>(), "Ruby"), &engine::ClassOf<Ruby>());
    EXPECT_EQ(engine::FindClass(engine::ClassOf<Gem>(), "Chest"), nullptr);
    EXPECT_EQ(engine::FindClass(engine::ClassOf<engine::Component>(), "BigBell"),
              &engine::ClassOf<BigBell>());
}

TEST(Describe, CopiesComponentsAndCallsTheirMethods) {
    engine::Runtime runtime;
    auto& tower = engine::SceneObject::Create("tower");
    auto& bell = tower.AddComponent<BigBell>();
    EXPECT_TRUE(engine::CallMethod(bell, "Ring"));
    EXPECT_TRUE(engine::CallMethod(bell, "SetVolume", 3));
    EXPECT_TRUE(engine::CallMethod(bell, "SetRope", &tower));
    EXPECT_TRUE(engine::CallMethod(bell, "Hear", "dong"));
    EXPECT_FALSE(engine::CallMethod(bell, "Silence"));

    auto* copy = static_cast<BigBell*>(engine::CopyComponent(bell, engine::SceneObject::Create("other")));
    EXPECT_EQ(copy->rings, 1);
    EXPECT_EQ(copy->volume, 3);
    EXPECT_EQ(copy->rope, &tower);
    EXPECT_EQ(copy->heard, "dong");
    engine::CallMethod(*copy, "SetLoud", 2);
    EXPECT_EQ(copy->volume, 1);

    auto& below = engine::SceneObject::Create("belfry", &tower).AddComponent<Bell>();
    engine::CallMethodInTree(tower, "Ring");
    EXPECT_EQ(bell.rings + below.rings, 3);
    EXPECT_TRUE(engine::CallMethodUpwards(below.Object(), "Ring"));
    EXPECT_EQ(below.rings, 2) << "the nearest one";
    tower.SetActive(false);
    engine::CallMethodInTree(tower, "Ring");
    EXPECT_EQ(below.rings, 2);
}

TEST(Describe, FindsTheNearestHandlerAboveAButton) {
    engine::Runtime runtime;
    auto& window = engine::SceneObject::Create("window");
    auto& row = engine::SceneObject::Create("row", &window);
    auto& button = engine::SceneObject::Create("button", &row);
    auto& far = window.AddComponent<BigBell>();
    auto& near = row.AddComponent<BigBell>();
    EXPECT_TRUE(engine::CallMethodUpwards(button, "Ring"));
    EXPECT_EQ(near.rings, 1);
    EXPECT_EQ(far.rings, 0);
    EXPECT_FALSE(engine::CallMethodUpwards(button, "Silence"));

    auto& handler = window.AddComponent<Bell>();
    EXPECT_TRUE(engine::CallMethodUpwards(button, "BigBell.Ring"));
    EXPECT_EQ(near.rings, 2);
    near.Destroy();
    far.Destroy();
    EXPECT_FALSE(engine::CallMethodUpwards(button, "BigBell.Ring"));
    EXPECT_TRUE(engine::CallMethodUpwards(button, "Bell.Ring"));
    EXPECT_EQ(handler.rings, 1);
}

}  // namespace
