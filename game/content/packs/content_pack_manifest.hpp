// What can be downloaded: the packs, their files, and the scenes of the fountains in them. It comes with the build.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/guid.hpp"
#include "engine/core/task.hpp"
#include "engine/data/fields.hpp"
#include "engine/localisation/loc_string.hpp"
#include "game/content/content_pack_status.hpp"

struct ContentPackFile {
  std::string Name;  // on the server and on the device
  int64_t Size = 0;
  std::string Md5;

  void Describe(Fields& f);
};

struct ContentPackManifestEntry {
  std::string Id;
  int32_t KindNumber = 0;
  int32_t Order = 0;  // in which packs of the same kind are fetched in the background
  std::string NameTable, NameEntry;
  std::vector<ContentPackFile> Files;

  ContentPackKind Kind() const { return KindNumber == 1 ? ContentPackKind::Dungeon : ContentPackKind::World; }
  int64_t Bytes() const;
  std::optional<LocString> DisplayName() const;
  void Describe(Fields& f);
};

struct ContentPackFountain {
  std::string Fountain;  // its GUID
  std::string Scene;     // its key

  void Describe(Fields& f);
};

struct ContentPackManifest {
  static constexpr std::string_view FileName = "content-packs.json";

  std::string Version;
  std::string Platform, ServerFolder;  // the folders of the files on the server; ServerFolder may be empty
  bool BuiltWithServerList = false;
  std::vector<ContentPackManifestEntry> Packs;
  std::vector<ContentPackFountain> Fountains;

  // Reads the manifest from the installed content. Returns nullopt if there is none or it can't be read.
  static Task<std::optional<ContentPackManifest>> LoadManifestAsync();
  static Task<std::optional<std::string>> ReadWebAsync(std::string url);

  const ContentPackManifestEntry* Find(std::string_view id) const;
  const ContentPackManifestEntry* PackOf(std::string_view fileName) const;
  std::optional<std::string> SceneOfFountain(Guid fountain) const;
  std::vector<ContentPackFile> AllFiles() const;  // without duplicate names
  void Describe(Fields& f);
};

namespace ContentPackServer {
inline std::string Override;  // for tests: an address in place of the setting "content-server"

std::string BaseUrl();
std::string FileUrl(std::string_view platform, std::string_view folder, std::string_view file);
}  // namespace ContentPackServer
