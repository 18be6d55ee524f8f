#include "game/app/startup/save_points.hpp"

#include "engine/core/application.hpp"
#include "engine/platform/platform_host.hpp"
#include "engine/scene/scene.hpp"
#include "game/save/schema/storage.hpp"
#include "game/save/slots/storage_facade.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/popup_overlay.hpp"
#include "game/ui/windows/hud/bars/boss_hp_overlay.hpp"
#include "game/world/travel/revive_fountain.hpp"

const SaveSlotFacade& SelectedSlot(const Storage& storage, const StorageFacade& slots) {
  return slots.CharacterStorage.at(size_t(storage.SelectedIndex()));
}

SavePoints::SavePoints(Storage& storage, StorageFacade& slots) : _storage(&storage), _slots(&slots) {
  Scenes::Loaded.Add(this, [this](Scene&, bool) { TriggerSave(); });
  ReviveFountain::Activated.Add(this, &SavePoints::TriggerSave);
  BossHpOverlay::BossKilled.Add(this, &SavePoints::TriggerSave);
  Application::FocusChanged.Add(this, &SavePoints::OnFocusChanged);
  _slots->SharedStorage.LocalAutoSaver->FailingChanged.Add(this, &SavePoints::TellOfFailure);
  HasSavedAll = true;
  Application::Quitting.Add(this, [this] { HasSavedAll = SaveAllImmediate(); });
}

void SavePoints::TriggerSave() {
  Guarded([&] {
    for (const SaveSlotFacade* slot : {&_slots->SharedStorage, &SelectedSlot(*_storage, *_slots)}) {
      slot->LocalAutoSaver->TriggerSave().Detach();
      slot->CloudAutoSaver->TriggerSave().Detach();
    }
  });
}

bool SavePoints::SaveAllImmediate() {
  _storage->CurrentCharacterStorage().Progress.Map.FogOfWarV3.SaveImmediately();  // otherwise it waits some seconds
  bool all = true;
  for (auto saver : _slots->LocalAutoSavers) all &= saver->SaveImmediate();
  return all;
}

void SavePoints::TellOfFailure() {
  if (_slots->SharedStorage.LocalAutoSaver->IsFailing() && Facade::Popup)
    Facade::Popup->ShowError(LocString("Master", "saving-fails"));
}

void SavePoints::OnFocusChanged(bool hasFocus) {  // a phone may end the game without giving the focus back
  if (hasFocus) return;
  SaveAllImmediate();
  Guarded([] { Facade::Host->Prefs.Save(); });
  _slots->SharedStorage.CloudAutoSaver->ForceSave().Detach();
  SelectedSlot(*_storage, *_slots).CloudAutoSaver->ForceSave().Detach();
}
