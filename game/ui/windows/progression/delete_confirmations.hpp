// The questions before a hero, or all progress, is deleted. They only ask.
#pragma once
#include "game/ui/kit/small_windows/window_yes_no_dialogue.hpp"

class UICharacterInfo;
struct CharacterStorage;

class Window_DeleteCharacterSlotConfirmation : public Window_YesNoDialogue {
 public:
  Task<bool> WaitForResult(CharacterStorage& characterStorage);  // shows the hero's card
  void Describe(Fields& f) override;

 private:
  Ref<UICharacterInfo> _characterInfo;
};

// This is asked three times, and each of the three templates has its "yes" in a different place.
class Window_DeleteProgressConfirmation : public Window_YesNoDialogue {};
