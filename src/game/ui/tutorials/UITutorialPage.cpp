#include "game/ui/tutorials/UITutorialPage.h"

#include <utility>

#include "game/content/ResourcesManager.h"
#include "game/media/MovieHost.h"
#include "game/tables/TextTables.h"

namespace game {

void UITutorialPage::Start(Row<TutorialPageTable> table) {
    Clear();
    mTable = std::move(table);
    mNext = 0;
    if (mDesc) mDesc->text = GameTableManager::GetText(mTable->desc);
    ShowNext();
}

void UITutorialPage::ShowNext() {
    if (!mTable || mNext >= mTable->fileName.size()) return;
    const std::string& file = mTable->fileName[mNext];
    mNext = (mNext + 1) % mTable->fileName.size();
    if (file.empty() || !mTexturex) return;
    if (IsVideo()) {
        if (mSkillVideo) MovieHost::Get().StopVideo(mSkillVideo);
        mSkillVideo = MovieHost::Get().BundlePlayVideo(file);
        mTexturex->texture = mSkillVideo;
    } else {
        mTexturex->texture = ResourcesManager::LoadCache<engine::Texture>("images/" + file, true);
    }
}

void UITutorialPage::Clear() {
    if (mTexturex) mTexturex->texture = nullptr;
    if (mSkillVideo) MovieHost::Get().StopVideo(std::exchange(mSkillVideo, nullptr));
}

}  // namespace game
