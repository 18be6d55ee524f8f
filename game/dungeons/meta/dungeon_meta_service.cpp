/*
 * Connects the calendar, the save and the rewards. Boot makes the services and subscribes to the
 * calendar and the run hooks. Claims, visits, notices and clears go through InThisWeek, which
 * first ends a week that is over and then wraps the save in a new DungeonProgress. OnRunStarted
 * notes the week of the run, and OnStageCleared passes a clear on to CommitClear only if that week
 * hasn't ended. Star changes travel from the store's callback through TellStars to StarsChanged,
 * but wait there while a week is being ended.
 */
#include "game/dungeons/meta/dungeon_meta_service.hpp"

#include "engine/core/application.hpp"
#include "engine/core/start_up.hpp"
#include "game/app/gameplay/gameplay.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_objectives.hpp"
#include "game/dungeons/logic/week/stage_clear.hpp"
#include "game/dungeons/meta/dungeon_daily_chest_store.hpp"
#include "game/dungeons/meta/dungeon_return_point_store.hpp"
#include "game/dungeons/meta/dungeon_week_mail.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/items/inventory/sourced_rewards_receiver.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

namespace {
// Calendar must be declared before Meta, which is constructed with it. Members are destroyed in
// reverse, so Meta also goes first and never outlives the calendar it points to.
struct Booted {
  DungeonCalendar Calendar;
  DungeonReturnPointStore ReturnPoint;
  DungeonMetaService Meta{Calendar};
};
std::unique_ptr<Booted> booted;

const std::shared_ptr<const BountyTable>& EmptyBounty() {  // of a dungeon that pays nothing
  static const auto empty = std::make_shared<const BountyTable>();
  return empty;
}
}  // namespace

START_UP(ResetStatics, [] { booted.reset(); });
START_UP(Services, &DungeonMetaService::Boot);
// Dereferences booted, so it must run after Boot.
START_UP(BeforeFirstScene, [] {
  booted->Calendar.StartPolling();  // not in Boot, since it uses other services
  Gameplay::Created.Add(&booted->Meta, [](Gameplay&) { booted->Meta.EndPastWeeks(); });
});

// The pointers in DungeonServices don't own anything: they point into booted and are valid only as
// long as it lives.
void DungeonMetaService::Boot() {
  booted = std::make_unique<Booted>();
  DungeonServices::Calendar = &booted->Calendar;
  DungeonServices::Meta = &booted->Meta;
  DungeonServices::ReturnPoint = &booted->ReturnPoint;
  DungeonHooks::StageCleared.Add(&booted->Meta, &DungeonMetaService::OnStageCleared);
  DungeonHooks::RunStarted.Add(&booted->Meta, &DungeonMetaService::OnRunStarted);
  booted->Calendar.Changed.Add(&booted->Meta, &DungeonMetaService::EndPastWeeks);
  Application::Quitting.Add(&booted->Calendar, &DungeonCalendar::StopPolling);
}

// Doesn't look at the calendar, so the progress may still be that of a past week; InThisWeek
// avoids this. Returns nullopt without a dungeon or a save.
std::optional<DungeonProgress> DungeonMetaService::For(Ref<DungeonSettings> dungeon) {
  if (!dungeon || !Facade::Storage) return std::nullopt;
  auto store = std::make_shared<DungeonProgressStore>(
      dungeon->Guid.ToString(),
      DungeonProgressStore::StarsChangedCallback(
          this, [this, dungeon](StageKey stage, StarMask stars) { TellStars(dungeon, stage, stars); }));
  return DungeonProgress(std::move(store), dungeon->Rewards ? dungeon->Rewards->Bounty() : EmptyBounty());
}

void DungeonMetaService::EndPastWeeks() {
  for (const auto& dungeon : Facade::Dungeons) EndPastWeek(dungeon);
}

void DungeonMetaService::EndPastWeek(Ref<DungeonSettings> dungeon) {
  auto progress = For(dungeon);
  if (!progress) return;
  const Ptr<DungeonRewardsTable>& table = dungeon->Rewards;
  // The dungeon is inserted before SetCycle is called, because that may raise Changed and so come
  // back here through EndPastWeeks. The nested call finds the dungeon known and doesn't set the
  // cycle again.
  if (table && _known.insert(dungeon->Guid).second) _calendar->SetCycle(table->Cycle());
  EndWeekOnce([&] { EnsureWeek(*progress, dungeon->Guid.ToString(), table); });
}

