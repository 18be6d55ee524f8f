/*
 * Decides whether a task about gates is still open, and builds its text from the key and,
 * depending on the progress, two numbers. Empty entries in the list of gates are skipped.
 */
#include "game/dungeons/keys/dungeon_gates_task.hpp"

#include "game/dungeons/keys/dungeon_keys.hpp"
#include "game/world/gates/gates.hpp"

REGISTER_TYPE(DungeonGatesTask);

bool DungeonGatesTask::HasTask() const {
  return std::ranges::any_of(_gates, [this](Ref<Gates> gates) {
    return gates && !gates->IsOpened() && (_untilOpened || gates->InteractionValidators().AnyLocking());
  });
}

LocString DungeonGatesTask::TaskText() const {
  if (_progress == Progress::None) return {"Master", _taskKey};
  if (_progress == Progress::Keys) return {"Master", _taskKey, DungeonKeys::Found(), DungeonKeys::Required()};
  // Sums the locks of all gates: 1 of 2 open and 2 of 3 open give 3 and 5.
  int open = 0, all = 0;
  for (auto gates : _gates) {
    if (!gates) continue;
    open += gates->InteractionValidators().CountOpen();
    all += gates->InteractionValidators().Count();
  }
  return {"Master", _taskKey, open, all};
}

void DungeonGatesTask::Describe(Fields& f) {
  f("taskKey", _taskKey, Fill::Required);
  f("gates", _gates);
  f("progress", _progress);
  f("untilOpened", _untilOpened);
}
