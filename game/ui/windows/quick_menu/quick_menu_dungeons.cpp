// Gives the quick menu this week's progress in each dungeon whose window the player has opened.
#include <set>

#include "engine/core/start_up.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_calendar.hpp"
#include "game/dungeons/hooks/services/i_dungeon_meta.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/quick_menu/quick_menu_map.hpp"
#include "game/ui/windows/quick_menu/quick_menu_waiting.hpp"

namespace {
// One sign is enough: a seen week notice, a stored last visit or cycle progress. A dungeon with
// none of them gets no entry in States, so it can't be picked for the menu at all.
bool IsTouched(const DungeonProgress& progress) {
  const IDungeonProgressStore& store = progress.Store();
  return store.WeekNoticeSeen() || store.LastVisit() || progress.HasCycleProgress();
}

// The set merges levels that share a floor number, so such a floor counts once towards the maximum
// stars and its tiers are checked once. Null levels, endless levels and floors whose stage 1 makes
// no valid key are skipped.
std::set<int> WeeklyFloors(const DungeonSettings& dungeon) {
  std::set<int> floors;
  for (const auto& level : dungeon.Levels)
    if (level && !level->IsEndless() && StageKey{level->Level, 1}.IsValid()) floors.insert(level->Level);
  return floors;
}

int TiersToCollect(const DungeonProgress& progress, const std::set<int>& floors) {
  int count = 0;
  for (int floor : floors)
    for (int tier = 0; tier < progress.Bounty().TierCount(); ++tier)
      count += progress.GetTierState(floor, tier) == TierState::ToCollect;
  return count;
}

QuickMenuWaiting::DungeonWeek TellDungeonWeek() {
  QuickMenuWaiting::DungeonWeek week;
  // Without a calendar or meta service the default week goes back: not trusted and with no states,
  // from which PickDungeon picks nothing.
  const auto calendar = DungeonServices::Calendar;
  if (!calendar || !DungeonServices::Meta) return week;
  week.IsTrusted = calendar->Reading().IsTrusted;
  week.UntilWeekEnd = calendar->UntilCycleReset();
  for (const auto& dungeon : Facade::Dungeons) {
    const auto progress = DungeonServices::Meta->For(dungeon);
    if (!progress || !IsTouched(*progress)) continue;
    constexpr int StarsOfFloor = StageKey::StagesPerFloor * Count(StarMask::All);
    const auto floors = WeeklyFloors(*dungeon);
    // States and Open must grow together, because a picked index into States is also used to look
    // up Open. With an untrusted clock no tiers are counted, so no dungeon is offered for its
    // rewards either.
    week.States.push_back({.Stars = progress->TotalStars(),
                           .MaxStars = StarsOfFloor * int(floors.size()),
                           .Uncollected = week.IsTrusted ? TiersToCollect(*progress, floors) : 0});
    week.Open.emplace_back(dungeon.Get(), [](DungeonSettings& at) { return QuickMenuMap::OpenAtDungeonAsync(&at); });
  }
  return week;
}
}  // namespace

// ResetStatics clears this same callback, so it has to be set in a stage that runs after that one.
START_UP(BeforeFirstScene, [] { QuickMenuWaiting::Dungeons = &TellDungeonWeek; });
