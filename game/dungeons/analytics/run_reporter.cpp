// Tells the analytics service how each run of a dungeon went, and the crash reporter how far the hero has come.
#include <fmt/format.h>

#include <cmath>
#include <memory>
#include <optional>

#include "engine/core/start_up.hpp"
#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/combat/health/health.hpp"
#include "game/dungeons/analytics/dungeon_crash_keys.hpp"
#include "game/dungeons/analytics/dungeon_run_analytics.hpp"
#include "game/dungeons/analytics/hero_death.hpp"
#include "game/dungeons/analytics/reported_stage.hpp"
#include "game/dungeons/endless/dungeon_endless.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_modifiers.hpp"
#include "game/dungeons/hooks/services/i_dungeon_objectives.hpp"
#include "game/dungeons/launcher/dungeon_generator.hpp"
#include "game/dungeons/launcher/dungeon_leave_confirmation.hpp"
#include "game/dungeons/logic/run/objective_run.hpp"
#include "game/dungeons/meta/dungeon_plans.hpp"
#include "game/dungeons/run/dungeon_run_events.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/items/inventory/item_source_analytics.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

namespace {
using namespace std::string_literals;
using Analytics = FirebaseAnalyticsProvider;
using Parameters = Analytics::Parameters;

// What is counted during a run, for the report at its end.
struct StageSummary {
  int Deaths = 0, Revives = 0, Kills = 0, Potions = 0, Chests = 0, Traps = 0;
  float HpLost = 0;
};

// The order is fixed, so a reader can tell by the position which id belongs to which objective.
std::string ObjectiveIds(const PickedObjective& clear, const PickedObjective& exploration,
                         const PickedObjective& trial) {
  return Analytics::Clip(fmt::format("{},{},{}", clear.Id, exploration.Id, trial.Id));
}

// Puts a comma before each id but the first, as in "a,b". Without the service or an active
// modifier the result is empty.
std::string ModifierIds() {
  std::string ids;
  if (DungeonServices::Modifiers)
    for (const PickedModifier& modifier : DungeonServices::Modifiers->Active())
      ids += (ids.empty() ? "" : ",") + modifier.Id;
  return Analytics::Clip(ids);
}

std::string_view LeaveCause(RunEndReason reason) {
  // The confirmed way is taken even for an abandoned run, which is then reported as "menu"
  // whatever the way was.
  const auto way = DungeonLeaveConfirmation::TakeConfirmed();
  if (reason == RunEndReason::Abandoned) return "menu";
  if (way == DungeonLeaveWay::Teleport) return "teleport";
  if (way == DungeonLeaveWay::Settings) return "settings";
  return way == DungeonLeaveWay::Gate ? "gate" : "other";
}

// A revive is either an event whose name begins with "Revive_", or a watched advertisement whose
// placement is "Revive". An event without a placement fails the second test.
bool IsRevive(std::string_view event, const Parameters& own) {
  if (event.starts_with("Revive_")) return true;
  const auto placement = std::ranges::find(own, "placement", &NamedValue::Name);
  return event == "Rewarded_Watched" && placement != own.end() && placement->Value == PlainValue("Revive"s);
}

// 12.34 becomes 12.3.
double ToTenths(double seconds) { return std::nearbyint(seconds * 10) / 10; }

// Follows a stage from loading to the end of its run. StageLoading notes the stage and date,
// StartStage clears the old state and prepares "Dungeon_Enter", and the handlers of StageTally and
// TrackPlayer then fill the summary. EndStage sends one event for the outcome and clears the state
// again. Meanwhile Context supplies parameters for the events that are sent, also those of other
// parts of the game.
class RunReporter : public Entity {
 public:
  RunReporter();

  void CountKill() { ++_summary.Kills; }
  void CountPotion() { ++_summary.Potions; }
  void CountChest() { ++_summary.Chests; }
  void CountTrap() { ++_summary.Traps; }
  void EndStage(RunEndReason reason, double seconds);

 private:
  void StageLoading(Ref<DungeonLevelStageSettings> stage);
  void StageLoadingEnded();
  void StartStage(DungeonLevelStageSettings& stage);
  void TrackPlayer();
  void OnDeath(const DamageTakenEventArgs& hit);
  void ResetRun();

  void PrepareEnter(const DungeonLevelStageSettings& stage, DungeonDate date);
  Task<> SendEnterAsync(Ref<DungeonLevelStageSettings> stage);
  void FlushEnter(const std::string& objectives);
  void ReportEnd(DungeonLevelStageSettings& stage, RunEndReason reason, double seconds);
  Parameters StageEnd(int stars, double seconds) const;
  Parameters Context(std::string_view event, const Parameters& own) const;

