#include "game/dungeons/tablets/dungeon_task_stele.hpp"

REGISTER_TYPE(DungeonTaskStele);

LocString DungeonTaskStele::Text() {
  _told = _task->TaskText().Resolve();
  return {"Master", "Dungeon Task", _told};
}

Task<> DungeonTaskStele::FollowTask() {
  constexpr double Interval = 0.25;
  while (IsOpen()) {
    co_await Wait::Seconds(Interval, this);
    if (CanRead()) _told = _task->TaskText().Resolve();
  }
}
