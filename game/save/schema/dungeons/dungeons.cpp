#include "game/save/schema/dungeons/dungeons.hpp"

void DungeonCache::UpdateDate(DateTime now) {
  if (now.Date() == CachedAt->Date()) return;
  // Empties every list, not only the outer ones: other objects may still hold an inner list.
  std::vector<Ptr<ItemsContainer<>>> all;
  for (auto& items : Query<ItemsContainer<>>()) all.push_back(&items);
  for (auto& items : all) items->ClearItems();
  RestoreToDefaultValues();
  CachedAt = now;
}
