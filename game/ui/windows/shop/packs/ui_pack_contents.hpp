// Shows what a pack of the shop holds: a cell for each item, and the bonus of the equipment set that the pack
// completes. The window itself shows the Subtitle, which has the number of items.
#pragma once
#include <span>
#include <vector>

#include "engine/localisation/loc_string.hpp"
#include "engine/scene/component.hpp"
#include "game/items/reward.hpp"

class EquipmentSetData;
class IInventoryItem;
class PackRewardAsInventoryItem;
class UIInventoryScroll;
class UILocalizedLabel;

class UIPackContents : public Component {
 public:
  using Items = std::vector<Ptr<PackRewardAsInventoryItem>>;

  Event<Ptr<IInventoryItem>> ItemClicked;
  Event<Ptr<IInventoryItem>> SelectedChanged;  // null if nothing is selected any more
  LocString Subtitle;                          // "12 items, 2 of them legendary"

  // With `selectFirst`, one of the rewards is always selected.
  void Present(std::span<const Reward> rewards, bool selectFirst);
  static Items Merge(std::span<const Reward> rewards);  // rewards of the same item become one, with their sum

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  static LocString SubtitleOf(const Items& items);
  void ShowSetBonus(const Items& items);

  Ref<UIInventoryScroll> _scroll;
  Ref<SceneObject> _setBonusHolder, _modifiersNote;
  Ref<UILocalizedLabel> _setBonus;
};
