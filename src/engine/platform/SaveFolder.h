#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/platform/Files.h"

namespace engine {

// Files that matter more than all others: what a player has won. What is written together is there together
// after a crash, or not at all. Beside each file lies the generation before it ("name.before") and steps in
// when the file is damaged. They hold exactly what they are given: "contents.txt" says what belongs in them.
//
// Any thread may use it, one at a time.
class SaveFolder {
  public:
    struct File {
        std::string name;
        std::optional<std::string> content;  // none: the file goes
    };

    // Ends what a crash has interrupted.
    SaveFolder(Files& files, std::string path);

    FileStatus Write(const std::vector<File>& files);

    // Hands over what was last written under that name. When the file is damaged, or `read` refuses it, it is
    // kept aside, and the whole write that it came with is taken back, so that the files agree. False: there
    // is nothing to be read.
    bool Read(std::string_view name, const std::function<bool(std::string_view content)>& read);

  private:
    struct Entry {
        std::string digest{};  // of what belongs in the file: kNoFile if nothing does, empty if nobody knows
        std::string before{};  // of the generation before; empty: it has been taken back
        int write = 0;         // files written together have the same, from 1 up
        bool isRead = false;
    };
    using Contents = OrderedMap<std::string, Entry>;

    std::string PathOf(std::string_view name, std::string_view suffix = {}) const;
    void LoadContents();
    FileStatus StoreContents(const Contents& contents);
    FileStatus PutInPlace();
    FileStatus PutInPlace(const std::string& name, const Entry& entry);
    std::optional<std::string> LoadWaiting(std::string_view name, const Entry& entry) const;
    void TakeBack(const std::string& damaged, int write);

    Files& mFiles;
    const std::string mPath;
    Contents mContents;
    bool mIsListed = true;    // the list on the disk says the same
    bool mIsInPlace = false;  // no file waits beside the one that it replaces
};

}  // namespace engine
