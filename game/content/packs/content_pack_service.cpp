/*
 * Knows which packs are on the device and asks the player about those that are needed but absent.
 * Initialization chooses the real or the simulated storage, loads the manifest and tidies the
 * files; the methods that prompt the player wait for it first. A status comes from the running
 * download if there is one, otherwise from the files on disk or the last failure. Asset keys are
 * traced to a pack and its files, and both kinds of answers are cached, so code that changes files
 * or the manifest has to drop the cached entries.
 */
#include "game/content/packs/content_pack_service.hpp"

#include "engine/core/log.hpp"
#include "engine/core/wait.hpp"
#include "game/content/packs/content_pack_analytics.hpp"
#include "game/content/packs/content_pack_download.hpp"
#include "game/content/packs/content_pack_locations.hpp"
#include "game/content/packs/content_pack_plan.hpp"
#include "game/content/packs/files/content_pack_simulation.hpp"
#include "game/save/schema/storage.hpp"
#include "game/save/slots/storage_facade.hpp"
#include "game/services/facade.hpp"

struct ContentPackService::Simulated {
  ContentPackSimulatedStorage Storage;
  // Must stay below Storage, since members are initialized in the order of their declaration and
  // this one takes a reference to it.
  ContentPackSimulatedDownloader Downloader{Storage};
};

ContentPackService::ContentPackService(IContentPackStorage& storage, IContentPackDownloader& downloader,
                                       IContentPackPrompt& prompt)
    : _folder(&storage), _web(&downloader), _prompt(&prompt) {
  // The handlers are attached before initialization starts, so that no event of it is lost.
  ContentPackSimulation::Changed.Add(this, &ContentPackService::OnSimulationChanged);
  _transfers.Progressed.Add(this, &ContentPackService::OnProgress);
  _transfers.Finished.Add(this, &ContentPackService::OnFinished);
  StartInitialization().Detach();
}
// Defined here because the unique_ptr can destroy Simulated only where that type is complete.
ContentPackService::~ContentPackService() = default;

// The events are raised only after InitializeAsync has ended, since their handlers may await it themselves.
Task<> ContentPackService::StartInitialization() {
  try {
    co_await InitializeAsync();
    PlanChanged.RaiseGuarded();
    // The task is detached, so an exception that isn't logged here would have no caller to reach.
    for (const std::string& id : PackIds()) Raise(id);
  } catch (const std::exception& error) { Log::Exception(error, this); }
}

Task<> ContentPackService::InitializeAsync() {
  // All callers share one task, so the manifest is loaded once however many of them wait. Only
  // OnSimulationChanged resets it.
  if (!_initialization) _initialization = InitializeInternalAsync();
  return _initialization;
}

Task<> ContentPackService::InitializeInternalAsync() {
  const bool isSimulated = ContentPackSimulation::Missing();
  // Made once and then reused, so the simulated files outlast a change of the simulation.
  if (isSimulated && !_simulated) _simulated = std::make_unique<Simulated>();
  IContentPackStorage& storage = isSimulated ? _simulated->Storage : *_folder;
  IContentPackDownloader& downloader = isSimulated ? _simulated->Downloader : *_web;

  std::optional<ContentPackManifest> manifest;
  if (isSimulated)
    manifest = ContentPackSimulation::Manifest();
  else
    manifest = co_await ContentPackManifest::LoadManifestAsync();
  // The storage and the manifest are replaced together, without waiting in between, so a query
  // never sees the new one of them with the old other one.
  _storage = &storage;
  _manifest = manifest.value_or(ContentPackManifest());
  _transfers.Use(storage, downloader, _manifest);
  // Without a manifest nothing would count as listed, and the cleanup would delete all downloaded
  // files.
  if (manifest) {
    // Has to end before DeleteUnlisted, which deletes finished files that have no verified MD5.
    co_await KeepUnrecorded();
    DeleteUnlisted();
  }
  // Queries may have filled the caches during the waits above, before the files were tidied.
  _keys.Clear();
  _settled.Clear();

  ContentPackAnalytics::Build(_manifest);
  ReportReady();
}

