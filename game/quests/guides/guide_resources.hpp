// What the ascensions ask of the hero, how much of it he has, and where the rest grows now.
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
  // A spot that has something in this cycle of its kind, harvested or not.
  struct AvailableSpot {
    Ptr<ItemData> Item;
    const ResourceSpot* Spot;  // of the catalogue
    TimeSpan Length;           // of its cycles
    int64_t Cycle;
    DateTime Until;  // the next cycle
  };

  Ptr<AscensionGuideSettings> Settings;  // without them nothing is asked for,
  Ptr<ResourceSpotCatalog> Catalog;      // without this nothing grows

  std::vector<RequiredItem> RequiredItems(int target) const;
  Items MissingItems(int target) const;
  std::vector<AvailableSpot> ActiveSpots(const Items& items, DateTime now);
  int CountAvailableSpots(const Items& items, DateTime now);
  DateTime NextCycleChange(const Items& items, DateTime now) const;  // of their spots; of all if these have none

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
