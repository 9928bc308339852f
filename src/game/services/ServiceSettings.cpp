#include "game/services/ServiceSettings.h"

#include <memory>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Log.h"
#include "game/content/ResourcesManager.h"

namespace game {
namespace {

using Settings = ServiceSettings;
const engine::DescribedClasses<Settings, Settings::NetworkSetting, Settings::AdNetwork, Settings::AdUnits,
                               Settings::EventToken, Settings::Attribution>
    kClasses;

struct Loaded : Singleton<Loaded> {
    Loaded() {
        if (!settings) engine::LogError("\"service_conf\" is missing: there are no advertisements");
    }
    const std::shared_ptr<const Settings> settings =
        ResourcesManager::LoadResource<Settings>("service_conf", false);
};

}  // namespace

const ServiceSettings& ServiceSettings::Get() {
    static const ServiceSettings none;
    const std::shared_ptr<const ServiceSettings>& loaded = Loaded::Instance().settings;
    return loaded ? *loaded : none;
}

}  // namespace game
