#include <gtest/gtest.h>

#include "game/tables/BlockTables.h"
#include "game/tables/CSVReader.h"
#include "game/tables/CSVTools.h"

namespace {

TEST(CSVTools, ReadsCellsAsWhatTheyLookLike) {
    const auto rows = game::ReadUntyped("id,a b,c\n1,TRUE,\"x, \\y\"\n,2,3\n2.5,1e300\n");
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(*rows[0].Find("id"), game::CsvValue(1));
    EXPECT_EQ(*rows[0].Find("a b"), game::CsvValue(true));
    EXPECT_EQ(*rows[0].Find("c"), game::CsvValue("x, y"));
    EXPECT_EQ(*rows[1].Find("id"), game::CsvValue(2.5f));
    EXPECT_EQ(*rows[1].Find("a b"), game::CsvValue(1e300));
    EXPECT_FALSE(rows[1].Contains("c"));
}

TEST(CSVTools, ReadsRowsOfSpreadsheets) {
    game::CsvFileReader reader("1,\"a \"\"b\"\", c\"dropped,\r\n\"\"\n\nlast");
    game::CsvRow row;
    ASSERT_TRUE(reader.ReadRow(row));
    EXPECT_EQ(row.cells, (std::vector<std::string>{"1", "a \"b\", c", ""}));
    ASSERT_TRUE(reader.ReadRow(row));
    EXPECT_EQ(row.cells, (std::vector<std::string>{""}));
    EXPECT_FALSE(reader.ReadRow(row));
    ASSERT_TRUE(reader.ReadRow(row));
    EXPECT_EQ(row.LineText, "last");
    EXPECT_FALSE(reader.ReadRow(row));
}

TEST(CSVTools, WritesCellsThatTablesRead) {
    const std::vector<engine::Vector2> cells{{1, -2}, {0.5f, 0}};
    EXPECT_EQ(game::CSVBuilder::GetVector2List(cells), "\"{(1, -2),(0.5, 0)}\"");
    EXPECT_EQ(game::CSVBuilder::GetColor({1, 0, 0.5f, 1}), "\"<1, 0, 0.5, 1>\"");
    const auto ranges = game::CSVReader::Read<game::BlockExplodeRangeData>(
        "index,coordinate2\n1," + game::CSVBuilder::GetVector2List(cells) + "\n");
    EXPECT_EQ((*ranges.Find(1))->coordinate2, cells);
}

}  // namespace
