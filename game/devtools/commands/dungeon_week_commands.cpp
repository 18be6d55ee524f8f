// Commands that set the dungeons' date, and read and write what the hero has reached this week.
#include "game/devtools/debug_command.hpp"
#include "game/dungeons/endless/dungeon_endless.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_calendar.hpp"
#include "game/dungeons/meta/dungeon_meta_service.hpp"
#include "game/dungeons/meta/dungeon_plans.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/services/facade.hpp"

namespace {
// Matches the whole asset name, letter case included: "Crypt" finds only "Dungeon-Crypt". An
// unknown name throws here, so the commands below can use the result without a check.
Ref<DungeonSettings> DungeonCalled(const std::string& name) {
  const auto found =
      std::ranges::find_if(Facade::Dungeons, [&](auto& one) { return one->AssetName() == "Dungeon-" + name; });
  if (found == Facade::Dungeons.end()) throw std::invalid_argument("no dungeon '" + name + "'");
  return *found;
}

// Looks the dungeon up by its name first, so a misspelt name is reported as such before the
// progress is asked for.
DungeonProgress ProgressIn(const std::string& dungeon) {
  return DungeonServices::Meta->For(DungeonCalled(dungeon)).value();
}

// One number carries three wishes: below 0 only prints, 0 ends the debug date, and anything above
// 0 sets it. The date is changed before the calendar is read, so the printed text already tells of
// the new day.
std::string DungeonDay(int yyyymmdd) {
  // 20240305 passes true and the date of that key. 0 passes false, along with a date made from key
  // 0. The command's default of -1 skips the call, so a date that was set earlier stays.
  if (yyyymmdd >= 0) DungeonPlans::SetDebugDate(yyyymmdd > 0, DungeonDate::FromKey(yyyymmdd));
  const auto calendar = DungeonServices::Calendar;
  return fmt::format("{}, cycle {} since {}, {}", DungeonPlans::CurrentDay().ToString(), calendar->CurrentCycleId(),
                     DungeonPlans::CurrentDate().ToString(), calendar->Reading().IsTrusted ? "trusted" : "not trusted");
}

std::string DungeonWeek(std::string dungeon) {
  const DungeonProgress progress = ProgressIn(dungeon);
  std::string text = fmt::format("{} stars:", progress.TotalStars());
  // Floors count from 1 up to and including StageKey::Floors, so the first number after the colon
  // belongs to floor 1.
  for (int floor = 1; floor <= StageKey::Floors; ++floor) text += fmt::format(" {}", progress.FloorStars(floor));
  return text;
}

// Writes two things for the stage, its stars and its completion, because the one isn't derived
// from the other here.
void EarnStars(int floor, int stage, int stars, std::string dungeon) {
  DungeonProgress progress = ProgressIn(dungeon);
  // The number is a sum of bits: 7 is 1 + 2 + 4, all three stars, and 5 is 1 + 4, clear and trial
  // without exploration.
  progress.Store().SetStars({floor, stage}, StarMask(stars));
  progress.MarkCompleted({floor, stage});
}

// Uses the concrete service, and turns its yes or no into the text that the command prints.
std::string ClaimTier(int floor, int tier, std::string dungeon) {
  const auto meta = DungeonServices::Meta.As<DungeonMetaService>();
  constexpr bool ShowWindow = false;
  // The command counts tiers from 1 but the service from 0, so tier 1 is passed as 0 and tier 3 as
  // 2. The floor keeps its number, as floors start at 1 on both sides.
  return meta->ClaimTier(DungeonCalled(dungeon), floor, tier - 1, ShowWindow) ? "claimed" : "nothing to claim";
}

// A seed of 0 means that none was given and becomes nullopt, so 0 itself can't be chosen as a
// seed. A negative one wraps around in the cast: -1 becomes 18446744073709551615.
Task<> EnterEndless(int stage, int64_t seed, std::string dungeon) {
  co_await DungeonEndless::StartAsync(DungeonCalled(dungeon), stage,
                                      seed ? std::optional(uint64_t(seed)) : std::nullopt);
}

// Waits for the plan of the whole day, then picks one stage out of it.
Task<std::string> TellPlan(int floor, int stage, std::string dungeon) {
  const auto day =
      co_await DungeonServices::Plans->GetDayPlanAsync(DungeonCalled(dungeon), DungeonPlans::CurrentDate());
  // This is a plain pointer obtained from the day's plan, so keep `day` in scope for as long as it
  // is read. It is null if the plan has no such floor and stage.
  const StagePlan* plan = day->TryGet({floor, stage});
  if (!plan) throw std::invalid_argument("no such stage");
  // This has to come before Layout() is read below: a stage can be in the plan although its
  // generation failed.
  if (!plan->Generation.Success()) throw std::runtime_error("it can't be laid out");
  co_return fmt::format("{} blocks, {} enemies, {} chests, {} s, layout {:016x}", plan->Layout()->Blocks.size(),
                        plan->Facts().Slots, plan->Facts().LootChests, plan->Facts().ParSeconds, plan->Layout()->Hash);
}
}  // namespace

DEBUG_COMMAND(&DungeonDay, {.Prefix = "dungeon",
                            .Name = "date",
                            .Description = "Print the dungeons' day, or set it to a <day> as 20240305; 0 ends that",
                            .Options = {{"day", "-1"}}});
DEBUG_COMMAND(&DungeonWeek, {.Prefix = "dungeon",
                             .Name = "week",
                             .Description = "Print this week's stars by floor",
                             .Options = {{"dungeon", "Crypt"}}});
DEBUG_COMMAND(&EarnStars,
              {.Prefix = "dungeon",
               .Name = "earn",
               .Description = "Clear a stage with some <stars>: 1 clear, 2 exploration, 4 trial, or their sum",
               .Options = {{"floor"}, {"stage"}, {"stars", "7"}, {"dungeon", "Crypt"}}});
DEBUG_COMMAND(&ClaimTier, {.Prefix = "dungeon",
                           .Name = "claim",
                           .Description = "Take the reward of a floor's <tier>, from 1",
                           .Options = {{"floor"}, {"tier"}, {"dungeon", "Crypt"}}});
DEBUG_COMMAND(&EnterEndless, {.Prefix = "dungeon",
                              .Name = "endless",
                              .Description = "Enter the endless floor at a <stage>, with a <seed> of one's own",
                              .Options = {{"stage", "1"}, {"seed", "0"}, {"dungeon", "Crypt"}}});
DEBUG_COMMAND(&TellPlan, {.Prefix = "dungeon",
                          .Name = "plan",
                          .Description = "Plan a stage of this week",
                          .Options = {{"floor"}, {"stage"}, {"dungeon", "Crypt"}}});
