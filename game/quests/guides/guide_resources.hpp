// The items that the ascensions ask of the hero, how many of them he has, and where the rest grows now.
#pragma once
#include "engine/core/table.hpp"
#include "game/economy/resources/resource_spot_catalog.hpp"
#include "game/quests/guides/ascension_guide_settings.hpp"

class GuideResources {
 public:
  using Items = std::vector<Ptr<ItemData>>;
  struct RequiredItem {
    Ptr<ItemData> Item;
    int Count;
  };
  // A spot where something grows in the current cycle, harvested or not.
  struct AvailableSpot {
    Ptr<ItemData> Item;
    const ResourceSpot* Spot;  // in the catalogue
    TimeSpan Length;           // of its cycles
    int64_t Cycle;
    DateTime Until;  // when the next cycle begins
  };

  Ptr<AscensionGuideSettings> Settings;  // null: the ascensions require nothing
  Ptr<ResourceSpotCatalog> Catalog;      // null: nothing grows

  std::vector<RequiredItem> RequiredItems(int target) const;
  Items MissingItems(int target) const;
  std::vector<AvailableSpot> ActiveSpots(const Items& items, DateTime now);
  int CountAvailableSpots(const Items& items, DateTime now);
  // Returns when the next growth cycle begins at a spot of these items, or at any spot if they have none.
  DateTime NextCycleChange(const Items& items, DateTime now) const;

  static int HeldCount(const ItemData& item);
  static bool IsHarvested(const Guid& spot, DateTime now);

 private:
  struct ActiveSet {
    int64_t Cycle = 0;
    std::vector<Guid> Spots;
  };
  const std::vector<Guid>& ActiveSpotsOf(const ResourceSpotPool& pool, int64_t cycle);

  Table<std::string, ActiveSet> _activeSpots;  // by the pool's key
};
