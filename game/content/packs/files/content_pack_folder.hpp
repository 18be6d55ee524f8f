// The files of packs on the device: one flat folder, and a list of those that were found to be sound.
#pragma once
#include "engine/core/table.hpp"
#include "game/content/packs/files/content_pack_storage.hpp"

class ContentPackFolder : public IContentPackStorage {
 public:
  static constexpr std::string_view FolderName = "ContentPacks", IndexName = "verified-md5.txt";
  static constexpr std::string_view LoadPathToken = "content-pack:";  // in installed content, before a file's name

  static const std::filesystem::path& Root();
  static bool Contains(std::string_view path);

  explicit ContentPackFolder(std::optional<std::filesystem::path> folder = {}) : _folder(std::move(folder)) {}
  const std::filesystem::path& Folder() const { return _folder ? *_folder : Root(); }

  int64_t SizeOf(const std::string& name) const override;
  std::optional<std::string> VerifiedMd5(const std::string& name) override;
  int64_t PartSizeOf(const std::string& name) const override;
  std::filesystem::path PartPath(const std::string& name) override;
  std::vector<std::string> Names() const override;
  Task<bool> CommitAsync(ContentPackFile file) override;
  Task<bool> KeepIfSoundAsync(ContentPackFile file) override;
  void Delete(const std::string& name) override;
  int64_t FreeBytes() const override;

 private:
  using Index = Table<std::string, std::string>;  // the MD5 of each name
  Index& Verified();
  void LoadIndex(Index& index) const;
  Task<bool> CheckAsync(ContentPackFile file);

  std::optional<std::filesystem::path> _folder;
  std::optional<Index> _verified;
  Table<std::string, Task<bool>> _checks;  // of this launch
  Table<std::string, bool> _committed;     // now, unless they are deleted meanwhile
};
