#include "game/dungeons/tablets/dungeon_task_source.hpp"

#include "engine/data/types.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"

REGISTER_TYPE(IDungeonTaskSource);

void IDungeonTaskSource::ShowTask() {
  if (HasTask()) TellHero(TaskText());
}
