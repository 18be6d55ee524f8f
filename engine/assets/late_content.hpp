// Short runs, such as tests, need a small part of the content. They begin in no time if each asset is read only when
// somebody asks for it, with all that it refers to. Whether the rest is sound is for the content check to say.
#pragma once
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

struct AssetEntry;

namespace LateContent {
[[nodiscard]] std::vector<std::string> Open(const std::filesystem::path& content);  // in place of Assets::Open
const std::vector<AssetEntry*>& Find(std::string_view key);  // also what follows from an asset that isn't read yet
void Read(AssetEntry& entry);                                // these do nothing if all has been read already
void ReadRest();                                             // for who looks into every one of Assets::All()
}  // namespace LateContent

// Of an asset that works without being asked for: it adds others, or is looked for among all.
struct ReadAtStart {
  virtual ~ReadAtStart() = default;
};