void ContentPackService::OnSimulationChanged() {
  // These downloads belong to the storage and manifest that are about to be replaced.
  for (const auto& [id, download] : _downloads) download->Cancel.Cancel();
  _failures.Clear();
  _settled.Clear();
  // Dropping the shared task makes the next InitializeAsync begin anew.
  _initialization = {};
  StartInitialization().Detach();
}

void ContentPackService::Raise(const std::string& packId) {
  // Without listeners, the status isn't worth computing, as it may have to ask the storage for the
  // size of each file.
  if (StatusChanged.IsEmpty()) return;
  Guarded(this, [&] { StatusChanged.Raise(GetStatus(packId)); });
}

void ContentPackService::ReportReady() const {
  std::vector<ContentPackAnalytics::PackReadiness> packs;
  for (const auto& pack : _manifest.Packs)
    packs.push_back(
        {pack.Kind(), ContentPackPlan::IsReady(pack.Files, [&](auto& name) { return _storage->SizeOf(name); })});
  ContentPackAnalytics::Ready(packs);
}

// Information about the packs

std::vector<std::string> ContentPackService::PackIds() const {
  std::vector<std::string> ids;
  for (const auto& pack : _manifest.Packs) ids.push_back(pack.Id);
  return ids;
}

ContentPackStatus ContentPackService::GetStatus(const std::string& packId) const {
  // A running download wins over the cache and over failures. Its Bytes are those that this run
  // has to fetch, not the size of the pack.
  if (const auto* running = _downloads.Find(packId))
    return {.PackId = packId,
            .State = ContentPackState::Downloading,
            .Bytes = (*running)->Bytes,
            .DoneBytes = DoneBytes(**running)};
  const auto* pack = _manifest.Find(packId);
  // A pack that isn't in the manifest gets the default State, the same that Settled gives to a
  // pack with nothing missing. Callers therefore don't offer to download it.
  if (!pack || !_storage) return {.PackId = packId};

  if (!_settled.Has(packId)) _settled[packId] = Settled(*pack);
  const ContentPackStatus& settled = _settled[packId];
  // A failure is shown only while files are missing. They may have arrived since through another
  // pack that has the same files.
  const ContentPackStatus* failure = settled.IsReady() ? nullptr : _failures.Find(packId);
  return failure ? *failure : settled;
}

// Works out the status from the files on disk alone. With files of 30 and 20 bytes, of which the
// first is complete and the second has a part of 5, Bytes is 15. For a complete pack it is the
// full size.
ContentPackStatus ContentPackService::Settled(const ContentPackManifestEntry& pack) const {
  const auto missing = ContentPackPlan::Missing(pack.Files, [&](auto& name) { return _storage->SizeOf(name); });
  if (missing.empty()) return {.PackId = pack.Id, .Bytes = pack.Bytes(), .DoneBytes = pack.Bytes()};
  const auto bytes = ContentPackPlan::MissingBytes(missing, [&](auto& name) { return _storage->PartSizeOf(name); });
  return {.PackId = pack.Id, .State = ContentPackState::Missing, .Bytes = bytes};
}

int64_t ContentPackService::PackBytes(const std::string& packId) const {
  const auto* pack = _manifest.Find(packId);
  return pack ? pack->Bytes() : 0;
}

std::optional<LocString> ContentPackService::DisplayName(const std::string& packId) const {
  const auto* pack = _manifest.Find(packId);
  return pack ? pack->DisplayName() : std::nullopt;
}

ContentPackKind ContentPackService::KindOf(const std::string& packId) const {
  const auto* pack = _manifest.Find(packId);
  return pack ? pack->Kind() : ContentPackKind::World;
}

std::optional<std::string> ContentPackService::SceneOfFountain(Guid fountain) const {
  return _manifest.SceneOfFountain(fountain);
}

