#include "engine/core/Scenes.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Runtime.h"
#include "engine/core/Text.h"

namespace engine {
namespace {

template <class Test>
SceneObject* FindBelow(const std::vector<SceneObject*>& objects, const Test& test) {
    for (SceneObject* object : objects) {
        if (!object->IsActive()) continue;
        if (test(*object)) return object;
        if (SceneObject* found = FindBelow(object->Children(), test)) return found;
    }
    return nullptr;
}

template <class Test>
SceneObject* FindIn(const std::vector<std::unique_ptr<Scene>>& scenes, const Test& test) {
    for (const auto& scene : scenes) {
        if (SceneObject* found = FindBelow(scene->Roots(), test)) return found;
    }
    return nullptr;
}

}  // namespace

SceneObject* Scene::FindRoot(std::string_view name) const {
    const auto root = std::ranges::find(mRoots, name, &SceneObject::Name);
    return root == mRoots.end() ? nullptr : *root;
}

SceneObject* Scene::FindRootWithTag(std::string_view tag) const {
    const auto root = std::ranges::find(mRoots, tag, &SceneObject::Tag);
    return root == mRoots.end() ? nullptr : *root;
}

Scenes::Scenes() {
    mScenes.push_back(std::make_unique<Scene>("surviving"));
    mScenes.push_back(std::make_unique<Scene>(""));
}

Scenes::~Scenes() = default;

void Scenes::Register(std::string name, Callback make) {
    mMakers[std::move(name)] = std::move(make);
}

Scenes::Load Scenes::LoadScene(std::string_view name, Mode mode) {
    Load load;
    load.mState = std::make_shared<Load::State>();
    load.mState->name = name;
    load.mState->mode = mode;
    load.mState->frame = Runtime::Get().clock.FrameNumber();
    mLoads.push_back(load.mState);
    return load;
}

void Scenes::RunPendingLoads() {
    mClosed.clear();
    std::vector<std::shared_ptr<Load::State>> loads;
    loads.swap(mLoads);
    for (const auto& load : loads) {
        if (load->frame == Runtime::Get().clock.FrameNumber()) {
            mLoads.push_back(load);
            continue;
        }
        const auto maker = mMakers.find(load->name);
        if (maker != mMakers.end()) {
            const std::size_t others = mScenes.size() - 1;
            mScenes.push_back(std::make_unique<Scene>(load->name));
            if (load->mode == Mode::Alone) Close(others);
            maker->second();
        } else if (!EqualsIgnoringCase(load->name, "none")) {
            LogError("There is no scene \"" + load->name + "\".");
        }
        load->isDone = true;
        load->waiting.WakeAll();
    }
}

// Objects that hooks create meanwhile belong to the current scene, so the loop comes to an end.
void Scenes::Close(std::size_t count) {
    const auto first = mScenes.begin() + 1, end = first + static_cast<std::ptrdiff_t>(count);
    for (auto scene = first; scene != end; ++scene) {
        while (!(*scene)->mRoots.empty()) (*scene)->mRoots.back()->Destroy();
    }
    std::move(first, end, std::back_inserter(mClosed));
    mScenes.erase(first, end);
}

// Objects that survive changes of scene are destroyed last.
bool Scenes::DestroyAll() {
    bool hadAny = false;
    for (std::size_t i = mScenes.size(); i-- > 0;) {
        for (; !mScenes[i]->mRoots.empty(); hadAny = true) mScenes[i]->mRoots.back()->Destroy();
    }
    return hadAny;
}

Scene* Scenes::FindScene(std::string_view name) const {
    const auto scene = std::find_if(mScenes.begin() + 1, mScenes.end(),
                                    [name](const auto& loaded) { return loaded->Name() == name; });
    return scene == mScenes.end() ? nullptr : scene->get();
}

Component* Scenes::FindComponent(const ClassInfo& info) const {
    const SceneObject* object =
        FindIn(mScenes, [&](const SceneObject& o) { return o.GetComponent(info) != nullptr; });
    return object ? object->GetComponent(info) : nullptr;
}

SceneObject* Scenes::FindObject(std::string_view name) const {
    return FindIn(mScenes, [&](const SceneObject& object) { return object.Name() == name; });
}

SceneObject* Scenes::FindWithTag(std::string_view tag) const {
    return FindIn(mScenes, [&](const SceneObject& object) { return object.Tag() == tag; });
}

}  // namespace engine
