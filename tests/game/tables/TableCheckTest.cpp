#include <gtest/gtest.h>

#include "game/tables/TableCheck.h"

namespace {

TEST(TableCheck, NamesFileRowAndColumn) {
    const game::TableTexts files{
        {"item.csv", "index,name\n10,0\n"},
        {"gacha.csv", "index,type,weight,itemId\n1,40000,1,10\n2,1,1,77\n2,1,1,10\n3,1\n"},
        {"e_block_collect.csv", "index,blockColors,spawnRate\n1,\"{Blue,Blau}\",0.5\n2,,half\n"},
        {"block_explode_range.csv", "index,coordinate2\n1,\"{(1,2),(3,x)}\"\n"},
        {"text_en.csv", "index,text\n1,\"a,b\"\n2,c\n"},
        {"text_kr.csv", "index,text\n1,\"a,b\"\n"},
        {"effect.csv", "index,fxResource\n1,burst\n2,glow\n"},
        {"config_FE.csv",
         "index,keyword,value\n1,heartMax,many\n2,hartMax,3\n3,stagereadyitem,\"{10,77}\"\n4,friendMax,9\n"},
        {"fruits.csv", "index\n"},
    };
    std::vector<std::string> faults = game::CheckTables(
        files, [](const std::string& name) { return name == "effects/prefabs/burst.prefab"; });
    EXPECT_GT(std::erase_if(faults, [](const std::string& fault) { return fault.ends_with(": is missing"); }),
              0u);
    EXPECT_EQ(faults, (std::vector<std::string>{
                          "gacha.csv, row 2: stands there twice",
                          "block_explode_range.csv, row 1, coordinate2: can't be \"x)\"",
                          "config_FE.csv, row 1, heartMax: can't be \"many\"",
                          "config_FE.csv, row 2: there is no such setting",
                          "config_FE.csv, row 3, stagereadyitem: item.csv has no row 77",
                          "e_block_collect.csv, row 1, blockColors: can't be \"Blau\"",
                          "e_block_collect.csv, row 2, spawnRate: can't be \"half\"",
                          "effect.csv, row 2, fxResource: there is no effects/prefabs/glow.prefab",
                          "fruits.csv: is no table of the game",
                          "gacha.csv, weight: is no column of this table",
                          "gacha.csv, row 1, type: can't be \"40000\"",
                          "gacha.csv, row 2, itemId: item.csv has no row 77",
                          "gacha.csv, row 3: has 2 cells, not 4",
                          "text_kr.csv: has no row 2",
                      }));
}

}  // namespace