// Results are cached, since streaming asks for the same keys over and over.
const ContentPackService::Holding& ContentPackService::Lookup(std::string_view key) const {
  // Static, because the method returns a reference that has to outlive the call.
  static const Holding Nothing;
  // Keys that are asked for before the manifest is loaded aren't cached, or they would seem to
  // need no pack.
  if (key.empty() || _manifest.Packs.empty()) return Nothing;
  if (const Holding* known = _keys.Find(key)) return *known;

  Holding found;
  const std::string name(key);
  // The simulation assigns a key to a whole pack, while on the real device only the files with the
  // key's bundles are needed.
  if (_storage != _folder) {
    const auto id = ContentPackSimulation::PackOfKey(name);
    const auto* pack = id ? _manifest.Find(*id) : nullptr;
    if (pack) found = {pack->Id, pack->Files};
  } else {
    const auto bundles = ContentPackLocations::BundlesOf(name);
    // Not cached, so the next call for this key asks for its bundles again.
    if (!bundles) return Nothing;
    const auto* pack = ContentPackPlan::PackFor(_manifest.Packs, *bundles);
    if (pack) found = {pack->Id, ContentPackPlan::FilesOf(pack, *bundles)};
  }
  // Keys that need no pack are cached too, as an empty Holding. The reference points into the
  // cache and becomes invalid when initialization clears it.
  return _keys[key] = std::move(found);
}

std::optional<std::string> ContentPackService::PackOf(std::string_view key) const { return Lookup(key).PackId; }

bool ContentPackService::CanLoad(std::string_view key) const {
  const Holding& needed = Lookup(key);
  // Keys without a pack aren't held back. For the others only their own files count, so an asset
  // can load while the rest of its pack is still missing.
  if (!needed.PackId || !_storage) return true;
  return ContentPackPlan::IsReady(needed.Files, [&](auto& name) { return _storage->SizeOf(name); });
}

int64_t ContentPackService::RawFreeBytes() const {
  if (ContentPackSimulation::FreeBytes) return *ContentPackSimulation::FreeBytes;
  return _storage ? _storage->FreeBytes() : 0;
}

int64_t ContentPackService::FreeBytes() const {
  // With 60 MiB free and the margin of 50 MiB this gives 10 MiB, with 30 MiB it gives 0.
  return _storage ? std::max<int64_t>(0, RawFreeBytes() - SpaceMarginBytes) : 0;
}

// Packs that are needed now

// Returns the player's answer, or `ifNone` if the window was destroyed with its scene.
static Task<bool> AnswerOf(Task<bool> question, bool ifNone) {
  const bool isAnswered = co_await question.Quiet();
  co_return isAnswered ? question.Result() : ifNone;
}

Task<bool> ContentPackService::EnsureReadyAsync(std::string packId, ContentPackPlace place) {
  co_await InitializeAsync();
  if (GetStatus(packId).IsReady()) co_return true;
  ContentPackAnalytics::Prompt(packId, place, RawFreeBytes());
  try {
    // A yes isn't enough: the status is read again, since the files may still be missing after the
    // prompt.
    co_return co_await AnswerOf(_prompt->OfferAsync(*this, packId, place), false) && GetStatus(packId).IsReady();
  } catch (const std::exception& error) { Log::Exception(error, this); }
  co_return false;
}

// After an error, play begins anyway.
Task<bool> ContentPackService::PrepareStartAsync(Guid fountain) {
  try {
    co_await InitializeAsync();
    const auto scene = SceneOfFountain(fountain);
    const auto packId = scene ? PackOf(*scene) : std::nullopt;
    // If the fountain has no known scene, or the scene needs no pack, there is nothing to ask and
    // play begins.
    if (!packId || GetStatus(*packId).IsReady()) co_return true;
    co_return co_await AnswerOf(_prompt->OfferPlayAsync(*this, {*packId}), true);
  } catch (const std::exception& error) { Log::Exception(error, this); }
  co_return true;
}

