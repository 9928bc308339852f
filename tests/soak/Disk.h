#pragma once

#include <map>
#include <string>

#include "engine/platform/MemoryFiles.h"
#include "game/services/SystemManager.h"

namespace game {

// A phone's disk while the game runs on it; `kept` is what it holds before and afterwards.
struct Disk {
    explicit Disk(std::map<std::string, std::string>& itsKept) : kept(itsKept) {
        for (const auto& [path, content] : kept) files.Write(path, content);
    }
    ~Disk() {
        kept.clear();
        const std::string& saves = files.GetFolders().persistent;
        for (const std::string& folder :
             {saves, files.GetFolders().application, saves + "/local/" + SystemManager::DeviceID}) {
            for (const std::string& name : files.List(folder)) {
                kept[folder + "/" + name] = files.Load(folder + "/" + name).value_or("");
            }
        }
    }
    std::map<std::string, std::string>& kept;
    engine::MemoryFiles files;
};

}  // namespace game
