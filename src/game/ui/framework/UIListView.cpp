#include "game/ui/framework/UIListView.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <string>
#include <utility>

#include "engine/assets/Template.h"
#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/PanelSpring.h"

namespace game {
namespace {

const engine::DescribedClasses<UIListView, UICustomListViewCenterOnChild> kClasses;

constexpr float kStayInside = 7, kToStart = 8;  // strengths of springs

int LinesFor(int count, int perLine) {
    return (count + perLine - 1) / perLine;
}

}  // namespace

// --- Set-up

void UIListView::Init(float itemSizeX, float itemSizeY, int itemCount, bool forceItemSize,
                      int addRowORColumn) {
    Clear();
    mAddRowORColumn = addRowORColumn;
    mGetItemCount = itemCount;
    if (!mScrollView || !mItem) return;
    mPanel = &mScrollView->GetPanel();
    mPanel->onClipMoved = [self = engine::Ref<UIListView>(this)](engine::Panel&) {
        if (self) self->OnMove();
    };
    mScrollView->onStoppedMoving = OnStopMoving;
    mItem->SetActive(false);
    mTotalItemSize = MeasureItem({itemSizeX, itemSizeY}, forceItemSize) + mItemPadding;
    if (mTotalItemSize.x <= 0 || mTotalItemSize.y <= 0) return;
    Arrange(View());
    for (int i = 0; i < ScrollShowMaxItemCount(); ++i) {
        mlistItem.push_back({i, &engine::CopyObject(*mItem, &Parent())});
    }
    Reset();
}

engine::Vector2 UIListView::MeasureItem(engine::Vector2 given, bool force) const {
    if (force) return given;
    const engine::Rect bounds = engine::BoundsOfWidgets(*mItem, *mItem, true);
    if (const auto* widget = mItem->GetComponent<engine::Widget>()) return widget->Size();
    return bounds.width > 0 && bounds.height > 0 ? engine::Vector2{bounds.width, bounds.height} : given;
}

engine::Vector2 UIListView::View() const {
    const engine::Vector2 view = mPanel->clipSize;
    return mViewSizeCustom ? engine::Vector2{view.x, mViewSizeCustom->Size().y} : view;
}

// At least one line, or nothing could ever be recycled.
void UIListView::CountLines(engine::Vector2 view) {
    const engine::Vector2 cell = mTotalItemSize;
    if (mHorizontal) {
        mRowCount = std::max(1, static_cast<int>(view.y / cell.y));
        mColumnCount = std::max(1, static_cast<int>(std::lround(view.x / cell.x)) + mAddRowORColumn);
    } else {
        mColumnCount = std::max(1, static_cast<int>(view.x / cell.x));
        mRowCount = std::max(1, static_cast<int>(std::lround(view.y / cell.y)) + mAddRowORColumn);
    }
}

void UIListView::Arrange(engine::Vector2 view) {
    const engine::Vector2 cell = mTotalItemSize;
    mHorizontal = mScrollView->movement == engine::ScrollMovement::Horizontal;
    CountLines(view);
    if (mHorizontal) {
        mInitPosition = {(cell.x - view.x) / 2, cell.y * static_cast<float>(mRowCount - 1) / 2, 0};
        mInitBound = -(view.x + mItemPadding.x) / 2;
    } else {
        mInitPosition = {-cell.x * static_cast<float>(mColumnCount - 1) / 2, (view.y - cell.y) / 2, 0};
        mInitBound = (view.y - mItemPadding.y) / 2;
    }
    if (mInitPosition_custom) mInitPosition = *mInitPosition_custom;
}

void UIListView::Clear() {
    for (const ListViewItem& item : std::exchange(mlistItem, {})) {
        if (item.object) item.object->Destroy();
    }
}

void UIListView::Reset() {
    for (int i = 0; i < static_cast<int>(mlistItem.size()); ++i) {
        const ListViewItem item = mlistItem[static_cast<std::size_t>(i)];
        if (item.object) item.object->SetLocalPosition(CellOf(i));
        Show(item, i);
    }
    if (mlistItem.empty() || mIsAlwaysDragable) return;
    mScrollView->SetEnabled(true);
    mScrollView->Halt();
    mScrollView->MoveRelative(mPanel->ClipOffset());  // also with nothing to show yet
    mScrollView->SetEnabled(ContentsSize() >= ViewSize());
}

void UIListView::SetItemCount(int count, bool refresh) {
    mGetItemCount = count;
    if (refresh) Refresh();
}

void UIListView::Refresh() {
    const std::vector<ListViewItem> items = mlistItem;  // a copy, as the window is called
    for (const ListViewItem& item : items) Show(item, item.mIndex);
    StayInside();
}

engine::Routine UIListView::RefreshRoutine() {
    const std::vector<ListViewItem> items = mlistItem;
    for (const ListViewItem& item : items) {
        const bool isThere = item.mIndex >= 0 && item.mIndex < mGetItemCount;
        Show(item, item.mIndex);
        if (isThere) co_await engine::NextFrame();
    }
    StayInside();
}

void UIListView::Show(ListViewItem item, int index) {
    if (!item.object) return;
    const auto record = std::ranges::find(mlistItem, item.object, &ListViewItem::object);
    if (record != mlistItem.end()) record->mIndex = index;
    item.object->SetName(std::to_string(index));
    const bool isThere = index >= 0 && index < mGetItemCount;
    if (isThere && OnUpdateItem) OnUpdateItem(index, *item.object);
    if (item.object) item.object->SetActive(isThere);
}

// --- Where things are

engine::Vector3 UIListView::CellOf(int index) const {
    const int column = mHorizontal ? index / mRowCount : index % mColumnCount;
    const int row = mHorizontal ? index % mRowCount : index / mColumnCount;
    return mInitPosition + engine::Vector3{static_cast<float>(column) * mTotalItemSize.x,
                                           -static_cast<float>(row) * mTotalItemSize.y, 0};
}

float UIListView::ContentsSize() const {
    if (mHorizontal) return mTotalItemSize.x * static_cast<float>(LinesFor(mGetItemCount, mRowCount));
    return mTotalItemSize.y * static_cast<float>(LinesFor(mGetItemCount, mColumnCount)) - mItemPadding.y;
}

float UIListView::ViewSize() const {
    return mHorizontal ? mPanel->clipSize.x : mPanel->clipSize.y;
}

engine::Vector2 UIListView::ViewCenter() const {
    const engine::Rect clip = mPanel->Clip();
    return {clip.x + clip.width / 2, clip.y + clip.height / 2};
}

engine::SceneObject* UIListView::GetItemObject(int index) const {
    const auto found = std::ranges::find(mlistItem, index, &ListViewItem::mIndex);
    return found == mlistItem.end() ? nullptr : found->object.Get();
}

engine::Vector3 UIListView::GetIndexPos(int index, bool isWorld) const {
    return isWorld && mScrollView ? Parent().ToWorld(CellOf(index)) : CellOf(index);
}

// --- Scrolling

void UIListView::OnMove() {
    if (mFocusImmediateRun || mlistItem.empty()) return;
    UpdateScroll();
    UpdateScrollBars();
}

void UIListView::UpdateScroll() {
    while (!mlistItem.empty() && HasLeft(mlistItem.front(), false) && MoveLineToEnd()) {
    }
    while (!mlistItem.empty() && HasLeft(mlistItem.back(), true) && MoveLineToFront()) {
    }
    mScrollView->InvalidateBounds();
}

// The view, at its beginning or at its end, by so much that it can come in again on the other side.
bool UIListView::HasLeft(const ListViewItem& item, bool atEnd) const {
    if (!item.object) return false;
    if (mViewSizeCustom && !mHorizontal) {
        const auto corners = mViewSizeCustom->WorldCorners();
        const float y = item.object->Position().y;
        return atEnd ? y < corners[0].y : y > corners[1].y;
    }
    const float half = mHorizontal ? static_cast<float>(mColumnCount) * mTotalItemSize.x / 2
                                   : static_cast<float>(mRowCount) * mTotalItemSize.y / 2;
    const engine::Vector3 place = item.object->LocalPosition();
    const float way = mHorizontal ? place.x - ViewCenter().x : ViewCenter().y - place.y;
    return atEnd ? way > half : way < -half;
}

// A whole row or column goes; what lies past the data is hidden.
bool UIListView::MoveLineToEnd() {
    const int pool = static_cast<int>(mlistItem.size());
    if (mlistItem.front().mIndex + pool >= mGetItemCount) return false;
    for (int i = mHorizontal ? mRowCount : mColumnCount; i > 0 && !mlistItem.empty(); --i) {
        std::ranges::rotate(mlistItem, mlistItem.begin() + 1);
        const ListViewItem item = mlistItem.back();
        if (!item.object) return false;
        item.object->SetLocalPosition(CellOf(item.mIndex + pool));
        Show(item, item.mIndex + pool);
    }
    return true;
}

bool UIListView::MoveLineToFront() {
    const int pool = static_cast<int>(mlistItem.size());
    for (int i = mHorizontal ? mRowCount : mColumnCount; i > 0 && !mlistItem.empty(); --i) {
        const ListViewItem item = mlistItem.back();
        const int index = item.mIndex - pool;
        if (!item.object || index < 0 || index >= mGetItemCount) return false;
        std::ranges::rotate(mlistItem, mlistItem.end() - 1);
        item.object->SetLocalPosition(CellOf(index));
        Show(item, index);
    }
    return true;
}

void UIListView::UpdateScrollBars() {
    const float content = ContentsSize(), view = ViewSize();
    if (!mScrollbar || content <= 0) return;
    const engine::Vector2 center = ViewCenter();
    const float before = mHorizontal ? center.x - view / 2 - mInitBound : mInitBound - center.y - view / 2;
    const float hidden = std::max(0.0f, content - view);
    mScrollbar->barSize = std::min(1.0f, view / content);
    mScrollbar->value = hidden > 0 ? std::clamp(before / hidden, 0.0f, 1.0f) : 0;
}

// After the data has shrunk the view may stand where nothing is left.
void UIListView::StayInside() {
    if (mlistItem.empty() || mIsAlwaysDragable) return;
    const float content = ContentsSize(), half = ViewSize() / 2;
    const engine::Vector2 center = ViewCenter();
    const engine::Vector3 place = mPanel->Object().LocalPosition();
    if (mHorizontal) {
        const float last = std::max(mInitBound + content - half, mInitBound + half);
        if (center.x > last) {
            engine::PanelSpring::Begin(mPanel->Object(), place + engine::Vector3{center.x - last, 0, 0},
                                       kStayInside);
        }
    } else {
        const float last = std::min(mInitBound - content + half, mInitBound - half);
        if (center.y < last) {
            engine::PanelSpring::Begin(mPanel->Object(), place + engine::Vector3{0, center.y - last, 0},
                                       kStayInside);
        }
    }
    mScrollView->SetEnabled(content >= ViewSize());
}

// --- Going to an item

engine::Vector3 UIListView::GetFocusPos(int index, bool backwards) const {
    if (!mPanel) return {};
    const float content = ContentsSize(), half = ViewSize() / 2;
    const engine::Vector2 center = ViewCenter();
    const engine::Vector3 place = mPanel->Object().LocalPosition();
    if (mHorizontal) {
        const float line = mTotalItemSize.x * static_cast<float>(index / mRowCount);
        const float wanted = backwards ? mInitBound + content - half - line : mInitBound + half + line;
        const float target = std::min(std::max(wanted, mInitBound + half), mInitBound + content - half);
        return place - engine::Vector3{target - center.x, 0, 0};
    }
    const float line = mTotalItemSize.y * static_cast<float>(index / mColumnCount);
    const float wanted = backwards ? mInitBound - content + half + line : mInitBound - half - line;
    const float target = std::max(std::min(wanted, mInitBound - half), mInitBound - content + half);
    return place - engine::Vector3{0, target - center.y, 0};
}

void UIListView::SetFocus(int index, float strength, engine::Handler<> onFinished) {
    if (!mPanel) return;
    engine::PanelSpring::Begin(mPanel->Object(), GetFocusPos(FocusIndexCheck(index), false), strength)
        .onFinished = std::move(onFinished);
}

void UIListView::SetFocusImmediate(int index, bool backwards) {
    if (mlistItem.empty()) return;
    engine::PanelSpring::Stop(mPanel->Object());
    const engine::Vector3 way = GetFocusPos(index, backwards) - mPanel->Object().LocalPosition();
    mFocusImmediateRun = true;
    mPanel->Scroll({way.x, way.y});
    LayAround(index, backwards);
    mFocusImmediateRun = false;
    UpdateScrollBars();
    Refresh();
}

// The objects take the cells around the view, in whole lines, none of them past either end if it can be
// helped.
void UIListView::LayAround(int index, bool backwards) {
    const int line = mHorizontal ? mRowCount : mColumnCount, pool = static_cast<int>(mlistItem.size());
    const int focus = backwards ? mGetItemCount - 1 - index : index;
    const int lastStart = std::max(0, (LinesFor(mGetItemCount, line) * line) - pool);
    const int start = std::clamp(focus / line * line - line, 0, lastStart);
    for (int i = 0; i < pool; ++i) {
        const ListViewItem item = mlistItem[static_cast<std::size_t>(i)];
        if (item.object) item.object->SetLocalPosition(CellOf(start + i));
        mlistItem[static_cast<std::size_t>(i)].mIndex = start + i;
        if (item.object) item.object->SetName(std::to_string(start + i));
    }
    mScrollView->InvalidateBounds();
}

int UIListView::FocusIndexCheck(int index) const {
    return std::clamp(index, 0, std::max(0, mGetItemCount - 1));
}

void UIListView::ScrollFirstItemMovePos() {
    if (mScrollView) mScrollView->SetDragAmount({0, 0}, false);
}

// --- What else may change

void UIListView::UpdateScale(float scale) {
    if (mlistItem.empty()) return;
    const int rows = mRowCount, columns = mColumnCount, before = ScrollShowMaxItemCount();
    CountLines({View().x, View().y * scale});
    if (ScrollShowMaxItemCount() <= before) {
        mRowCount = rows;
        mColumnCount = columns;
        return;
    }
    for (int missing = ScrollShowMaxItemCount() - before; missing > 0; --missing) {
        mlistItem.push_back({mlistItem.back().mIndex + 1, &engine::CopyObject(*mItem, &Parent())});
    }
    for (const ListViewItem& item : std::vector(mlistItem)) {
        if (item.object) item.object->SetLocalPosition(CellOf(item.mIndex));
        Show(item, item.mIndex);
    }
}

void UIListView::PlusInitPos(engine::Vector3 way) {
    for (const ListViewItem& item : mlistItem) {
        if (item.object) item.object->SetLocalPosition(item.object->LocalPosition() + way);
    }
    mInitPosition = mInitPosition_custom.value_or(mInitPosition) + way;
    mInitPosition_custom = mInitPosition;
    Refresh();
}

void UIListView::ShowAddObject(engine::SceneObject* object, bool isShow) {
    if (!object || !mScrollView) return;
    object->SetActive(isShow);
    if (!isShow) return;
    const engine::Rect bounds = engine::BoundsOfWidgets(*object, *object);
    const float edge = mInitPosition.y + mTotalItemSize.y / 2;
    object->SetPosition(Parent().ToWorld({mInitPosition.x, edge - bounds.y, 0}));
    mScrollView->SetEnabled(true);
    mScrollView->InvalidateBounds();
    mScrollView->RestrictWithinBounds(true);
}

void UIListView::DragToInitPos() {
    if (mScrollView) engine::PanelSpring::Begin(mScrollView->Object(), {}, kToStart);
}

// --- Pages

void UICustomListViewCenterOnChild::Recenter() {
    const engine::SceneObject* centered = CenteredObject();
    const float swipe = SwipeLength();
    int index = 0;
    const std::string name = centered ? centered->Name() : "";
    const bool isNumber = std::from_chars(name.data(), name.data() + name.size(), index).ec == std::errc();
    if (!listView || !isNumber || nextPageThreshold <= 0 || std::abs(swipe) <= nextPageThreshold) {
        const float threshold = std::exchange(nextPageThreshold, listView ? 0 : nextPageThreshold);
        CenterOnChild::Recenter();
        nextPageThreshold = threshold;
        return;
    }
    engine::SceneObject* next = listView->GetItemObject(swipe > 0 ? index - 1 : index + 1);
    if (!next || !next->IsActive()) next = CenteredObject();
    CenterOn(*next);
}

}  // namespace game
