#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/ClassInfo.h"
#include "engine/core/Enum.h"
#include "game/tables/GameTableManager.h"

namespace game {

ENUM(SoundType, BGM, UI, Play, Voice, Character)

ENUM(PreLoadType, None, Always, Lobby, Stage)

// A window resource: below index 30000 built into the app, from there on from the content bundle.
struct iUIPrefab {
    int index = 0;
    int bundle = 0;
    int preloadstate = 0;
    std::string path;
    DESCRIBE(iUIPrefab, engine::NoBase, index, bundle, preloadstate, path)

    PreLoadType GetPreloadState() const { return static_cast<PreLoadType>(preloadstate); }
    int GetIndex() const { return index; }
    bool GetBundle() const { return bundle == 1; }
    const std::string& GetPath() const { return path; }
};

// "uiprefab.csv", built in
struct ResourceUIPrefabTable : iUIPrefab {
    DESCRIBE(ResourceUIPrefabTable, iUIPrefab)
};

// "uiprefab.csv" of the content bundle
struct UIPrefabTable : iUIPrefab {
    DESCRIBE(UIPrefabTable, iUIPrefab)
};

// A sound: above id 109999999 built into the app, all others from the content bundle.
struct SoundInfoData {
    SoundType soundType{};
    std::uint8_t bundleLoad = 0;
    std::uint8_t playCount = 0;
    int index = 0;
    float volume = 0;
    std::string name;
    DESCRIBE(SoundInfoData, engine::NoBase, soundType, bundleLoad, playCount, index, volume, name)
};

// "sound.csv", built in
struct ResourceSoundData : SoundInfoData {
    DESCRIBE(ResourceSoundData, SoundInfoData)
};

// "sound.csv" of the content bundle
struct SoundData : SoundInfoData {
    DESCRIBE(SoundData, SoundInfoData)
};

// "effect.csv"
struct EffectTable {
    std::uint8_t animEvent = 0;
    float lifeTime = 0;
    std::int16_t fe = 0;
    std::int16_t be = 0;
    std::int16_t bundle = 0;
    int index = 0;
    int poolCount = 0;
    int fxSound = 0;  // sound
    std::string fxResource;
    DESCRIBE(EffectTable, engine::NoBase, animEvent, lifeTime, fe, be, bundle, index, poolCount, fxSound,
             fxResource)
};

// "shake.csv"
struct CameraShakeTable {
    int index = 0;
    std::uint8_t fadeOut = 1;
    int vibrato = 65;
    float duration = 0.35f;
    float strength = 14;
    float randomness = 140;
    DESCRIBE(CameraShakeTable, engine::NoBase, index, fadeOut, vibrato, duration, strength, randomness)
};

// "widget_switch.csv"
struct GoodsShowWidgetTable {
    int index = 0;
    int lobbyUi = 0;
    std::vector<int> widgetList;
    std::string prefabName;  // of the window
    DESCRIBE(GoodsShowWidgetTable, engine::NoBase, index, lobbyUi, widgetList, prefabName)
};

// "avatar.csv"
struct AvatarTable {
    int index = 0;
    int name = 0;  // text
    std::string profileGameImg;
    DESCRIBE(AvatarTable, engine::NoBase, index, name, profileGameImg)
};

namespace GameTableManager {

// The resource of a window; below mStartBundleIndex built in.
Row<iUIPrefab> GetPrefabData(int index);
inline constexpr int mStartBundleIndex = 30000;

void LoadUIPrefabTable();
void PreLoadingDataWrpping();
void PreLoadingDataWrpping(const Row<iUIPrefab>& info);
const RowList<iUIPrefab>* GetUIPreLoadingData(PreLoadType preLoad);

void LoadEffectTable();
void EffectTableWrapping();
const std::vector<int>& PreStageLoading();  // effects
const std::vector<int>& PreLobbyLoading();

void LoadWidgetSwitchTable();
void WrapWidgetSwitchTable();
Row<GoodsShowWidgetTable> GetWidgetSwitchTable(std::string_view prefabName);

}  // namespace GameTableManager

}  // namespace game
