// Tells the player what he has just received: one thing large, several as a grid of cells.
#pragma once
#include <vector>

#include "game/ui/kit/windows/korvane_window.hpp"

class IInventoryItem;
class UIInventoryItem;
class UILocalizedLabel;
class UiButton;
class UiImage;
struct Reward;

class Window_ReceivedItem : public KorvaneWindow {
 public:
  void Initialize(const std::vector<Ptr<IInventoryItem>>& items);
  void Initialize(const std::vector<Reward>& rewards);
  void ShowPreRegisterThanks(bool shown) { _preRegisterThanks->SetActive(shown); }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> InitializeSingleItem(Ptr<IInventoryItem> item);
  void ShowLayout(bool single);

  Ref<SceneObject> _singleItem, _multipleItems, _singleItemCountHolder, _preRegisterThanks;
  Ref<UiImage> _icon;
  Ref<UILocalizedLabel> _itemName, _singleItemCount;
  Ref<UiButton> _singleItemClick;  // opens the item's details
  Ref<Transform> _holder;
  Ref<UIInventoryItem> _presenter;  // cloned for each cell of the grid
  Ptr<IInventoryItem> _singleReward;
};
