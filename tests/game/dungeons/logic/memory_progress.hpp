// The progress of a dungeon, kept in memory. It counts the writes, since a save should only change if its values do.
#pragma once
#include <map>
#include <set>

#include "game/dungeons/logic/week/dungeon_progress.hpp"

// Each setter goes through Write, which counts the call even if the value stays the same. That way
// a test can notice a needless write. The fields are open, so a test can also prepare a state
// without raising the count.
struct MemoryProgress : IDungeonProgressStore {
  std::optional<int> Cycle;
  std::map<StageKey, StarMask> StarsOf;
  std::set<std::pair<int, int>> Claimed;
  std::map<StageKey, StageRecord> Records;
  std::set<StageKey> Completed;
  std::optional<DungeonDate> Visit;
  // The leading colons are needed because the getter below has the same name as the type and hides
  // it inside the struct.
  std::optional<::NewWeekNotice> Notice;
  bool NoticeSeen = false;
  int Writes = 0;

  std::optional<int> CycleId() const override { return Cycle; }
  void SetCycleId(int cycleId) override { Write(Cycle, cycleId); }
  StarMask GetStars(StageKey stage) const override { return Find(StarsOf, stage); }
  // The index operator creates a missing entry, which is fine here as it is overwritten at once.
  // The getters use Find instead, since reading must not add entries.
  void SetStars(StageKey stage, StarMask stars) override { Write(StarsOf[stage], stars); }
  bool IsTierClaimed(int floor, int tierIndex) const override { return Claimed.contains({floor, tierIndex}); }
  void SetTierClaimed(int floor, int tierIndex, bool claimed) override {
    Write(Claimed, std::pair(floor, tierIndex), claimed);
  }
  StageRecord GetRecord(StageKey stage) const override { return Find(Records, stage); }
  void SetRecord(StageKey stage, const StageRecord& record) override { Write(Records[stage], record); }
  bool IsCompleted(StageKey stage) const override { return Completed.contains(stage); }
  void SetCompleted(StageKey stage, bool completed) override { Write(Completed, stage, completed); }
  std::optional<DungeonDate> LastVisit() const override { return Visit; }
  void SetLastVisit(std::optional<DungeonDate> day) override { Write(Visit, day); }
  std::optional<::NewWeekNotice> NewWeekNotice() const override { return Notice; }
  void SetNewWeekNotice(const std::optional<::NewWeekNotice>& notice) override { Write(Notice, notice); }
  bool WeekNoticeSeen() const override { return NoticeSeen; }
  void SetWeekNoticeSeen(bool seen) override { Write(NoticeSeen, seen); }

 private:
  template <class Value> static Value Find(const std::map<StageKey, Value>& values, StageKey stage) {
    // A stage that was never written gives a default value, so callers can't tell it from one that
    // was set to that.
    auto found = values.find(stage);
    return found == values.end() ? Value{} : found->second;
  }
  template <class Value, class New> void Write(Value& value, const New& now) {
    value = now;
    ++Writes;
  }
  // For sets, where membership is the value. Removing a key that isn't there counts as a write
  // too.
  template <class Key> void Write(std::set<Key>& keys, const Key& key, bool in) {
    if (in)
      (void)keys.insert(key);
    else
      (void)keys.erase(key);
    ++Writes;
  }
};
