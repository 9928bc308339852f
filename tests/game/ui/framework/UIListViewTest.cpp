#include "engine/widgets/WidgetTest.h"
#include "game/ui/framework/UIListView.h"

namespace game {
namespace {

// 600 x 400 of a list whose rows are 100 high.
struct ListOfRows : engine::WidgetTest {
    ListOfRows() {
        engine::SceneObject& object = engine::SceneObject::Create("list", &window);
        auto& panel = object.AddComponent<engine::Panel>();
        panel.clips = true;
        panel.clipSize = {600, 400};
        list.mScrollView = &object.AddComponent<engine::ScrollView>();
        list.mItem = &Add(object, "row", {}, {600, 100});
        list.OnUpdateItem = [this](int index, engine::SceneObject& row) {
            EXPECT_EQ(row.Name(), std::to_string(index));
            ++filled;
        };
    }
    std::string Shown() const {
        std::string names;
        for (int i = 0; i < list.GetItemCount(); ++i) {
            const engine::SceneObject* row = list.GetItemObject(i);
            if (row && row->IsActive()) names += row->Name() + " ";
        }
        return names;
    }
    void ScrollBy(float way) { list.mScrollView->MoveRelative({0, way}); }

    UIListView& list = window.AddComponent<UIListView>();
    int filled = 0;
};

TEST_F(ListOfRows, FillsOnlyWhatComesIntoView) {
    list.Init(0, 0, 1000, false);
    EXPECT_EQ(Shown(), "0 1 2 3 4 5 ");
    filled = 0;
    ScrollBy(250);
    EXPECT_EQ(filled, 1);
    EXPECT_EQ(Shown(), "1 2 3 4 5 6 ");
    ScrollBy(50'000);
    ASSERT_TRUE(list.GetItemObject(502));
    ScrollBy(-50'250);
    EXPECT_EQ(Shown(), "0 1 2 3 4 5 ");
}

TEST_F(ListOfRows, NeverShowsWhatIsNotThere) {
    list.Init(0, 0, 3, false);
    EXPECT_EQ(Shown(), "0 1 2 ");
    EXPECT_FALSE(list.mScrollView->IsEnabled());
    list.Init(250, 100, 9, true);  // two in a row
    ScrollBy(1000);
    EXPECT_EQ(Shown(), "0 1 2 3 4 5 6 7 8 ");
    list.SetItemCount(0, true);
    EXPECT_EQ(Shown(), "");
}

TEST_F(ListOfRows, BeginsAtItsFirstRowWhenTheDataComesLater) {
    list.Init(0, 0, 0, false);
    runtime.RunFrame();
    list.Reset();
    list.SetItemCount(20, true);
    runtime.RunFor(1);
    EXPECT_EQ(list.mScrollView->Object().LocalPosition(), engine::Vector3{});
    EXPECT_EQ(Shown(), "0 1 2 3 4 5 ");
}

TEST_F(ListOfRows, GoesToARow) {
    list.Init(0, 0, 1000, false);
    list.SetFocusImmediate(999);
    ASSERT_TRUE(list.GetItemObject(999));
    EXPECT_EQ(list.GetFocusPos(999, false), list.mScrollView->Object().LocalPosition());
    list.SetFocus(-3, 8);
    runtime.RunFor(10);
    EXPECT_TRUE(list.GetItemObject(0));
}

}  // namespace
}  // namespace game
