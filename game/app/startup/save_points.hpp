// Saves at important moments, such as a boss's death or the end of the game. This is in addition to the automatic save
// soon after each change.
#pragma once
#include "engine/core/ref.hpp"

class StorageFacade;
struct SaveSlotFacade;
struct Storage;

class SavePoints : public Entity {
 public:
  SavePoints(Storage& storage, StorageFacade& slots);

  static inline bool HasSavedAll = true;  // when the game quit; the program's exit status reports it

  void TriggerSave();  // the shared slot and that of the hero, on the device and in the cloud; it never throws

 private:
  bool SaveAllImmediate();
  void OnFocusChanged(bool hasFocus);
  void TellOfFailure();

  Ref<Storage> _storage;
  Ref<StorageFacade> _slots;
};

const SaveSlotFacade& SelectedSlot(const Storage& storage, const StorageFacade& slots);  // of the selected hero
