/*
 * Switches the card of an endless floor between its locked and unlocked look, and turns a press of
 * its button into the event that fits that state.
 */
#include "game/ui/windows/dungeons/overview/ui_dungeon_endless_card.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/ui/windows/dungeons/dungeon_ui_text.hpp"

REGISTER_TYPE(UIDungeonEndlessCard);

void UIDungeonEndlessCard::Describe(Fields& f) {
  f("button", _button, Fill::Required);
  f("locked", _locked);
  f("unlocked", _unlocked);
  f("lockedSfx", _lockedSfx);
  f("record", _record);
}

void UIDungeonEndlessCard::OnCreated() { _button->Clicked.Add(this, &UIDungeonEndlessCard::Press); }

// A locked card still answers a press, with a sound and its own event, so the owner can explain
// the lock.
void UIDungeonEndlessCard::Press() {
  if (!_isUnlocked) SoundManager::PlaySfx2D(_lockedSfx);
  (_isUnlocked ? Clicked : LockedClicked).RaiseGuarded(*this);
}

void UIDungeonEndlessCard::SetUnlocked(bool unlocked) {
  _isUnlocked = unlocked;
  for (auto& object : _locked) object->SetActive(!unlocked);
  for (auto& object : _unlocked) object->SetActive(unlocked);
}

void UIDungeonEndlessCard::SetRecord(int deepest) {
  // The label is optional. A record of 0 hides it and leaves its text untouched.
  if (!_record) return;
  _record->Object().SetActive(deepest > 0);
  if (deepest > 0) _record->Subscribe(DungeonUIText::EndlessDeepest(deepest, false));
}
