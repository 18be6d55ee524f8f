/*
 * Makes a change that touches two saves and writes both at once. SaveDeal asks both local savers
 * before it runs the deal, so a refusal leaves both saves unchanged.
 */
#include "game/services/save_deal.hpp"

#include "game/save/schema/storage.hpp"
#include "game/save/slots/storage_facade.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/popup_overlay.hpp"

// Null if there is no StorageFacade; SaveDeal then runs the deal without checks or writes, and
// IsHeroSaved returns true.
static Ref<ILocalAutoSaver> HeroSaver() {
  const auto slots = Facade::StorageFacade;
  return slots ? slots->CharacterStorage.at(size_t(Facade::Storage->SelectedIndex())).LocalAutoSaver : nullptr;
}

bool IsHeroSaved() { return !HeroSaver() || HeroSaver()->IsEnabled; }

bool SaveDeal(FunctionRef<void()> deal) {
  std::vector<Ref<ILocalAutoSaver>> sides;
  if (HeroSaver()) sides = {HeroSaver(), Facade::StorageFacade->SharedStorage.LocalAutoSaver};
  for (auto& side : sides) {
    if (side->KeepsChanges()) continue;
    if (Facade::Popup) Facade::Popup->ShowError(LocString("Master", "deal-not-saved"));
    return false;
  }
  deal();
  if (!sides.empty()) Facade::StorageFacade->SharedStorage.CloudAutoSaver->SetInPlay(true);
  // Both are written directly after the deal: if only one reached the disk, a moved item could be
  // in both saves or in neither.
  for (auto& side : sides) side->SaveImmediate();
  return true;
}
