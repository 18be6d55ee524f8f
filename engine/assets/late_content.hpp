// No run of the game needs all of its content. It begins in no time, and holds less, if each asset is read only when
// somebody asks for it, with all that it refers to. Whether the rest is sound is for the content check to say.
#pragma once
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/task.hpp"

struct AssetEntry;

namespace LateContent {
[[nodiscard]] std::vector<std::string> Open(const std::filesystem::path& content);  // in place of Assets::Open
const std::vector<AssetEntry*>& Find(std::string_view key);  // also what follows from an asset that isn't read yet
void Read(AssetEntry& entry);                                // these do nothing if all has been read already
void ReadRest();                                             // for who looks into every one of Assets::All()

// Reads what is called so in pieces: what comes next shall not make one frame wait for all of it.
Task<> ReadAhead(std::vector<std::string> names);
}  // namespace LateContent

// Of an asset that works without being asked for: it adds others, or is looked for among all.
struct ReadAtStart {
  virtual ~ReadAtStart() = default;
};
