#include "engine/core/Console.h"

#include "engine/core/Text.h"

namespace engine {

void Console::Add(std::string keyword, std::string description, std::string usage, Command command) {
    mCommands.Set(std::move(keyword),
                  {std::move(description), std::move(usage), std::make_shared<Command>(std::move(command))});
}

std::string Console::Help(std::string_view keyword) const {
    if (const Entry* entry = mCommands.Find(keyword)) return entry->description + "\n" + entry->usage;
    std::string list;
    for (const auto& [name, entry] : mCommands) list += name + ": " + entry.description + "\n";
    return list;
}

void Console::Run(std::string_view line) {
    Words words;
    for (const std::string_view word : Split(line, " \t")) {
        if (!word.empty()) words.emplace_back(word);
    }
    if (words.empty()) return;
    WriteLine("> " + std::string(line));

    const Entry* entry = mCommands.Find(words.front());
    if (!entry) return WriteLine(Help());
    const std::shared_ptr<Command> command = entry->command;
    words.erase(words.begin());
    if (std::string reply = (*command)(words); !reply.empty()) WriteLine(std::move(reply));
}

}  // namespace engine
