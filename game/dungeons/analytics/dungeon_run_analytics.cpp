/*
 * Sends an event for each star earned, for each bounty tier claimed and for each opening of a
 * dungeon's window. ListenToWeek connects the first two to the meta service. It is called when the
 * window opens and when a run starts, so whichever comes first begins the reports. CycleOf and
 * ProgressOf also serve the reports of single runs, and have an answer when their service is
 * absent.
 */
#include "game/dungeons/analytics/dungeon_run_analytics.hpp"

#include "engine/core/start_up.hpp"
#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/dungeons/analytics/reported_stage.hpp"
#include "game/dungeons/endless/dungeon_endless.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_calendar.hpp"
#include "game/dungeons/hooks/services/i_dungeon_meta.hpp"
#include "game/dungeons/meta/dungeon_plans.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/items/inventory/item_source_analytics.hpp"

using Analytics = FirebaseAnalyticsProvider;

// The meta service that already has the handlers. It is forgotten at the reset of statics, so that
// the next call of ListenToWeek adds them again.
static Ref<IDungeonMeta> heardMeta;
START_UP(ResetStatics, [] { heardMeta = nullptr; });

static void ReportStar(Ref<DungeonSettings> dungeon, StageKey key, const PickedObjective& objective) {
  Analytics::Send("Dungeon_Star", {{"dungeon", ReportNames::Of(dungeon)},
                                   {"floor", key.Floor},
                                   {"stage", key.Stage},
                                   {"slot", EnumName(objective.Slot)},
                                   {"objective", objective.Id}});
}

static void ReportBounty(Ref<DungeonSettings> dungeon, int floor, int tier) {
  // The stars are those of the floor at the time of the claim, or 0 if there is no progress to
  // ask.
  const auto progress = DungeonRunAnalytics::ProgressOf(dungeon);
  Analytics::Send("Dungeon_Bounty", {{"dungeon", ReportNames::Of(dungeon)},
                                     {"floor", floor},
                                     {"tier", tier},
                                     {"stars", progress ? progress->FloorStars(floor) : 0},
                                     {"date", DungeonPlans::CurrentDate().Key()}});
}

void DungeonRunAnalytics::ListenToWeek() {
  const auto meta = DungeonServices::Meta;
  // The exchange remembers the present service and returns the former one. If both are the same,
  // the handlers are there already, and adding them again would send each event twice. A service
  // that replaces another gets handlers of its own.
  if (std::exchange(heardMeta, meta) == meta || !meta) return;
  meta->StarCommitted.Add(&ReportStar);
  meta->TierClaimed.Add(&ReportBounty);
}

int DungeonRunAnalytics::CycleOf(DungeonDate date) {
  const auto calendar = DungeonServices::Calendar;
  // Without a calendar the cycle is computed from default settings.
  return CycleMath::CycleId(date, calendar ? calendar->Cycle() : CycleSettings());
}

std::optional<DungeonProgress> DungeonRunAnalytics::ProgressOf(Ref<DungeonSettings> dungeon) {
  return DungeonServices::Meta ? DungeonServices::Meta->For(dungeon) : std::nullopt;
}

void DungeonRunAnalytics::WindowOpened(Ref<DungeonSettings> dungeon) {
  if (!dungeon) return;
  Guarded([&] {
    ListenToWeek();
    int stars = 0, cleared = 0, bounty = 0;
    // Without progress the three sums stay 0 and the event is still sent.
    if (const auto progress = ProgressOf(dungeon))
      for (const auto& level : dungeon->Levels) {
        if (!level) continue;
        stars += progress->FloorStars(level->Level);
        // Adds 1 for a completed stage and 0 for another.
        for (const auto& stage : level->Stages) cleared += progress->IsCompleted({level->Level, stage->Stage});
        // Only tiers already collected count, summed over the floors: 3 on one floor and 1 on
        // another give 4.
        for (int tier = 0; tier < progress->Bounty().TierCount(); ++tier)
          bounty += progress->GetTierState(level->Level, tier) == TierState::Collected;
      }
    const DungeonDate date = DungeonPlans::CurrentDate();
    Analytics::Send("Dungeon_Open", {{"dungeon", ReportNames::Of(dungeon)},
                                     {"date", date.Key()},
                                     {"cycle", CycleOf(date)},
                                     {"stars", stars},
                                     {"cleared", cleared},
                                     {"bounty", bounty},
                                     {"deepest", DungeonEndless::DeepestOf(dungeon)},
                                     {"playerLevel", ItemSourceAnalytics::HeroLevel()}});
  });
}
