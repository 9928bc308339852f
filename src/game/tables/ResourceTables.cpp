#include "game/tables/ResourceTables.h"

#include "game/foundation/Singleton.h"
#include "game/tables/TableFiles.h"

namespace game::GameTableManager {
namespace {

struct Derived : Singleton<Derived> {
    engine::OrderedMap<PreLoadType, RowList<iUIPrefab>> preloadedWindows;
    std::vector<int> stageEffects, lobbyEffects;
    engine::OrderedMap<std::string, Row<GoodsShowWidgetTable>> widgetsByWindow;
};

const TableFiles kFiles{
    TableOf<ResourceSoundData>("builtin/sound.csv", {{"name", "sounds/{0}"}}),
    TableOf<ResourceUIPrefabTable>("builtin/uiprefab.csv", {{"path", "{0}"}}),
    TableOf<SoundData>("sound.csv", {{"name", "sounds/{0}"}}),
    TableOf<UIPrefabTable>("uiprefab.csv", {{"path", "{0}"}}),
    TableOf<AvatarTable>("avatar.csv",
                         {{"index", "item.csv"}, {"name", "text_en.csv"}, {"profileGameImg", "sprites/{0}"}}),
    TableOf<CameraShakeTable>("shake.csv"),
    TableOf<EffectTable>("effect.csv",
                         {{"fxSound", "sound.csv"}, {"fxResource", "effects/prefabs/{0}.prefab"}}),
    TableOf<GoodsShowWidgetTable>("widget_switch.csv", {{"prefabName", "prefabs/{0}"}}),
};

}  // namespace

Row<iUIPrefab> GetPrefabData(int index) {
    if (index < mStartBundleIndex) return GetNullableData<ResourceUIPrefabTable>(index);
    return GetNullableData<UIPrefabTable>(index);
}

void LoadUIPrefabTable() {
    LoadTable<UIPrefabTable>();
    PreLoadingDataWrpping();
}

void PreLoadingDataWrpping() {
    Derived::Instance().preloadedWindows.Clear();
    for (const auto& [index, row] : RowsOf<UIPrefabTable>()) PreLoadingDataWrpping(row);
    for (const auto& [index, row] : RowsOf<ResourceUIPrefabTable>()) PreLoadingDataWrpping(row);
}

void PreLoadingDataWrpping(const Row<iUIPrefab>& info) {
    const PreLoadType state = info->GetPreloadState();
    if (state != PreLoadType::None) Derived::Instance().preloadedWindows[state].push_back(info);
}

const RowList<iUIPrefab>* GetUIPreLoadingData(PreLoadType preLoad) {
    return Derived::Instance().preloadedWindows.Find(preLoad);
}

void LoadEffectTable() {
    LoadTable<CameraShakeTable>();
    LoadTable<EffectTable>();
    EffectTableWrapping();
}

void EffectTableWrapping() {
    std::vector<int> lobby, stage;
    for (const auto& [index, row] : RowsOf<EffectTable>()) {
        if (row->fe > 0) lobby.push_back(index);
        if (row->be > 0) stage.push_back(index);
    }
    Derived::Instance().lobbyEffects = std::move(lobby);
    Derived::Instance().stageEffects = std::move(stage);
}

const std::vector<int>& PreStageLoading() {
    return Derived::Instance().stageEffects;
}

const std::vector<int>& PreLobbyLoading() {
    return Derived::Instance().lobbyEffects;
}

void LoadWidgetSwitchTable() {
    LoadTable<GoodsShowWidgetTable>();
    WrapWidgetSwitchTable();
}

void WrapWidgetSwitchTable() {
    auto& widgets = Derived::Instance().widgetsByWindow;
    widgets.Clear();
    for (const auto& [index, row] : RowsOf<GoodsShowWidgetTable>()) {
        if (!row->prefabName.empty()) widgets.Add(row->prefabName, row);
    }
}

Row<GoodsShowWidgetTable> GetWidgetSwitchTable(std::string_view prefabName) {
    return Derived::Instance().widgetsByWindow.Get(prefabName);
}

}  // namespace game::GameTableManager
