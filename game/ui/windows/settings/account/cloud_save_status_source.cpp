/*
 * Merges the cloud states of two save slots, the shared one and the current hero's, with the
 * sign-in, the drive switch and the network into a single status. Results of the network check are
 * kept in one struct for the whole file, beside a flag with which developers can pretend to be
 * offline. Listen forwards the events behind the status but not the network, so a caller that
 * cares about it has to poll IsOffline.
 */
#include "game/ui/windows/settings/account/cloud_save_status_source.hpp"

#include "engine/core/start_up.hpp"
#include "engine/core/task_groups.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/platform/cloud/cloud_auth.hpp"
#include "game/platform/cloud/cloud_drive.hpp"
#include "game/save/schema/storage.hpp"
#include "game/save/slots/storage_facade.hpp"
#include "game/services/facade.hpp"

namespace {
struct Network {
  bool IsOfflinePretended = false, IsUnreachable = false;
  double NextCheck = 0;
} network;
START_UP(ResetStatics, [] { network = {}; });

// The hero is found by address, and his position among the stored heroes is used as the index into
// the facade's list, so both lists must keep the same order and contain the current hero.
std::array<SaveSlotFacade, 2> ShownSlots() {
  const StorageFacade& slots = *Facade::StorageFacade;
  const auto& heroes = Facade::Storage->CharacterStorage;
  const auto selected =
      std::ranges::find(heroes, &Facade::Storage->CurrentCharacterStorage(), [](auto& hero) { return hero.Get(); });
  return {slots.SharedStorage, slots.CharacterStorage[size_t(selected - heroes.begin())]};
}
}  // namespace

DEBUG_PROPERTY(&CloudSaveStatusSource::IsOfflinePretended, &CloudSaveStatusSource::PretendOffline, {.Prefix = "cloud"});

bool CloudSaveStatusSource::IsOfflinePretended() { return network.IsOfflinePretended; }
void CloudSaveStatusSource::PretendOffline(bool pretended) { network.IsOfflinePretended = pretended; }

bool CloudSaveStatusSource::IsOffline() {
  // After a check at 10.0 s, calls before 11.0 s reuse the stored answer, so it is cheap to ask in
  // every frame.
  if (const double now = Time::Now(Clock::Unscaled); now >= network.NextCheck) {
    network.NextCheck = now + 1;
    network.IsUnreachable = Facade::Host->Network.Now() == Reachability::None;
  }
  // The pretended state is combined outside the timed check, so switching it takes effect on the
  // next call.
  return network.IsOfflinePretended || network.IsUnreachable;
}

CloudSaveStatus CloudSaveStatusSource::Current() {
  std::vector<CloudSaveStatus> slots;
  for (const SaveSlotFacade& slot : ShownSlots())
    slots.push_back({slot.CloudAutoSaver->State(), slot.CloudAutoSaver->SavedAt()});
  const CloudSaveStatus status = CloudSaveStatus::Of(Facade::CloudAuth->IsSignedIn(), CloudDrive::IsOff(), slots);
  return IsOffline() ? status.WhenOffline() : status;
}

bool CloudSaveStatusSource::IsSavingFailing() {
  return Facade::StorageFacade->SharedStorage.LocalAutoSaver->IsFailing();
}

void CloudSaveStatusSource::Listen(Entity& owner, Callback<void()> changed) {
  auto tell = [changed](auto&&...) { changed(); };
  // Every cloud saver is observed, not just the two shown, because Current looks up the hero anew
  // on each call.
  for (auto saver : Facade::StorageFacade->CloudAutoSavers) saver->StateChanged.Add(&owner, tell);
  Facade::StorageFacade->SharedStorage.LocalAutoSaver->FailingChanged.Add(&owner, tell);
  Facade::CloudAuth->IsSignedInChanged.Add(&owner, tell);
  CloudDrive::IsOffChanged.Add(&owner, tell);
}

Task<> CloudSaveStatusSource::SaveNow() {
  const auto [shared, hero] = ShownSlots();
  // The local saves are started first and detached. The returned task covers only the two cloud
  // saves.
  shared.LocalAutoSaver->TriggerSave().Detach();
  hero.LocalAutoSaver->TriggerSave().Detach();
  return WhenAll({shared.CloudAutoSaver->SaveNow(), hero.CloudAutoSaver->SaveNow()});
}
