#include <gtest/gtest.h>

#include "game/board/TestBoard.h"
#include "game/content/ObjectPool.h"

namespace game {
namespace {

class PoolTest : public testing::Test {
  protected:
    ObjectPool& NewPool(int size) {
        ObjectPool& pool = engine::SceneObject::Create("pool").AddComponent<ObjectPool>();
        EXPECT_TRUE(pool.Initialize(size, engine::Template::Compile(R"({"name": "thing"})", "thing")));
        return pool;
    }

    TestGame mGame;
};

TEST_F(PoolTest, KeepsAsManyAsItBeganWith) {
    for (const auto& [size, kept] : {std::pair(2, 2), std::pair(0, 5)}) {
        ObjectPool& pool = NewPool(size);
        EXPECT_EQ(pool.GetPoolCount(), size);
        std::vector<engine::Ref<engine::SceneObject>> taken;
        for (int i = 0; i < 8; ++i) taken.push_back(pool.GetObject());
        EXPECT_EQ(pool.GetPoolCount(), 0);
        for (const auto& object : taken) pool.ReturnObject(*object);
        EXPECT_EQ(pool.GetPoolCount(), kept);
        mGame.runtime.RunFrame();
        EXPECT_EQ(pool.Object().Children().size(), static_cast<std::size_t>(kept));
    }
}

TEST_F(PoolTest, TakesBackOnceAndAsNew) {
    ObjectPool& pool = NewPool(1);
    engine::SceneObject& object = *pool.GetObject();
    const engine::Ref<engine::SceneObject> ref(&object);
    engine::SceneObject& elsewhere = engine::SceneObject::Create("elsewhere");
    object.SetParent(&elsewhere);
    object.SetLocalPosition({1, 2, 3});

    // Any pool may be asked: the object returns to its own.
    NewPool(3).ReturnObject(object);
    pool.ReturnObject(object);
    EXPECT_EQ(pool.GetPoolCount(), 1);
    EXPECT_FALSE(ref) << "who kept it must not find it in its next life";
    EXPECT_EQ(pool.GetObject(), &object);
    EXPECT_EQ(object.Parent(), &pool.Object());
    EXPECT_EQ(object.LocalPosition(), engine::Vector3{});
}

TEST_F(PoolTest, ForgetsWhatIsDestroyed) {
    ObjectPool& pool = NewPool(2);
    engine::SceneObject* used = pool.GetObject();
    used->Destroy();
    pool.Reset();  // in the same frame
    mGame.runtime.RunFrame();
    EXPECT_EQ(pool.GetPoolCount(), 1);
    engine::SceneObject* idle = pool.GetObject();
    ASSERT_NE(idle, nullptr);
    pool.ReturnObject(*idle);
    idle->Destroy();
    EXPECT_FALSE(pool.GetObject()->IsDestroyed());

    engine::SceneObject& left = *pool.GetObject();
    left.SetParent(nullptr);
    pool.Object().DestroyNow();
    ReturnOrDestroy(&left);
    EXPECT_TRUE(left.IsDestroyed());
}

}  // namespace
}  // namespace game
