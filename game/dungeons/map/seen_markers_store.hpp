// The seen markers of one dungeon in the hero's save. They are in the dungeon's `DailyCache`, which is emptied when the
// hero enters the dungeon in another week.
#pragma once
#include "game/dungeons/logic/map/map_memory.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

class SeenMarkersStore : public IMapMemoryStore {
 public:
  explicit SeenMarkersStore(const Guid& dungeon) : _dungeon(dungeon.ToString()) {}

  std::optional<std::string> LayoutOf(const Guid& block) const override {
    const auto* known = Blocks().TryGetItem(block.ToString());
    return known ? std::optional<std::string>(known->SeenLayout) : std::nullopt;
  }
  void Reset(const Guid& block, std::string_view layout) override {
    DungeonMapBlockCache& cache = Blocks()[block.ToString()];
    cache.Seen.ClearItems();
    cache.SeenLayout = std::string(layout);
  }
  bool IsSeen(const Guid& block, std::string_view key) const override {
    const auto* known = Blocks().TryGetItem(block.ToString());
    const auto* marker = known ? known->Seen.TryGetItem(std::string(key)) : nullptr;
    return marker && marker->State;
  }
  void MarkSeen(const Guid& block, std::string_view key) override {
    Blocks()[block.ToString()].Seen[std::string(key)].State = true;
  }

 private:
  DungeonMapCache& Blocks() const {
    return Facade::Storage->CurrentCharacterStorage().Progress.Dungeons[_dungeon].DailyCache.Map;
  }
  std::string _dungeon;
};
