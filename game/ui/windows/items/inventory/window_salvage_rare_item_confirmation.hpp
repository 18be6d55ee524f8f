// Shows the valuable items among those that are about to be salvaged.
#pragma once
#include <span>

#include "game/ui/kit/small_windows/window_yes_no_dialogue.hpp"

class IInventoryItem;
class UIInventoryItem;

class Window_SalvageRareItemConfirmation : public Window_YesNoDialogue {
 public:
  void Initialize(std::span<const Ptr<IInventoryItem>> rareItems);
  void Describe(Fields& f) override;

 private:
  Ref<Transform> _content;
  Ref<UIInventoryItem> _itemPresenter;
};
