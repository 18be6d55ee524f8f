/*
 * Loads the manifest from the installed content, checks it and answers questions about packs,
 * files and fountains; it also builds the download addresses. LoadManifestAsync turns a missing,
 * empty or faulty manifest into the same nullopt, so callers have one case to handle. The lookups
 * search linearly and return pointers into Packs, which hold only while that manifest lives and
 * its list isn't changed.
 */
#include "game/content/packs/content_pack_manifest.hpp"

#include "engine/assets/assets.hpp"
#include "engine/core/log.hpp"
#include "engine/core/start_up.hpp"
#include "engine/data/data_reader.hpp"
#include "engine/platform/files.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/content/packs/content_pack_plan.hpp"
#include "game/services/facade.hpp"

namespace {
const Setting<std::string> ContentServer{"content-server", "", "address that content packs come from"};

// Keeps an address set by one test from carrying over into the next start.
START_UP(ResetStatics, [] { ContentPackServer::Override.clear(); });

// Throws if a file name isn't plain, since the names become paths on the device.
ContentPackManifest ParseManifest(std::string_view text) {
  // One bad file rejects the whole manifest, and LoadManifestAsync catches the exception. A size
  // of 0 is allowed.
  auto manifest = ReadJson<ContentPackManifest>(text);
  for (const auto& pack : manifest.Packs)
    for (const auto& file : pack.Files)
      if (!Files::IsPlainName(file.Name) || file.Size < 0)
        throw std::runtime_error(fmt::format("the pack {} has a file that can't be: \"{}\"", pack.Id, file.Name));
  return manifest;
}
}  // namespace

void ContentPackFile::Describe(Fields& f) {
  f("Name", Name);
  f("Size", Size);
  f("Md5", Md5);
}

void ContentPackManifestEntry::Describe(Fields& f) {
  f("Id", Id);
  // Stored as a number: Kind() reads 1 as Dungeon and everything else as World.
  f("Kind", KindNumber);
  f("Order", Order);
  f("NameTable", NameTable);
  f("NameEntry", NameEntry);
  f("Files", Files);
}

void ContentPackFountain::Describe(Fields& f) {
  f("Fountain", Fountain);
  f("Scene", Scene);
}

void ContentPackManifest::Describe(Fields& f) {
  f("Version", Version);
  f("Platform", Platform);
  f("ServerFolder", ServerFolder);
  f("BuiltWithServerList", BuiltWithServerList);
  f("Packs", Packs);
  f("Fountains", Fountains);
}

// A file that two packs share counts in both, so the sum over several packs can exceed the size of
// AllFiles.
int64_t ContentPackManifestEntry::Bytes() const {
  int64_t bytes = 0;
  for (const auto& file : Files) bytes += file.Size;
  return bytes;
}

std::optional<LocString> ContentPackManifestEntry::DisplayName() const {
  // A localised name needs both table and entry; with one of them missing there is no name at all.
  if (NameTable.empty() || NameEntry.empty()) return std::nullopt;
  return LocString(Name(NameTable), Name(NameEntry));
}

// The url is taken by value so that it lives in the coroutine across the await.
Task<std::optional<std::string>> ContentPackManifest::ReadWebAsync(std::string url) {
  const auto call = Facade::Host->Http.Start({.Url = url});
  if (co_await call->Done() != HttpOutcome::Success) co_return std::nullopt;
  co_return call->Body();
}

Task<std::optional<ContentPackManifest>> ContentPackManifest::LoadManifestAsync() {
  const std::string path = Assets::PathOf(std::string(FileName));
  try {
    // Such a path is a URL and not a file that can be opened directly, so it is read through the
    // HTTP client.
    const bool isInPackage = path.contains("://");  // the package of an app
    const auto text = isInPackage ? co_await ReadWebAsync(path) : Files::Read(path);
    // A missing or empty text falls through to the warning below, as does an exception once it is
    // logged.
    if (text && !text->empty()) co_return ParseManifest(*text);
  } catch (const std::exception& error) { Log::Exception(error); }
  Log::Warning("ContentPackService: no manifest at {}, every pack counts as ready", path);
  co_return std::nullopt;
}

const ContentPackManifestEntry* ContentPackManifest::Find(std::string_view id) const {
  const auto found = std::ranges::find(Packs, id, &ContentPackManifestEntry::Id);
  return found == Packs.end() ? nullptr : &*found;
}

// If several packs list the file, the first in the order of the manifest is returned.
const ContentPackManifestEntry* ContentPackManifest::PackOf(std::string_view fileName) const {
  for (const auto& pack : Packs)
    if (std::ranges::find(pack.Files, fileName, &ContentPackFile::Name) != pack.Files.end()) return &pack;
  return nullptr;
}

// Compares parsed GUIDs instead of their text. The first match wins, and an unknown fountain gives
// nullopt.
std::optional<std::string> ContentPackManifest::SceneOfFountain(Guid fountain) const {
  for (const auto& known : Fountains)
    if (Guid::Parse(known.Fountain) == fountain) return known.Scene;
  return std::nullopt;
}

std::vector<ContentPackFile> ContentPackManifest::AllFiles() const { return ContentPackPlan::Union(Packs); }

std::string ContentPackServer::BaseUrl() {
  std::string url = Override.empty() ? Facade::Host->Settings[ContentServer] : Override;
  // Removes all slashes at the end, since FileUrl adds its own: "host/a//" is cut at index 6 to
  // "host/a". If nothing but slashes is found, npos + 1 wraps to 0 and the text becomes empty.
  url.erase(url.find_last_not_of('/') + 1);
  return url;
}

std::string ContentPackServer::FileUrl(std::string_view platform, std::string_view folder, std::string_view file) {
  // The slash belongs to the folder, so an empty folder gives "platform/file" without a double
  // slash.
  const std::string inFolder = folder.empty() ? "" : EscapeUrl(folder) + "/";
  return fmt::format("{}/{}/{}{}", BaseUrl(), platform, inFolder, EscapeUrl(file));
}
