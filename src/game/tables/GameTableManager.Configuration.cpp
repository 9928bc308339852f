#include "game/tables/GameTableManager.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "game/tables/ConfigurationTables.h"

namespace game {
namespace {

// A setting of one value takes the first; a list is written the way its cells are.
std::string CellOf(const std::vector<std::string>& values, const engine::TypeInfo& type) {
    if (type.kind != engine::TypeKind::List) return values[0];
    std::string cell = "{" + values[0];
    for (std::size_t i = 1; i < values.size(); ++i) cell += "," + values[i];
    return cell + "}";
}

// Sets the fields that the rows name; a later row of the same name counts.
template <class T>
Row<T> ConverterRowColumn(const TableRows<ConfigurationData>& settings) {
    auto configuration = std::make_shared<T>();
    for (const auto& [index, setting] : settings) {
        if (setting->value.empty()) continue;
        for (const engine::FieldInfo& field : engine::DetailsOf<T>().fields) {
            if (!engine::EqualsIgnoringCase(field.name, setting->keyword)) continue;
            CsvReadHelper::SetCell(*field.type, CellOf(setting->value, *field.type),
                                   field.In(configuration.get()));
        }
    }
    return Row<T>(configuration);
}

}  // namespace

void GameTableManager::LoadConfigurationTableFromResource() {
    const auto text = LoadText("config_account.csv", true);
    const auto settings =
        text ? CSVReader::ReadFromResource<ConfigurationData>(*text, "tables/config_account") : std::nullopt;
    AccountConf = settings ? ConverterRowColumn<AccountConfiguration>(*settings) : nullptr;
}

void GameTableManager::LoadConfigurationTableFromBundle() {
    const auto system = ReadTable<ConfigurationData>("config_BE.csv");
    SystemConf = system ? ConverterRowColumn<SystemConfiguration>(*system) : nullptr;
    const auto contents = ReadTable<ConfigurationData>("config_FE.csv");
    ContentsConf = contents ? ConverterRowColumn<ContentsConfiguration>(*contents) : nullptr;
}

int GameTableManager::WebRequestTimeOut() const {
    if (serverWebRequestTimeOut != 0) return serverWebRequestTimeOut;
    return ContentsConf && ContentsConf->webRequestTimeOut > 0 ? ContentsConf->webRequestTimeOut : 5;
}

int GameTableManager::ReWebRequestTimeOut() const {
    return ContentsConf && ContentsConf->reWebRequestTimeOut > 0 ? ContentsConf->reWebRequestTimeOut : 8;
}

int GameTableManager::PlatformWebRequestTimeOut() const {
    return ContentsConf && ContentsConf->platformTimeOut > 0 ? std::min(ContentsConf->platformTimeOut, 10)
                                                             : 8;
}

}  // namespace game
