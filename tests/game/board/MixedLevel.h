#pragma once

#include <string>
#include <vector>

#include "engine/core/Random.h"
#include "game/board/TestBoard.h"

namespace game {

// A board on which everything may meet: trains and expresses on their rails, climbers in any column, and
// whatever else lies about. It's a text, so that a fault can be played again.
class MixedLevel {
  public:
    explicit MixedLevel(std::uint64_t seed)
        : mBlocks(DataFolder().Read("tables/block.csv").value_or("")),
          mChance(seed),
          mWidth(mChance.Range(5, 10)),
          mHeight(mChance.Range(5, 10)),
          mCells(static_cast<std::size_t>(mWidth * mHeight), ".") {}

    std::string Write() {
        mSettings = "goal: 500 red\ncolors: red, green, blue, yellow";
        if (mChance.Range(0, 2) == 0) mSettings += ", purple";
        mSettings += "\n= = rail\nD = rail isDynamic true\nO = tunnel\nQ = station\n";
        mSettings += "T = train tailCount " + Number(1, 4) + "\nc = train-car\n";
        mSettings += "E = express tailCount " + Number(1, 4) + "\ne = express-car\n";
        if (mChance.Range(0, 4) > 0) LayRail(1, mHeight / 2 - 1, "c", "T", '=');
        if (mChance.Range(0, 4) > 0) LayRail(2, mHeight - 1, "e", "E", 'D');
        Scatter();
        if (mChance.Range(0, 4) > 0) {
            mSettings += "spawner 1: Climb blockID 301 spawnTileCount " + Number(1, 3) + " spawnTurnCount " +
                         Number(1, 4) + " activityLimitCount " + Number(1, 4) +
                         (mChance.Range(0, 2) == 0 ? " isStarted true\n" : "\n");
        }
        mSettings += "spawner 2: TrainRail\n";
        if (Knows("mushroom")) mSettings += "spawner 3: Proliferation blockID 296\n";
        if (Knows("hen")) mSettings += "spawner 4: Generator blockID 294 maxSpawnCount 9\n";
        return mSettings + "board:\n" + Map();
    }

  private:
    std::string Number(int from, int end) { return std::to_string(mChance.Range(from, end)); }
    bool Knows(const std::string& block) const { return mBlocks.find("," + block + ",#") != mBlocks.npos; }
    std::string& Cell(int x, int y) { return mCells[static_cast<std::size_t>(x + y * mWidth)]; }

    // From the left to the right, and perhaps a row further down on the way.
    void LayRail(int group, int y, const std::string& car, const std::string& engine, char track) {
        const int bend = mChance.Range(2, mWidth - 1), end = mWidth - 1;
        const int lower = group == 1 && mChance.Range(0, 2) == 0 ? y + 1 : y;
        const auto place = [](int x, int row) { return std::to_string(x) + "," + std::to_string(row) + " "; };
        mSettings += "rail " + std::to_string(group) + ": " + place(0, y) + place(bend, y) +
                     place(bend, lower) + place(end, lower) + "\n";
        for (int x = 0; x <= end; ++x) {
            Cell(x, x <= bend ? y : lower) = std::string(".") + track;
        }
        Cell(bend, y) = std::string(".") + track;
        Cell(bend, lower) = std::string(".") + track;
        Cell(0, y) = "_O=";
        Cell(1, y) = car + "=";
        Cell(2, y) = engine + "=";
        Cell(end, lower) = "_Q=";
    }

    void Scatter() {
        struct Piece {
            const char* cell;
            const char* block;
        };
        static const std::vector<Piece> kPieces{
            {"X", "crate-2"},   {".I", "frost"},    {".C", "cloth-2"}, {"W", "wrapped-3"}, {"P", "rail-item"},
            {"P", "rail-item"}, {"R", "recover-3"}, {"m", "mushroom"}, {"h", "hen"},       {"B", "basket"},
            {"H", ""},          {"M", ""},          {"G", ""},         {"*", ""},          {"#", ""}};
        for (const Piece& piece : kPieces) {
            if (piece.block[0] == 0 || !Knows(piece.block) || mSettings.find(piece.block) != mSettings.npos)
                continue;
            mSettings += std::string(1, piece.cell[piece.cell[0] == '.']) + " = " + piece.block + "\n";
        }
        for (std::string& cell : mCells) {
            if (cell != "." || mChance.Range(0, 5) > 0) continue;
            const Piece& piece = mChance.Pick(kPieces);
            if (piece.block[0] == 0 || Knows(piece.block)) cell = piece.cell;
        }
    }

    std::string Map() const {
        std::string map;
        for (std::size_t i = 0; i < mCells.size(); ++i) {
            map += mCells[i] + ((i + 1) % static_cast<std::size_t>(mWidth) == 0 ? "\n" : " ");
        }
        return map;
    }

    std::string mBlocks;  // the table's text
    engine::Random mChance;
    int mWidth, mHeight;
    std::vector<std::string> mCells;
    std::string mSettings;
};

}  // namespace game
