#include "game/dungeons/tablets/dungeon_task_stele.hpp"

REGISTER_TYPE(DungeonTaskStele);
