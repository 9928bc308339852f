#include <benchmark/benchmark.h>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Json.h"
#include "engine/core/MessagePack.h"

namespace {

using engine::MessagePackForm;

struct Line {
    int index = 0;
    std::string name;
    float price = 0;
    std::vector<int> counts;
    bool isOpen = false;
    DESCRIBE(Line, engine::NoBase, index, name, price, counts, isOpen)
};
struct Ledger {
    std::vector<Line> lines;
    engine::OrderedMap<int, std::int64_t> totals;
    DESCRIBE(Ledger, engine::NoBase, lines, totals)
};
const engine::DescribedClasses<Ledger> kClasses;

Ledger WithRows(int count) {
    Ledger ledger;
    for (int i = 0; i < count; ++i) {
        ledger.lines.push_back(
            {i, "line " + std::to_string(i), 0.35f * static_cast<float>(i), {1, i}, i % 2 == 0});
    }
    return ledger;
}
Ledger WithKeys(int count) {
    Ledger ledger;
    for (int i = 0; i < count; ++i) ledger.totals[i * 7 + 900'000] = i;
    return ledger;
}

void ReadJson(benchmark::State& state, const Ledger& ledger) {
    const std::string text = engine::WriteJson(ledger);
    for (auto _ : state) {
        Ledger read;
        benchmark::DoNotOptimize(engine::ReadJson(text, read));
    }
}
void WriteJson(benchmark::State& state, const Ledger& ledger) {
    for (auto _ : state) benchmark::DoNotOptimize(engine::WriteJson(ledger));
}
void ReadMessagePack(benchmark::State& state, const Ledger& ledger) {
    const std::string bytes = engine::WriteMessagePack(ledger, MessagePackForm::File);
    for (auto _ : state) {
        Ledger read;
        benchmark::DoNotOptimize(engine::ReadMessagePack(bytes, read));
    }
}
void WriteMessagePack(benchmark::State& state, const Ledger& ledger) {
    for (auto _ : state) benchmark::DoNotOptimize(engine::WriteMessagePack(ledger, MessagePackForm::File));
}

#define RECORD_BENCHMARK(operation)                                                          \
    BENCHMARK_CAPTURE(operation, 1000 rows, WithRows(1'000))->Unit(benchmark::kMicrosecond); \
    BENCHMARK_CAPTURE(operation, 50000 keys, WithKeys(50'000))->Unit(benchmark::kMicrosecond);
RECORD_BENCHMARK(ReadJson)
RECORD_BENCHMARK(WriteJson)
RECORD_BENCHMARK(ReadMessagePack)
RECORD_BENCHMARK(WriteMessagePack)

void FindInOrderedMap(benchmark::State& state) {
    engine::OrderedMap<int, int> map;
    const int count = static_cast<int>(state.range(0));
    for (int i = 0; i < count; ++i) map[i * 7] = i;
    int key = 0;
    for (auto _ : state) {
        key = key + 1 < count ? key + 1 : 0;
        benchmark::DoNotOptimize(map.Find(key * 7));
    }
}
BENCHMARK(FindInOrderedMap)->Arg(4)->Arg(50'000);

}  // namespace
