#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <sstream>

#include "game/tables/TableCheck.h"

namespace {

game::TableFiles ReadDataFolder() {
    const std::filesystem::path folder = "data/tables";
    game::TableFiles files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (entry.path().extension() != ".csv") continue;
        std::ostringstream text;
        text << std::ifstream(entry.path()).rdbuf();
        files[entry.path().lexically_relative(folder).generic_string()] = text.str();
    }
    return files;
}

TEST(TableCheck, FindsNothingInOurTables) {
    const std::vector<std::string> faults = game::CheckTables(ReadDataFolder());
    EXPECT_TRUE(faults.empty());
    for (const std::string& fault : faults) ADD_FAILURE() << fault;
}

TEST(TableCheck, NamesFileRowAndColumn) {
    game::TableFiles files = ReadDataFolder();
    const auto faultsWith = [&](const std::string& file, const std::string& text) {
        game::TableFiles changed = files;
        changed[file] = text;
        std::string all;
        for (const std::string& fault : game::CheckTables(changed)) all += fault + "\n";
        return all;
    };
    EXPECT_EQ(faultsWith("gacha.csv", "index,type,weight,itemId\n1,40000,1,10\n2,1,1,77\n2,1,1,10\n3,1\n"),
              "gacha.csv, row 2: stands there twice\n"
              "gacha.csv, weight: is no column of this table\n"
              "gacha.csv, row 1, type: can't be \"40000\"\n"
              "gacha.csv, row 2, itemId: item.csv has no row 77\n"
              "gacha.csv, row 3: has 2 cells, not 4\n");
    EXPECT_EQ(faultsWith("e_block_collect.csv", "index,blockColors\n1,\"{Blue,Blau}\"\n"),
              "e_block_collect.csv, row 1, blockColors: can't be \"Blau\"\n");
    files.erase("require.csv");
    EXPECT_EQ(faultsWith("fruits.csv", "index\n"),
              "require.csv: is missing\nfruits.csv: is no table of the game\n");
}

}  // namespace
