#include <benchmark/benchmark.h>

#include "engine/core/Runtime.h"
#include "game/tables/GameTableManager.h"
#include "game/tables/TextTables.h"

namespace {

using namespace game;

std::string TextFile(int rows) {
    std::string file = "index,text\n";
    for (int i = 1; i <= rows; ++i)
        file += std::to_string(i) + ",\"Some text, as long as they mostly are, " + std::to_string(i) + "\"\n";
    return file;
}

std::string BlockFile(int rows) {
    std::string file;
    for (const engine::FieldInfo& field : engine::DetailsOf<BlockData>().fields) {
        if (field.name != "index") file += "," + std::string(field.name);
    }
    file = "index" + file + "\n";
    std::string cells;
    for (const engine::FieldInfo& field : engine::DetailsOf<BlockData>().fields) {
        if (field.name == "index") continue;
        const bool isList = field.type->kind == engine::TypeKind::List;
        cells += isList                 ? ",\"{1,2,3}\""
                 : field.name == "type" ? ",Normal"
                 : field.name == "sub"  ? ",Yellow"
                                        : ",1";
    }
    for (int i = 1; i <= rows; ++i) file += std::to_string(i) + cells + "\n";
    return file;
}

// Everything, with one table of 50,000 texts and one of 5,000 blocks.
void LoadTables(benchmark::State& state) {
    const std::string texts = TextFile(50'000), blocks = BlockFile(5'000);
    GameTableManager tables;
    tables.SetTextLoaders(
        [&](std::string_view path) {
            return path == "tables/text_en.csv" ? std::optional(texts)
                   : path == "tables/block.csv" ? std::optional(blocks)
                                                : std::nullopt;
        },
        {});
    for (auto _ : state) {
        tables.ClearPatchData();
        tables.LoadLocailTable();
        tables.LoadPuzzleTable();
    }
}
BENCHMARK(LoadTables)->Unit(benchmark::kMillisecond);

void FindRow(benchmark::State& state) {
    GameTableManager tables;
    tables.AddRows(CSVReader::Read<TextTable>(TextFile(50'000)));
    int index = 0;
    for (auto _ : state) {
        index = index % 50'000 + 1;
        benchmark::DoNotOptimize(tables.FindNullableData<TextTable>(index));
    }
}
BENCHMARK(FindRow);

}  // namespace
