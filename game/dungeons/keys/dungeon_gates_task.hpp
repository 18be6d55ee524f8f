// A task to open some gates. The stele beside the gates shows it.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "game/dungeons/tablets/dungeon_task_source.hpp"

class Gates;

class DungeonGatesTask : public Component, public IDungeonTaskSource {
 public:
  enum class Progress : uint8_t { None, Locks, Keys };  // what its text counts

  bool HasTask() const override;
  LocString TaskText() const override;
  void Describe(Fields& f) override;

 private:
  Name _taskKey;
  std::vector<Ref<Gates>> _gates;
  Progress _progress = Progress::None;
  bool _untilOpened = false;  // the task lasts until the gates are open, not only until they can be opened
};
