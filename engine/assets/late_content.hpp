// Reads each asset only when it is first requested, with all that it refers to. No run of the game needs all content,
// so the game starts sooner and takes less memory. The content check finds what is wrong in the rest.
#pragma once
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/task.hpp"

struct AssetEntry;

namespace LateContent {
[[nodiscard]] std::vector<std::string> Open(const std::filesystem::path& content);  // in place of Assets::Open
const std::vector<AssetEntry*>& Find(std::string_view key);  // finds even assets derived from one that isn't read yet
void Read(AssetEntry& entry);                                // this and ReadRest do nothing if all has been read
void ReadRest();                                             // for code that looks at the objects of Assets::All()

// Reads the assets with these names in pieces, so that no single frame has to wait for all of them.
Task<> ReadAhead(std::vector<std::string> names);
}  // namespace LateContent

// A base of assets that are read at the start, even if no code requests them: they take effect in OnLoaded, or are
// searched for among all assets.
struct ReadAtStart {
  virtual ~ReadAtStart() = default;
};
