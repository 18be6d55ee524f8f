#include "game/dungeons/tablets/dungeon_task_source.hpp"

#include "engine/data/types.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/popup_overlay.hpp"

REGISTER_TYPE(IDungeonTaskSource);

void IDungeonTaskSource::ShowTask() {
  if (HasTask() && Facade::Popup) Facade::Popup->ShowWarning(TaskText());
}
