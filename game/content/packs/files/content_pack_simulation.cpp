/*
 * Plays through pack downloads without a network or real files. ContentPackSimulation holds the
 * shared static settings: which error to produce, which network to pretend, and where packs come
 * from. Its Manifest invents files for each pack, the downloader lets their parts grow frame by
 * frame, and the storage keeps only names and sizes in tables. The downloader writes its progress
 * into that storage, from which CommitAsync then moves a complete part to the finished files.
 */
#include "game/content/packs/files/content_pack_simulation.hpp"

#include "engine/core/application.hpp"
#include "engine/core/start_up.hpp"
#include "engine/core/wait.hpp"
#include "game/content/packs/content_pack_plan.hpp"
#include "game/content/packs/files/content_pack_device.hpp"

namespace {
struct MeasuredPack {
  std::string_view Id;
  int64_t Bytes;
  int32_t Order;
};
constexpr MeasuredPack MeasuredPacks[] = {
    {"AncientCrypt", 54'300'000, 2}, {"Echoes", 37'400'000, 3}, {"HewnCave", 31'600'000, 1}};

START_UP(ResetStatics, &ContentPackSimulation::Reset);

std::vector<ContentPackManifestEntry> PacksOfDungeons() {
  std::vector<ContentPackManifestEntry> packs;
  for (const auto& measured : MeasuredPacks)
    packs.push_back(
        {.Id = std::string(measured.Id), .KindNumber = int32_t(ContentPackKind::Dungeon), .Order = measured.Order});
  return packs;
}

// Splits the size of a pack evenly: AncientCrypt with 54,300,000 bytes becomes ten files of
// 5,430,000 each. The division drops a remainder, so other sizes may add up to slightly less.
std::vector<ContentPackFile> SimulatedFiles(const std::string& packId) {
  constexpr int Count = 10;
  std::string name = packId;
  std::ranges::transform(name, name.begin(), [](char c) { return char(std::tolower(uint8_t(c))); });
  std::vector<ContentPackFile> files;
  for (int i = 0; i < Count; ++i)
    files.push_back({.Name = fmt::format("{}-simulated-{}.bundle", name, i),
                     .Size = ContentPackSimulation::BytesOf(packId) / Count});
  return files;
}

[[noreturn]] void FailSimulated(ContentPackError error, const std::string& url, std::string_view why, int code = 0) {
  throw ContentPackDownloadException(error, fmt::format("{}: simulated, {}", url, why), code);
}
// False while Network is unset, because an empty optional doesn't equal None. Only an explicitly
// simulated None counts.
bool HasNoNetwork() { return ContentPackSimulation::Network == ContentPackNetworkKind::None; }
}  // namespace

void ContentPackSimulation::Reset() {
  _missing = false;
  Error = ContentPackError::None;
  Network.reset();
  FreeBytes.reset();
  Changed.Clear();
  // Without these functions Manifest falls back to the measured packs and lists no fountains, and
  // PackOfKey finds nothing.
  EditorPacks = nullptr;
  EditorPackOfKey = nullptr;
  EditorFountains = nullptr;
}

bool ContentPackSimulation::Missing() {
#if DEVTOOLS
  // In builds without DEVTOOLS the flag has no effect, though SetMissing still stores it and
  // raises Changed.
  return _missing;
#else
  return false;
#endif
}

void ContentPackSimulation::SetMissing(bool missing) {
  _missing = missing;
  Changed.RaiseLogged();
}

ContentPackManifest ContentPackSimulation::Manifest() {
  ContentPackManifest manifest{.Version = Application::Version, .Platform = "Simulated"};
  manifest.Packs = EditorPacks ? EditorPacks() : PacksOfDungeons();
  for (auto& pack : manifest.Packs) pack.Files = SimulatedFiles(pack.Id);
  if (EditorFountains) manifest.Fountains = EditorFountains();
  return manifest;
}

std::optional<std::string> ContentPackSimulation::PackOfKey(const std::string& key) {
  return key.empty() || !EditorPackOfKey ? std::nullopt : EditorPackOfKey(key);
}