  // The date is taken when loading begins, so that a run is reported under that date even if it
  // changes before the run starts.
  struct Loading {
    Ref<DungeonLevelStageSettings> Stage;
    DungeonDate Date;
  };
  // Filled while a stage loads. StartStage or StageLoadingEnded empties it, whichever comes first.
  std::optional<Loading> _loading;

  // The state of the present run
  int _run = 0;                             // increased when a run begins or ends
  std::optional<Parameters> _pendingEnter;  // the "Dungeon_Enter" event, until the objectives are known
  Parameters _context;                      // sent with every event
  HeroDeath _death;                         // the hero's last death
  StageSummary _summary;
  // The handlers on the hero, held from TrackPlayer until ResetRun.
  std::vector<Subscription> _player;
};

// Passes the events of the run bus to the reporter, which does the counting. Entered blocks go
// straight to the crash keys, as the summary takes their number from DungeonRunEvents.
class StageTally : public IDungeonRunEventSink {
 public:
  explicit StageTally(RunReporter& reporter) : _reporter(&reporter) {}

  void OnEnemyKilled(const EnemyKilled&) override { _reporter->CountKill(); }
  void OnPotionUsed(const PotionUsed&) override { _reporter->CountPotion(); }
  void OnChestOpened(const ChestOpened&) override { _reporter->CountChest(); }
  void OnTrapTriggered(const TrapTriggered& e) override {
    // Traps set off by others than the hero don't count.
    if (e.ByPlayer) _reporter->CountTrap();
  }
  void OnBlockEntered(const BlockEntered& e) override { DungeonCrashKeys::BlockEntered(e.BlockGuid); }
  void OnRunEnded(const RunEnded& e) override { _reporter->EndStage(e.Reason, e.ElapsedSeconds); }

