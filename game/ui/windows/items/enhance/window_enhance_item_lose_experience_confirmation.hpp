// Asks before more ore is used than a piece can take in, and shows how much ore would be returned.
#pragma once
#include <span>

#include "game/items/reward.hpp"
#include "game/ui/kit/small_windows/window_yes_no_dialogue.hpp"

class UIInventoryItem;

class Window_EnhanceItemLoseExperienceConfirmation : public Window_YesNoDialogue {
 public:
  void Initialize(std::span<const Reward> returned);  // only shows the ore: the caller returns it later
  void Describe(Fields& f) override;

 private:
  Ref<UIInventoryItem> _itemPresenter;
  Ref<Transform> _content;
};
