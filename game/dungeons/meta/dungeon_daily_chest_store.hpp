// Which chests of a dungeon the hero has opened under the present plan, in his save.
#pragma once
#include "game/dungeons/logic/week/daily_chests.hpp"
#include "game/dungeons/meta/dungeon_progress_store.hpp"

// Looks the chests up through _progress on each call and keeps no reference into the save, so it
// follows whatever progress the source returns at that moment.
class DungeonDailyChestStore : public IDailyChestStore {
 public:
  using ProgressSource = DungeonProgressStore::ProgressSource;
  explicit DungeonDailyChestStore(std::string dungeon, ProgressSource progress = &DungeonProgressStore::CurrentProgress)
      : _dungeon(std::move(dungeon)), _progress(progress) {}

  DungeonDailyChests& Chests() const { return _progress().DungeonMeta[_dungeon].Chests; }

  bool IsOpened(const Guid& chest) const override {
    // An entry counts as opened only while its State is true; a missing one counts as closed.
    const auto* opened = Chests().Opened.TryGetItem(chest.ToString());
    return opened && opened->State;
  }
  void MarkOpened(const Guid& chest) { Chests().Opened[chest].State = true; }
  // Contents must go together with Opened, or what was kept for the old chests would outlast them.
  void ClearOpened() override {
    Chests().Opened.ClearItems();
    Chests().Contents.ClearItems();
  }

  std::optional<DungeonDate> Day() const override { return DungeonDate::TryFromKey(Chests().Day); }
  void SetDay(DungeonDate day) override { Chests().Day = day.Key(); }

 private:
  std::string _dungeon;
  ProgressSource _progress;
};