Task<bool> ContentPackService::HasBundleAsync(std::string bundleName) {
  const auto* pack = _manifest.PackOf(bundleName);
  // A bundle outside the packs has no MD5 to compare with, so its presence is enough. SizeOf is
  // negative for an absent file.
  if (!pack) co_return _folder->SizeOf(bundleName) >= 0;
  co_return co_await _folder->KeepIfSoundAsync(*std::ranges::find(pack->Files, bundleName, &ContentPackFile::Name));
}

// If several files of a pack are found missing at the same time, the player is asked only once.
Task<bool> ContentPackService::WaitForBundleAsync(std::string bundleName) {
  co_await InitializeAsync();
  const auto* pack = _manifest.PackOf(bundleName);
  // Files that are in no pack share one key, and so one question to the player.
  const std::string key = pack ? pack->Id : std::string(ContentPackAnalytics::UnknownPack);
  ContentPackAnalytics::Missing(key, bundleName);
  Log::Warning("ContentPackService: {} of the pack {} is not on disk", bundleName, key);
  _settled.Remove(key);  // the pack was cached as ready before the file vanished

  if (!_recoveries.Has(key)) {
    const Task<bool> begun = RecoverAsync(pack ? std::optional(pack->Id) : std::nullopt);
    _recoveries[key] = begun;
  }
  const Task<bool> recovery = _recoveries[key];
  // Each waiter tries to remove the task, but only if it is still the one it waited for. Otherwise
  // a late waiter could drop a newer recovery of the same pack.
  Finally forget{[&] {
    const Task<bool>* current = _recoveries.Find(key);
    if (current && *current == recovery) _recoveries.Remove(key);
  }};
  co_return co_await recovery;
}

Task<bool> ContentPackService::RecoverAsync(std::optional<std::string> packId) {
  if (packId && GetStatus(*packId).IsReady()) co_return true;
  ContentPackAnalytics::Prompt(packId.value_or(std::string(ContentPackAnalytics::UnknownPack)),
                               ContentPackPlace::SafetyNet, RawFreeBytes());
  try {
    const bool hasAgreed = co_await AnswerOf(_prompt->RecoverAsync(*this, packId), false);
    // Without a pack nothing can be downloaded, so even a yes ends in the menu.
    if (hasAgreed && packId && GetStatus(*packId).IsReady()) co_return true;
  } catch (const std::exception& error) { Log::Exception(error, this); }
  LeaveToMenu().Detach();
  co_return false;
}

// Waits for a frame, so that callers who wait for the file are notified first that it won't come.
Task<> ContentPackService::LeaveToMenu() {
  co_await Wait::NextFrame(this);
  Guarded(this, [&] { ExitToMenu(); });
}

// The download in the background

void ContentPackService::PublishAuto(const ContentPackAutoStatus& status) {
  // Publishing the same status again raises no event. A new one is stored first, so handlers that
  // call Auto() already see it.
  if (status == _autoStatus) return;
  _autoStatus = status;
  AutoChanged.RaiseLogged();
}

ApplicationVersionCache* ContentPackService::AutoCancel() {
  if (!Facade::Storage || !Facade::Storage->SharedStorage) return nullptr;
  return &Facade::Storage->SharedStorage->PlayerCache.ContentPackOffer;
}

Task<> ContentPackService::SaveAsync() {
  try {
    co_await Facade::StorageFacade->SharedStorage.LocalAutoSaver->ForceSave();
  } catch (const std::exception& error) { Log::Exception(error); }
}

Task<> ContentPackService::ForgetAutoCancelAsync() {
  ApplicationVersionCache* cancel = AutoCancel();
  // If there is no record, or it reports a new app version, nothing is cleared, raised or saved.
  if (!cancel || cancel->IsNewAppVersion()) co_return;
  cancel->ClearItems();
  // Raised before the save, so the background download needn't wait for the disk.
  PlanChanged.RaiseGuarded();
  co_await SaveAsync();
}
