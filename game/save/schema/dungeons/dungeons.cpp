#include "game/save/schema/dungeons/dungeons.hpp"

void DungeonCache::UpdateDate(DateTime now) {
  if (now.Date() == CachedAt->Date()) return;
  // Those that leave with their block are emptied as well, for whoever still looks at them.
  std::vector<Ptr<ItemsContainer<>>> all;
  for (auto& items : Query<ItemsContainer<>>()) all.push_back(&items);
  for (auto& items : all) items->ClearItems();
  RestoreToDefaultValues();
  CachedAt = now;
}
