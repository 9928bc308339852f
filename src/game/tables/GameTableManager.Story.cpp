#include "game/tables/GameTableManager.h"

#include "game/tables/ResourceTables.h"
#include "game/tables/StoryTables.h"
#include "game/tables/TutorialTables.h"

namespace game {

void GameTableManager::LoadStoryTable() {
    AddTable<StoryTable>("story.csv");
}

void GameTableManager::LoadOvaTable() {
    AddTable<OvaTable>("ova.csv");
}

void GameTableManager::LoadTutorialTable() {
    AddTable<TutorialTable>("tutorial.csv");
    AddTable<TutorialStepTable>("tutorialStep.csv");
    AddTable<TutorialStoryTable>("tutorialStory.csv");
    AddTable<TutorialPageTable>("tutorialPage.csv");
}

void GameTableManager::LoadUIPrefabTable() {
    AddTable<UIPrefabTable>("uiprefab.csv");
}

void GameTableManager::LoadWidgetSwitchTable() {
    AddTable<GoodsShowWidgetTable>("widget_switch.csv");
}

void GameTableManager::LoadEffectTable() {
    AddTable<CameraShakeTable>("shake.csv");
    AddTable<EffectTable>("effect.csv");
}

}  // namespace game
