#pragma once

#include <string>
#include <string_view>

#include "engine/core/Service.h"
#include "engine/platform/Files.h"

namespace engine {

// Keeps a few secrets of the player, such as the sign-in token: the device's key store where it has one.
class ProtectedStore : public Service<ProtectedStore> {
  public:
    virtual ~ProtectedStore() = default;

    virtual bool Save(std::string_view key, std::string_view secret) = 0;
    virtual std::string Load(std::string_view key) const = 0;  // empty when there is none
    virtual void Delete(std::string_view key) = 0;
};

// For devices without a key store: files that only the player's account may read.
class FileProtectedStore final : public ProtectedStore {
  public:
    explicit FileProtectedStore(Files& files) : mFiles(files) {}

    bool Save(std::string_view key, std::string_view secret) override;
    std::string Load(std::string_view key) const override;
    void Delete(std::string_view key) override;

  private:
    std::string PathOf(std::string_view key) const;

    Files& mFiles;
};

}  // namespace engine
