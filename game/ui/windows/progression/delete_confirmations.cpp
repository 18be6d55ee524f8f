/*
 * Registers two confirmation dialogues as types; the first fills its character card from the given
 * storage, then leaves the question and the answer to the inherited yes/no dialogue.
 */
#include "game/ui/windows/progression/delete_confirmations.hpp"

#include "engine/data/types.hpp"
#include "game/app/menu/ui_character_info.hpp"

REGISTER_TYPE(Window_DeleteCharacterSlotConfirmation);
REGISTER_TYPE(Window_DeleteProgressConfirmation);

Task<bool> Window_DeleteCharacterSlotConfirmation::WaitForResult(CharacterStorage& characterStorage) {
  _characterInfo->Initialize(characterStorage);
  return Window_YesNoDialogue::WaitForResult();
}

void Window_DeleteCharacterSlotConfirmation::Describe(Fields& f) {
  Window_YesNoDialogue::Describe(f);
  f("characterInfo", _characterInfo, Fill::Child);
}