 private:
  Ref<RunReporter> _reporter;
};

std::unique_ptr<RunReporter> theReporter;
// The reset drops the old reporter and a new one is made before the first scene, so counts and
// pending events don't survive a restart.
START_UP(ResetStatics, [] { theReporter.reset(); });
START_UP(BeforeFirstScene, [] { theReporter = std::make_unique<RunReporter>(); });

RunReporter::RunReporter() {
  DungeonGenerator::StageLoading.Add(this, &RunReporter::StageLoading);
  DungeonGenerator::StageLoadingEnded.Add(this, &RunReporter::StageLoadingEnded);
  DungeonHooks::RunStarted.Add(this, &RunReporter::StartStage);
  DungeonRunEvents::Bus().Subscribe(std::make_shared<StageTally>(*this));
  Analytics::Context.Add(this, &RunReporter::Context);
}

// While a stage loads

void RunReporter::StageLoading(Ref<DungeonLevelStageSettings> stage) {
  // Every later step reads the stage's level, so a stage without one is not reported.
  if (!stage || !stage->Level) return;
  _loading = {stage, DungeonPlans::CurrentDate()};
  DungeonCrashKeys::Loading(ReportedStage(*stage), _loading->Date);
}

void RunReporter::StageLoadingEnded() {
  // If the run has started, StartStage has already taken the value and nothing happens here.
  // Otherwise the crash keys would be cleared in the middle of a run.
  if (!std::exchange(_loading, {})) return;
  DungeonCrashKeys::LoadingEndedWithoutRun();
}

// When the run begins, and during it

void RunReporter::StartStage(DungeonLevelStageSettings& stage) {
  // Comes before the check of the level, so that even a stage that isn't reported ends the state
  // of the run before it.
  ResetRun();
  const auto loading = std::exchange(_loading, {});
  if (!stage.Level) return;
  DungeonRunAnalytics::ListenToWeek();
  TrackPlayer();
  // The result is dropped on purpose: a way of leaving confirmed before this run must not become
  // the cause of its end.
  DungeonLeaveConfirmation::TakeConfirmed();

  // The noted date counts only if the same stage was being loaded; otherwise today's is used.
  const DungeonDate date = loading && loading->Stage == &stage ? loading->Date : DungeonPlans::CurrentDate();
  const auto plan = DungeonServices::Plans ? DungeonServices::Plans->CurrentStage() : nullptr;
  const std::string layout = plan && plan->Layout() ? ReportNames::Hex(plan->Layout()->Hash) : "";
  const ReportedStage reported(stage);
  _context = {{"date", date.Key()}};
  // The layout and the seed are left out when unknown, instead of being sent empty.
  if (!layout.empty()) _context.push_back({"layout", layout});
  if (!reported.Seed.empty()) _context.push_back({"seed", reported.Seed});

  DungeonCrashKeys::RunStarted(reported, date, layout);
  // Blocks may have been entered before this handler runs, and RunStarted has just emptied the
  // block key. So the latest one is set again, which has to happen after that call.
  if (const auto& entered = DungeonRunEvents::EnteredBlocks(); !entered.empty())
    DungeonCrashKeys::BlockEntered(entered.back());
  // The event must be prepared first, since SendEnterAsync can reach FlushEnter without waiting,
  // for instance in an endless stage. It would then find nothing to send.
  PrepareEnter(stage, date);
  SendEnterAsync(&stage).Detach();
}

// Without a hero the run is still reported, but with no deaths, revives or lost health.
void RunReporter::TrackPlayer() {
  const Ref<Player> hero = Facade::Player;
  if (!hero) return;
  _player.push_back(hero->Health()->Death.Subscribe(this, &RunReporter::OnDeath));
  _player.push_back(hero->Health()->ValueChanged.Subscribe(this, [this](const HpChangedEventArgs& change) {
    // Only losses are added and healing is not subtracted: 100, 70, 90, 80 gives 30 + 10 = 40.
    _summary.HpLost += std::max(0.f, change.OldValue - change.NewValue);
  }));
  _player.push_back(hero->Revived.Subscribe(this, [this] { ++_summary.Revives; }));
}

void RunReporter::OnDeath(const DamageTakenEventArgs& hit) {
  // Stored before the stage is checked, because the end of the run and later revive events need it
  // too. A second death replaces the first, while the count goes on.
  _death = HeroDeath::Of(hit, Facade::Player->Tf().Position());
  ++_summary.Deaths;
  const auto stage = DungeonHooks::CurrentStage;
  if (!stage || !stage->Level) return;
  const ReportedStage reported(*stage);
  Analytics::Send("Dungeon_Death", {{"dungeon", reported.Dungeon},
                                    {"floor", reported.Floor},
                                    {"stage", reported.Stage},
                                    {"cause", _death.Cause},
                                    {"killer", _death.Killer},
                                    {"block", _death.Block},
                                    {"blockName", _death.BlockName},
                                    {"seconds", ToTenths(DungeonHooks::RunElapsedSeconds())},
                                    {"deaths", _summary.Deaths}});
}

// "Dungeon_Enter" is sent once the objectives are known, or at the end of the run

void RunReporter::PrepareEnter(const DungeonLevelStageSettings& stage, DungeonDate date) {
  const ReportedStage reported(stage);
  // Endless stages have no stars to look up, so they report 0 as their stars before the run.
  const auto progress = stage.IsEndless() ? std::nullopt : DungeonRunAnalytics::ProgressOf(stage.Level->Dungeon);
  const auto plan = DungeonServices::Plans ? DungeonServices::Plans->CurrentStage() : nullptr;
  const StageFacts facts = plan ? plan->Facts() : StageFacts();
  const Ref<Player> hero = Facade::Player;
  // The values are gathered now and not when the event is sent, which may be as late as the end of
  // the run, when the stars could have changed. The empty "objectives" entry must be present, as
  // FlushEnter fills it in by name.
  _pendingEnter = {{"dungeon", reported.Dungeon},
                   {"floor", reported.Floor},
                   {"stage", reported.Stage},
                   {"date", date.Key()},
                   {"cycle", DungeonRunAnalytics::CycleOf(date)},
                   {"modifiers", ModifierIds()},
                   {"objectives", ""},
                   {"starsBefore", progress ? int(progress->Stars({reported.Floor, reported.Stage})) : 0},
                   {"playerLevel", ItemSourceAnalytics::HeroLevel()},
                   {"maxHp", hero ? int(hero->Health()->MaxValue()) : 0},
                   {"blocksTotal", plan && plan->Layout() ? int(plan->Layout()->Blocks.size()) : 0},
                   {"par", facts.ParSeconds},
                   {"challenge", plan ? facts.EndChallenge : ""}};
}

// Waits for the objectives and then sends the prepared event. Endless stages and a missing service
// skip the wait and send it with empty objectives.
Task<> RunReporter::SendEnterAsync(Ref<DungeonLevelStageSettings> stage) {
  // The wait can outlast the run. If this one has number 1, its end makes it 2 and the next start
  // 3, so a late answer no longer matches and can't send the next run's event with the wrong
  // objectives.
  const int run = _run;
  std::string objectives;
  // An error is logged, and the event still goes out without objectives.
  if (DungeonServices::Objectives && !stage->IsEndless()) try {
      const auto picked =
          co_await DungeonServices::Objectives->GetObjectivesAsync(stage->Level->Dungeon, DungeonPlans::KeyFor(stage));
      if (picked) objectives = ObjectiveIds(picked->Clear, picked->Exploration, picked->Trial);
    } catch (const std::exception& error) { Log::Exception(error); }
  if (run == _run) FlushEnter(objectives);
}

void RunReporter::FlushEnter(const std::string& objectives) {
  // Taking the event out ensures that it is sent once, whether SendEnterAsync or ReportEnd comes
  // first.
  auto enter = std::exchange(_pendingEnter, {});
  if (!enter) return;
  // The result of the search is used unchecked, relying on PrepareEnter to have added the entry.
  std::ranges::find(*enter, "objectives", &NamedValue::Name)->Value = objectives;
  Analytics::Send("Dungeon_Enter", std::move(*enter));
}

// When the run ends

void RunReporter::EndStage(RunEndReason reason, double seconds) {
  // The report must come before the reset, which clears the summary, the last death and the
  // pending event that it reads.
  if (const auto stage = DungeonHooks::CurrentStage; stage && stage->Level) ReportEnd(*stage, reason, seconds);
  ResetRun();
}

void RunReporter::ReportEnd(DungeonLevelStageSettings& stage, RunEndReason reason, double seconds) {
  auto run = DungeonServices::Objectives ? DungeonServices::Objectives->CurrentRun() : nullptr;
  // Objectives that belong to another stage must not be credited to this one. Without a matching
  // run, the report has no objectives and 0 stars.
  if (stage.IsEndless() || (run && run->Stage() != DungeonPlans::KeyFor(&stage))) run = nullptr;
  using enum ObjectiveSlot;
  const std::string objectives =
      run ? ObjectiveIds(run->GetPick(Clear), run->GetPick(Exploration), run->GetPick(Trial)) : "";
  // If the objectives haven't arrived yet, "Dungeon_Enter" is sent here, so that it still precedes
  // the event for the end. If it was sent before, this does nothing.
  FlushEnter(objectives);

  Parameters end = StageEnd(run ? int(run->WonThisRun()) : 0, seconds);
  switch (reason) {
    case RunEndReason::Completed:
      end.push_back({"objectives", objectives});
      Analytics::Send("Dungeon_Complete", std::move(end));
      break;
    case RunEndReason::Failed:
      // A run that failed without a recorded death sends the defaults of HeroDeath: cause "other"
      // and block -1.
      end.insert(end.end(), {{"cause", _death.Cause},
                             {"killer", _death.Killer},
                             {"block", _death.Block},
                             {"blockName", _death.BlockName}});
      Analytics::Send("Dungeon_Fail", std::move(end));
      break;
    // Covers Abandoned and whatever other reasons there are; LeaveCause tells them apart.
    default: end.push_back({"cause", LeaveCause(reason)}); Analytics::Send("Dungeon_Leave", std::move(end));
  }
  DungeonCrashKeys::RunEnded(ReportedStage(stage), reason);
}

// The parameters shared by all three outcomes. The stars come as a mask and are sent both as that
// number and as a count, so a mask of 5 has 2 stars. Lost health is rounded only here, so that
// small losses add up: three times 0.4 gives 1, not 0.
Parameters RunReporter::StageEnd(int stars, double seconds) const {
  const ReportedStage reported(*DungeonHooks::CurrentStage);
  return {{"dungeon", reported.Dungeon},     {"floor", reported.Floor},
          {"stage", reported.Stage},         {"seconds", ToTenths(seconds)},
          {"stars", Count(StarMask(stars))}, {"starMask", stars},
          {"deaths", _summary.Deaths},       {"revives", _summary.Revives},
          {"kills", _summary.Kills},         {"hpLost", int(std::nearbyint(_summary.HpLost))},
          {"potions", _summary.Potions},     {"blocks", DungeonRunEvents::EnteredBlocks().size()},
          {"chests", _summary.Chests},       {"traps", _summary.Traps}};
}

// Runs at the start and at the end of a run. The new number makes a SendEnterAsync that is still
// waiting give up. The noted loading is left alone, because StartStage reads it after this call.
void RunReporter::ResetRun() {
  ++_run;
  _player.clear();
  _pendingEnter.reset();
  _death = {};
  _summary = {};
  _context.clear();
}

// The parameters that are added to every event during a run.
Parameters RunReporter::Context(std::string_view event, const Parameters& own) const {
  const auto stage = DungeonHooks::CurrentStage;
  // Outside a dungeon nothing is added to an event.
  if (!stage) return {};
  const ReportedStage reported(*stage);
  Parameters context{{"dungeon", reported.Dungeon},
                     {"floor", reported.Floor},
                     {"stage", reported.Stage},
                     {"endless", stage->IsEndless()}};
  context.insert(context.end(), _context.begin(), _context.end());

  // Revive events also tell which death they undo, namely the last one recorded in this run.
  if (IsRevive(event, own)) context.insert(context.end(), {{"deathCause", _death.Cause}, {"deathBlock", _death.Block}});
  return context;
}
}  // namespace
