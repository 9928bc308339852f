#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Function.h"
#include "engine/core/OrderedMap.h"

namespace engine {

// Commands that developers type while the game runs, and the lines that answer them. What shows it is a
// window's business.
class Console {
  public:
    using Words = std::vector<std::string>;
    // Takes the words after the keyword and gives the reply.
    using Command = Function<std::string(const Words& words)>;

    // Takes the place of an earlier command of that keyword.
    void Add(std::string keyword, std::string description, std::string usage, Command command);
    void Remove(std::string_view keyword) { mCommands.Remove(keyword); }
    // What one command does, or the list of all.
    std::string Help(std::string_view keyword = {}) const;

    // Runs a typed line; it and the reply are written down.
    void Run(std::string_view line);

    void WriteLine(std::string text) { mLines.push_back(std::move(text)); }  // may have colour marks
    void Clear() { mLines.clear(); }
    const std::vector<std::string>& Lines() const { return mLines; }

  private:
    struct Entry {
        std::string description, usage;
        std::shared_ptr<Command> command;  // may remove itself
    };

    OrderedMap<std::string, Entry> mCommands;
    std::vector<std::string> mLines;
};

}  // namespace engine