// For is called after the week has ended, so the progress is made from the new state. While a week
// is already being ended, EndPastWeek does nothing and the progress is returned as it stands.
std::optional<DungeonProgress> DungeonMetaService::InThisWeek(Ref<DungeonSettings> dungeon) {
  EndPastWeek(dungeon);
  return For(dungeon);
}

// Calls `end`, which ends a week if it is over. Listeners that are notified meanwhile, for example of a letter, may
// call methods that end past weeks first: that mustn't end this one a second time. `StarsChanged` is raised afterwards,
// since its listeners shouldn't find only half of the stars cleared.
void DungeonMetaService::EndWeekOnce(FunctionRef<void()> end) {
  // The flag is shared by all dungeons, so a nested call doesn't end the week of another dungeon
  // either.
  if (_endsWeek) return;
  {
    // Resets the flag even if `end` throws, or no week could be ended any more. The inner block
    // makes this happen before the loop below, where TellStars would otherwise put the stars back
    // into _untold.
    Finally over{[&] { _endsWeek = false; }};
    _endsWeek = true;
    end();
  }
  // The list is emptied before the first listener runs, so one that ends another week starts with
  // a list of its own and doesn't change the one being looped over.
  for (const Stars& lost : std::exchange(_untold, {})) TellStars(lost.Dungeon, lost.Stage, lost.Mask);
}

void DungeonMetaService::TellStars(Ref<DungeonSettings> dungeon, StageKey stage, StarMask stars) {
  if (_endsWeek)
    _untold.push_back({dungeon, stage, stars});
  else
    StarsChanged.RaiseGuarded(dungeon, stage, stars);
}

void DungeonMetaService::EnsureWeek(DungeonProgress& progress, const std::string& dungeon,
                                    Ref<const DungeonRewardsTable> table) {
  // Needs a save. EndPastWeek makes sure of it, since For returns no progress without one.
  CharacterStorage& hero = Facade::Storage->CurrentCharacterStorage();
  const ClockReading reading = _calendar->Reading();
  // An untrusted date may start the very first week but never replace one: if the save holds cycle
  // 12, it stays until a trusted clock says otherwise.
  const bool mayBegin = reading.IsTrusted || !progress.Store().CycleId();
  if (reading.GenerationDate && mayBegin) {
    const int cycle = CycleMath::CycleId(*reading.GenerationDate, _calendar->Cycle());
    DungeonWeekMail::EnsureCycle(progress, cycle, hero, dungeon, table);
  } else if (table) {
    // No week may begin now, but letters that are still pending are sent all the same.
    DungeonWeekMail::SendPending(hero, dungeon, *table);
  }
}

// Forgets nothing while no trusted day is known: plans then follow the device's clock, which can be turned back.
void DungeonMetaService::BeginPlan(Ref<DungeonSettings> dungeon, DungeonDate plan) {
  if (!dungeon || !Facade::Storage || !_calendar->Reading().GenerationDate) return;
  DailyChestLedger(std::make_shared<DungeonDailyChestStore>(dungeon->Guid.ToString())).EnsureDay(plan);
}

// The store reads the save on each call, so a caller who keeps it also sees chests that are opened
// later. It is const, so that the caller can't clear it.
std::shared_ptr<const IDailyChestStore> DungeonMetaService::DailyChests(Ref<DungeonSettings> dungeon) {
  if (!dungeon || !Facade::Storage) return nullptr;
  return std::make_shared<DungeonDailyChestStore>(dungeon->Guid.ToString());
}

void DungeonMetaService::MarkVisit(Ref<DungeonSettings> dungeon) {
  const ClockReading reading = _calendar->Reading();
  // Also guards the use of GenerationDate below, which relies on a trusted reading having a date.
  if (!reading.IsTrusted) return;
  if (auto progress = InThisWeek(dungeon)) progress->MarkVisit(*reading.GenerationDate);
}

WeekNotice DungeonMetaService::PickWeekNotice(Ref<DungeonSettings> dungeon, bool weekFlippedWhileOpen) {
  const ClockReading reading = _calendar->Reading();
  // Ends a past week before the notice is picked, so the notice is about the week that has just
  // begun.
  const auto progress = InThisWeek(dungeon);
  if (!progress || !reading.IsTrusted) return {};
  return progress->PickWeekNotice(*reading.GenerationDate, _calendar->Cycle(), weekFlippedWhileOpen);
}

void DungeonMetaService::AcknowledgeWeekNotice(Ref<DungeonSettings> dungeon) {
  if (auto progress = InThisWeek(dungeon)) progress->AcknowledgeWeekNotice();
}