int64_t ContentPackSimulation::BytesOf(std::string_view packId) {
  const auto* measured = std::ranges::find(MeasuredPacks, packId, &MeasuredPack::Id);
  // Packs outside the table get a fixed size, so that each pack from EditorPacks can be simulated
  // too.
  return measured == std::end(MeasuredPacks) ? UnmeasuredBytes : measured->Bytes;
}

int64_t ContentPackSimulatedStorage::SizeOf(const std::string& name) const {
  const int64_t* size = _files.Find(name);
  return size ? *size : -1;
}
int64_t ContentPackSimulatedStorage::PartSizeOf(const std::string& name) const {
  const int64_t* size = _parts.Find(name);
  return size ? *size : 0;
}
std::optional<std::string> ContentPackSimulatedStorage::VerifiedMd5(const std::string& name) {
  const std::string* md5 = _verified.Find(name);
  return md5 ? std::optional(*md5) : std::nullopt;
}

std::vector<std::string> ContentPackSimulatedStorage::Names() const {
  std::vector<std::string> names;
  for (const auto& [name, size] : _files) names.push_back(name);
  // Parts are stored under the plain file name but listed under their part name, as they would
  // appear in a real folder.
  for (const auto& [name, size] : _parts) names.push_back(ContentPackPlan::PartName(name));
  return names;
}

Task<bool> ContentPackSimulatedStorage::CommitAsync(ContentPackFile file) {
  // The size has to match exactly. There is no content to hash, so the expected MD5 is recorded as
  // the verified one.
  if (PartSizeOf(file.Name) != file.Size) co_return false;
  _parts.Remove(file.Name);
  _files[file.Name] = file.Size;
  _verified[file.Name] = file.Md5;
  co_return true;
}

void ContentPackSimulatedStorage::Delete(const std::string& name) {
  _files.Remove(name);
  _parts.Remove(name);
  _verified.Remove(name);
}

int64_t ContentPackSimulatedStorage::FreeBytes() const {
  return ContentPackSimulation::Error == ContentPackError::NoSpace ? 0 : ContentPackDiskSpace::Unknown;
}

Task<> ContentPackSimulatedDownloader::DownloadAsync(std::string url, std::filesystem::path partPath, int64_t size,
                                                     Progress progress, CancelToken token) {
  using Simulation = ContentPackSimulation;
  // Fails before the first frame and before the storage is touched, so an existing part survives.
  if (HasNoNetwork()) FailSimulated(ContentPackError::NoInternet, url, "no network");
  if (Simulation::Error == ContentPackError::NoInternet) FailSimulated(Simulation::Error, url, "no internet");
  if (Simulation::Error == ContentPackError::Server) FailSimulated(Simulation::Error, url, "404", 404);

  const std::string name = partPath.string();
  // The path serves as the key, so it has to equal the plain name under which CommitAsync looks
  // for the part. The download resumes at the size already stored; received counts just the bytes
  // of this call.
  int64_t part = _storage->PartSizeOf(name), received = 0;
  while (part < size) {
    co_await Wait::NextFrame(token);
    // Asked again each frame, because the setting can change during a download. Losing the network
    // before this call got a byte is NoInternet, afterwards Interrupted, even if an older part
    // exists.
    if (HasNoNetwork())
      FailSimulated(received == 0 ? ContentPackError::NoInternet : ContentPackError::Interrupted, url,
                    "the network is gone");
    // At 1,000,000 bytes a second, a frame of 0.02 seconds would bring 20,000 bytes. The minimum
    // makes the last step end exactly at size, which CommitAsync requires.
    const auto more = std::min(size - part, int64_t(double(Simulation::BytesPerSecond) * Time::Delta(Clock::Real)));
    part += more;
    received += more;
    // Stored before a failure can be thrown below, so that the next attempt continues from here.
    _storage->Write(name, part);
    progress(part);
    // Counts from the start of this call, so each retry advances by at least InterruptAfterBytes
    // before it drops. A rest smaller than that completes.
    if (Simulation::Error == ContentPackError::Interrupted && received >= InterruptAfterBytes)
      FailSimulated(Simulation::Error, url, "connection dropped");
  }
}
