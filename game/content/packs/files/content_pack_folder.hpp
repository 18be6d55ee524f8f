// The files of packs on the device: one flat folder, and a list of the files whose MD5 was verified.
#pragma once
#include "engine/core/table.hpp"
#include "game/content/packs/files/content_pack_storage.hpp"

class ContentPackFolder : public IContentPackStorage {
 public:
  static constexpr std::string_view FolderName = "ContentPacks", IndexName = "verified-md5.txt";
  static constexpr std::string_view LoadPathToken = "content-pack:";  // prefix that marks a file as part of a pack

  static const std::filesystem::path& Root();
  static bool Contains(std::string_view path);

  explicit ContentPackFolder(std::optional<std::filesystem::path> folder = {}) : _folder(std::move(folder)) {}
  const std::filesystem::path& Folder() const { return _folder ? *_folder : Root(); }

  int64_t SizeOf(const std::string& name) const override;
  std::optional<std::string> VerifiedMd5(const std::string& name) override;
  int64_t PartSizeOf(const std::string& name) const override;
  std::filesystem::path PartPath(const std::string& name) override;  // also creates the folder
  std::vector<std::string> Names() const override;
  Task<bool> CommitAsync(ContentPackFile file) override;
  Task<bool> KeepIfSoundAsync(ContentPackFile file) override;
  void Delete(const std::string& name) override;
  int64_t FreeBytes() const override;

 private:
  using Index = Table<std::string, std::string>;  // from file name to MD5
  Index& Verified();
  void LoadIndex(Index& index) const;
  Task<bool> CheckAsync(ContentPackFile file);

  std::optional<std::filesystem::path> _folder;
  std::optional<Index> _verified;
  Table<std::string, Task<bool>> _checks;  // of this launch
  Table<std::string, bool> _committed;     // files that are being committed; Delete removes them
};