Task<bool> DungeonMetaService::ClaimTierAsync(Ref<DungeonSettings> dungeon, int floor, int tierIndex) {
  // The tier is already claimed when this returns; only the closing of the window is awaited, so
  // true doesn't depend on what the player does there.
  const auto shown = ClaimTier(dungeon, floor, tierIndex, true);
  if (!shown) co_return false;
  co_await *shown;
  co_return true;
}

std::optional<Task<>> DungeonMetaService::ClaimTier(Ref<DungeonSettings> dungeon, int floor, int tierIndex,
                                                    bool showWindow) {
  // Comes first, so that a tier of a past week, whose rewards are mailed, can't be claimed here as
  // well.
  auto progress = InThisWeek(dungeon);
  if (!progress || !_calendar->Reading().CanClaim()) return std::nullopt;
  const Ptr<DungeonRewardsTable>& table = dungeon->Rewards;
  if (!table || progress->GetTierState(floor, tierIndex) != TierState::ToCollect) return std::nullopt;
  if (!progress->Bounty().HasTier(floor, tierIndex)) return std::nullopt;

  // A tier isn't claimed if its rewards can't be given.
  auto rewards = table->TryToRewards(progress->Bounty().GetTier(floor, tierIndex));
  if (!rewards || !progress->TryClaimTier(floor, tierIndex)) return std::nullopt;
  // Granted only after TryClaimTier has succeeded, so a tier pays once. TierClaimed is raised
  // without waiting for the window to close.
  Task<> granted = Grant(*std::move(rewards), showWindow);
  TierClaimed.RaiseGuarded(dungeon, floor, tierIndex);
  return granted;
}

Task<> DungeonMetaService::Grant(std::vector<Reward> rewards, bool showWindow) {
  // Lives in the coroutine, as do the rewards passed by value, so both last until the window is
  // closed.
  SourcedRewardsReceiver receiver(*Facade::RewardsReceiver, ItemSource::DungeonReward);
  if (showWindow)
    co_await receiver.ReceiveWithConfirmationWindow(std::move(rewards));
  else
    receiver.Receive(rewards);
}

void DungeonMetaService::OnRunStarted(DungeonLevelStageSettings& stage) {
  if (!stage.Level) return;
  MarkVisit(stage.Level->Dungeon);
  const auto progress = InThisWeek(stage.Level->Dungeon);
  // MarkVisit and InThisWeek have ended a past week by now, so this is the week in which the run
  // really starts.
  _weekOfRun = progress ? progress->Store().CycleId() : std::nullopt;
}

bool DungeonMetaService::HasWeekOfRunEnded(Ref<DungeonSettings> dungeon) {
  const auto progress = InThisWeek(dungeon);
  // InThisWeek may begin the new week right here: a run started in cycle 12 has ended once the
  // store says 13. If the week of the run is unknown, the result is false and its stars count.
  return progress && _weekOfRun && progress->Store().CycleId() != _weekOfRun;
}

void DungeonMetaService::OnStageCleared(Ref<DungeonLevelStageSettings> stage) {
  if (!stage || !stage->Level || !stage->Level->Dungeon || stage->IsEndless()) return;
  if (HasWeekOfRunEnded(stage->Level->Dungeon)) return;
  CommitClear(stage->Level->Dungeon, {stage->Level->Level, stage->Stage}, DungeonHooks::RunElapsedSeconds());
}

void DungeonMetaService::CommitClear(Ref<DungeonSettings> dungeon, StageKey stage, double seconds) {
  auto progress = InThisWeek(dungeon);
  if (!progress) return;
  std::shared_ptr<const ObjectiveRun> run;
  // If there are no objectives or reading them fails, run stays null and the clear is still saved
  // below.
  if (DungeonServices::Objectives) Guarded(this, [&] { run = DungeonServices::Objectives->CurrentRun(); });
  // A run of another stage, or one not cleared, can't vouch for stars, so the stage is only marked
  // as completed.
  if (!run || run->Stage() != stage || !run->IsCleared()) {
    progress->MarkCompleted(stage);
    return;
  }
  const StarMask won = StageClear::Commit(*progress, *run, seconds);
  for (ObjectiveSlot slot : {ObjectiveSlot::Clear, ObjectiveSlot::Exploration, ObjectiveSlot::Trial})
    if (Has(won, slot)) StarCommitted.RaiseGuarded(dungeon, stage, run->GetPick(slot));
}
