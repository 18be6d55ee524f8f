// What a floor of a dungeon pays for its stars this week, tier by tier.
#pragma once
#include <vector>

#include "game/ui/kit/windows/korvane_window.hpp"

class DungeonProgress;
class DungeonRewardsTable;
class DungeonSettings;
class UIDungeonBountyTier;
class UIInventoryItem;
class UILocalizedLabel;

class Window_DungeonBounty : public KorvaneWindow {
 public:
  void Initialize(Ref<DungeonSettings> dungeon, int floor);
  Event<> Changed;  // raised after each claim, even a failed one

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void Refresh();
  void ShowTier(int tier, const DungeonProgress& progress, Ref<DungeonRewardsTable> table, bool canClaim);
  void LeadFocus();
  UIDungeonBountyTier& Tier(int index);
  Task<> OnClaimClicked(Ref<UIDungeonBountyTier> row);

  Ref<UILocalizedLabel> _floor, _total;
  Ref<UIDungeonBountyTier> _tierTemplate;
  Ref<UIInventoryItem> _itemTemplate;
  Ref<SceneObject> _unsynced;  // shown while the date isn't known for sure
  Ref<UiButton> _dim;          // the backdrop, which closes the window

  std::vector<Ref<UIDungeonBountyTier>> _tiers;
  Ref<DungeonSettings> _dungeon;
  int _floorNumber = 0;
  bool _claiming = false;
};
