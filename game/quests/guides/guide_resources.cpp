#include "game/quests/guides/guide_resources.hpp"

#include "game/core/collection_extensions.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

namespace {
constexpr TimeSpan FallbackCycle(1, 0, 0);

DateTime NextCycle(TimeSpan length, DateTime now) {
  return ResourceCycle::End(ResourceCycle::Index(now, length), length);
}
}  // namespace

int GuideResources::HeldCount(const ItemData& item) {
  return InventoryExtensions::GetItemsCount(Facade::Storage->CurrentCharacterStorage().Inventory, item);
}

bool GuideResources::IsHarvested(const Guid& spot, DateTime now) {
  const auto* state = Facade::Storage->CurrentCharacterStorage().Progress.TimerObjectStates.TryGetItem(spot.ToString());
  return state && now < state->HarvestedUntil;
}

std::vector<GuideResources::RequiredItem> GuideResources::RequiredItems(int target) const {
  std::vector<RequiredItem> required;
  const auto ascension = Settings ? Settings->RequirementsFor(target) : nullptr;
  if (!ascension) return required;
  for (const Reward& row : ascension->RequiredItems())
    required.push_back({row.Item, PlayerAscensionSettings::RequiredCount(row)});
  return required;
}

GuideResources::Items GuideResources::MissingItems(int target) const {
  Items missing;
  for (auto& [item, count] : RequiredItems(target))
    if (HeldCount(*item) < count) missing.push_back(item);
  return missing;
}

std::vector<GuideResources::AvailableSpot> GuideResources::ActiveSpots(const Items& items, DateTime now) {
  std::vector<AvailableSpot> active;
  if (!Catalog) return active;
  for (auto& item : items) {
    for (const ResourceSpotPool* pool : Catalog->PoolsGiving(item->Guid())) {
      const TimeSpan length = pool->ResourceCycleSettings().Cycle;
      if (length <= TimeSpan()) continue;
      const int64_t cycle = ResourceCycle::Index(now, length);
      const auto& stocked = ActiveSpotsOf(*pool, cycle);
      for (const ResourceSpot& spot : Catalog->SpotsOf(pool->Key))
        if (Contains(stocked, spot.Guid))
          active.push_back({item, &spot, length, cycle, ResourceCycle::End(cycle, length)});
    }
  }
  return active;
}

int GuideResources::CountAvailableSpots(const Items& items, DateTime now) {
  return int(std::ranges::count_if(ActiveSpots(items, now),
                                   [&](const AvailableSpot& spot) { return !IsHarvested(spot.Spot->Guid, now); }));
}

const std::vector<Guid>& GuideResources::ActiveSpotsOf(const ResourceSpotPool& pool, int64_t cycle) {
  ActiveSet* known = _activeSpots.Find(pool.Key);
  if (known && known->Cycle == cycle) return known->Spots;
  ActiveSet& renewed = _activeSpots[pool.Key];
  renewed = {cycle,
             ResourceCycle::ActiveSpots(Catalog->PoolOf(pool.Key), pool.ResourceCycleSettings(), pool.Key, cycle)};
  return renewed.Spots;
}

DateTime GuideResources::NextCycleChange(const Items& items, DateTime now) const {
  std::vector<const ResourceSpotPool*> pools;
  if (Catalog) {
    for (auto& item : items) std::ranges::copy(Catalog->PoolsGiving(item->Guid()), std::back_inserter(pools));
    if (pools.empty())
      for (auto& pool : Catalog->Pools()) pools.push_back(&pool);
  }
  std::optional<DateTime> first;
  for (const ResourceSpotPool* pool : pools) {
    const TimeSpan length = pool->ResourceCycleSettings().Cycle;
    if (length <= TimeSpan()) continue;
    const DateTime next = NextCycle(length, now);
    first = std::min(first.value_or(next), next);
  }
  return first.value_or(NextCycle(FallbackCycle, now));
}
