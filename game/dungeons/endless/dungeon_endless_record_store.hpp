// The deepest endless stage that the hero has reached in a dungeon, in his save.
#pragma once
#include <string>

#include "game/dungeons/logic/week/endless.hpp"
#include "game/save/schema/hero/progress.hpp"

class DungeonEndlessRecordStore : public IEndlessRecordStore {
 public:
  using ProgressSource = Ref<Progress> (*)();  // may return null: then the record is 0 and can't be saved
  static Ref<Progress> CurrentProgress();

  explicit DungeonEndlessRecordStore(std::string dungeon, ProgressSource progress = &CurrentProgress)
      : _dungeon(std::move(dungeon)), _progress(progress) {}

  int DeepestStage() const override;
  void SetDeepestStage(int stage) override;

 private:
  DungeonEndlessCache* Stored() const;

  std::string _dungeon;
  ProgressSource _progress;
};
