/*
 * Runs the guide quest of the current hero from the start of play to its end. GameplayStarted ends
 * an earlier run, loads the settings and the spots, and then either keeps only the countdowns
 * going in a dungeon or listens to the hero's saved data and the clock. Both of these lead to
 * Refresh, which describes the situation of each started quest, lets GuideQuestFlow move the saved
 * step on, and then shows the result. Circles, logs and countdowns are derived from the saved
 * steps, so they can be rebuilt at any time.
 */
#include "game/quests/guides/ascension_guide_tracker.hpp"

#include "engine/core/start_up.hpp"
#include "engine/core/wait.hpp"
#include "game/app/gameplay/gameplay.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/services/time/date_time_provider.hpp"
#include "game/ui/kit/scheduler.hpp"

START_UP(ResetStatics, &AscensionGuideTracker::ResetStatics);
START_UP(BeforeFirstScene, [] {
  Gameplay::GameVisible.Add(
      [](Gameplay& gameplay) { AscensionGuideTracker::Instance().GameplayStarted(&gameplay).Detach(); });
});

namespace {
// Bounds of the pause in FollowClock. The lower one keeps an event that is already due from making
// the loop spin, the upper one limits how late a changed date is noticed.
constexpr TimeSpan ShortestWait(0, 0, 1), LongestWait(0, 0, 10);
constexpr int FirstTargetToCome = 3;  // no quest leads to this ascension or a later one yet

AscensionGuideTracker* tracker = nullptr;

DateTime Now() { return Facade::DateTimeProvider->UtcNow(); }
Progress& HeroProgress() { return Facade::Storage->CurrentCharacterStorage().Progress; }
int Ascension() { return HeroProgress().Player.Level.AscendingLevel; }
int ActiveTarget() { return Ascension() + 1; }

// The key of a saved quest is its target in decimal digits. If it doesn't start with a number,
// from_chars leaves the target at 0, which neither StartedTargets nor ShownTargets accepts.
int TargetOf(const AscensionGuideQuest& quest) {
  int target = 0;
  const std::string_view key = quest.Key();
  std::from_chars(key.data(), key.data() + key.size(), target);
  return target;
}
}  // namespace

AscensionGuideTracker& AscensionGuideTracker::Instance() {
  if (!tracker) tracker = new AscensionGuideTracker;
  return *tracker;
}

// Stops the run before the tracker is deleted, so that its token is cancelled and its circles are
// off the map by then.
void AscensionGuideTracker::ResetStatics() {
  if (tracker) tracker->Stop();
  delete std::exchange(tracker, nullptr);
}

// From the start of play to its end

Task<> AscensionGuideTracker::GameplayStarted(CancelToken gameplay) {
  Stop();
  if (!Facade::Storage) co_return;
  // The local copy lets this run recognise itself after each co_await: a later start cancels it
  // and puts another source into _running.
  const CancelSource running = _running = CancelSource::Linked(gameplay, this);
  _resources.Settings = co_await AscensionGuideSettings::LoadAsync();
  _resources.Catalog = co_await ResourceSpotCatalog::LoadAsync();
  if (running.Cancelled() || !_resources.Settings) co_return;

  // In a dungeon _tracking stays false, so Refresh and Talk leave the saved quest alone. The logs
  // are built once, and only their countdowns go on.
  if (DungeonHooks::IsDungeonMode()) {
    RebuildLogs();
    FollowCountdowns(running).Detach();
    co_return;
  }
  // Runs however the coroutine ends. Without the comparison, a run that was replaced would stop
  // its successor here.
  const Finally end{[&] {
    if (_running == running) Stop();  // otherwise a newer run has taken over
  }};
  // Must be set before Resync, because Refresh returns at once while nothing is tracked.
  _tracking = true;
  Subscribe();
  Resync();
  co_await FollowClock(running);
}

// May be called at any time, even when nothing runs. The logs stay as they are until RebuildLogs.
void AscensionGuideTracker::Stop() {
  std::exchange(_running, {}).Cancel();
  _tracking = false;
  _watching.clear();
  _circles.Clear();
}

// Binds to the storage of the character who is current at this moment. What exactly changed
// doesn't matter, since Refresh works everything out again.
void AscensionGuideTracker::Subscribe() {
  auto watch = [this](auto& event) {
    _watching.push_back(event.Subscribe(this, [this](const auto&...) { ScheduleRefresh(); }));
  };
  CharacterStorage& hero = Facade::Storage->CurrentCharacterStorage();
  watch(hero.Progress.Player.Level.Experience.ValueChanged);
  watch(hero.Progress.Player.Level.AscendingLevel.ValueChanged);
  watch(hero.Inventory.Stackables.Changed);        // even when stacks are added or removed
  watch(hero.Progress.TimerObjectStates.Changed);  // what he harvests
}

// The refresh comes later through the scheduler, and the run may have ended by then, which is why
// Refresh checks IsTracking again.
void AscensionGuideTracker::ScheduleRefresh() {
  if (IsTracking()) Scheduler::Schedule(this, &AscensionGuideTracker::Refresh);
}

// Cycles of growth end and hints run out while nothing else changes. The date may also be changed.
Task<> AscensionGuideTracker::FollowClock(CancelToken token) {
  while (!token.Cancelled()) {
    const DateTime now = Now();
    // An event 4 seconds away gives a pause of 4 seconds, one that has passed gives 1, and one an
    // hour away gives 10.
    const TimeSpan pause = std::clamp(NextEvent(now) - now, ShortestWait, LongestWait);
    co_await Wait::Seconds(pause.TotalSeconds(), token, Clock::Unscaled);
    Refresh();
  }
}

DateTime AscensionGuideTracker::NextEvent(DateTime now) const {
  DateTime next = now + LongestWait;
  for (auto& circle : _circles.Shown()) next = std::min(next, circle->Until);
  const auto store = StoreFor(ActiveTarget());
  // The hint's end counts only while the hero gathers. In other steps, an end that has passed
  // would cut every pause down to the shortest.
  return GuideQuestFlow::IsGathering(store.Step()) ? std::min(next, store.HintUntil()) : next;
}

// The current situation

AscensionGuideQuestStore AscensionGuideTracker::StoreFor(int target) const {
  return {HeroProgress().Quests.AscensionGuides, target};
}

// For a target already reached, the resources aren't looked at. AscensionInTheGame is true there
// because StepAfter tests it before TargetReached, and would otherwise reset the quest to None
// instead of completing it.
GuideSituation AscensionGuideTracker::SituationFor(int target, DateTime now) {
  if (Ascension() >= target)
    return {.UtcNow = now, .NextCycleChange = now, .TargetReached = true, .AscensionInTheGame = true};
  const GuideResources::Items missing = _resources.MissingItems(target);
  return {.UtcNow = now,
          .AtLevelCap = target == ActiveTarget() && HeroProgress().Player.Level.ReadyForAscension(),
          .HasAllResources = missing.empty(),
          .AvailableSpotsOfMissing = _resources.CountAvailableSpots(missing, now),
          .NextCycleChange = _resources.NextCycleChange(missing, now),
          .AscensionInTheGame = target < FirstTargetToCome};
}

bool AscensionGuideTracker::IsInTheGame(int target) const {
  const auto guide = _resources.Settings ? _resources.Settings->GuideFor(target) : nullptr;
  return guide && guide->InTheGame;
}

// Leaves out quests that are completed, as their step can't change any more. The targets are
// collected first, so Refresh can change steps while it goes through them.
std::vector<int> AscensionGuideTracker::StartedTargets() const {
  std::vector<int> started;
  for (const AscensionGuideQuest& quest : HeroProgress().Quests.AscensionGuides.Items()) {
    const auto step = GuideStep(quest.Step.Value());
    if (TargetOf(quest) > 0 && step != GuideStep::None && step != GuideStep::Completed)
      started.push_back(TargetOf(quest));
  }
  return started;
}

// Returns the targets whose quests the log shows: of those that have begun, the first ascension and the latest.
std::vector<int> AscensionGuideTracker::ShownTargets() const {
  bool hasFirst = false;
  int last = 0;
  for (const AscensionGuideQuest& quest : HeroProgress().Quests.AscensionGuides.Items()) {
    if (GuideStep(quest.Step.Value()) == GuideStep::None) continue;
    hasFirst |= TargetOf(quest) == 1;
    last = std::max(last, TargetOf(quest));
  }
  std::vector<int> shown;
  if (hasFirst) shown.push_back(1);
  // If only the first quest has begun, last is 1, and this test keeps it from being listed twice.
  if (last > 1) shown.push_back(last);
  return shown;
}

// The progress of the quest

void AscensionGuideTracker::Refresh() {
  if (!IsTracking() || !Facade::Storage) return;
  Guarded(this, [&] {
    const DateTime now = Now();
    auto refresh = [&](int target) {
      auto store = StoreFor(target);
      GuideQuestFlow::Refresh(store, SituationFor(target, now));
    };
    // These ascensions have been reached, so their quests are completed here. The active target is
    // left to the lines below.
    for (int target : StartedTargets())
      if (target <= Ascension()) refresh(target);
    const int target = ActiveTarget();
    // A quest with a saved step is refreshed even if its guide isn't in the game, so that the step
    // can still be withdrawn.
    if (IsInTheGame(target) || StoreFor(target).Step() != GuideStep::None) refresh(target);
    Show(now, true);
  });
}

// Puts the saved state into new logs with announcing off before Refresh shows it with announcing
// on.
void AscensionGuideTracker::Resync() {
  if (!_resources.Settings || !Facade::Storage) return;
  RebuildLogs();
  Refresh();
}

GuideTalk AscensionGuideTracker::Talk(const AscensionGuide& guide) {
  if (!IsTracking() || !Facade::Storage) return GuideTalk::SmallTalk;
  const DateTime now = Now();
  const int target = ActiveTarget();
  auto store = StoreFor(target);
  const GuideTalk talk = GuideQuestFlow::Talk(store, SituationFor(target, now), guide.Serves(target));
  // The talk may have moved the step on or given a hint, so circles and logs have to follow at
  // once.
  Show(now, true);
  return talk;
}

// The saved number counts lines from 1, and 0 means that none has been played, hence the
// subtraction for the index.
LocString AscensionGuideTracker::NextSmallTalk(const AscensionGuide& guide) {
  if (guide.SmallTalkLines.empty() || !Facade::Storage) return {};
  ObservableProperty<int>& progress = HeroProgress().NpcTalks[guide.SmallTalkKey()].Progress;
  progress = GuideQuestFlow::NextSmallTalk(progress, int(guide.SmallTalkLines.size()));
  return guide.SmallTalkLines[size_t(progress - 1)];
}

// What the player sees: circles on the map, the log, and the time that is left

void AscensionGuideTracker::Show(DateTime now, bool announce) {
  // The order matters: Mirror asks the circles which items are marked, and it may add logs that
  // ShowCountdowns then has to fill.
  ShowCircles(now);
  Mirror(announce);
  ShowCountdowns(now);
}

void AscensionGuideTracker::ShowCircles(DateTime now) {
  const int target = ActiveTarget();
  if (StoreFor(target).Step() == GuideStep::Gather)
    _circles.Show(target, _resources, now, {this, [this, target] { return GatherText(target); }});
  else
    _circles.Clear();
}

// Makes the logs match ShownTargets, then passes each its current state. A target without a guide
// in the settings gets no log.
bool AscensionGuideTracker::Mirror(bool announce) {
  if (!_resources.Settings) return false;
  const std::vector<int> wanted = ShownTargets();
  const int before = _logs.Count();
  _logs.RemoveIf([&](int target, const auto&) { return !Contains(wanted, target); });
  bool changed = _logs.Count() != before;
  for (int target : wanted) {
    const auto guide = _resources.Settings->GuideFor(target);
    if (guide && !_logs.Has(target))
      changed |= _logs.Add(target, AscensionGuideQuestLog::Of(target, guide, _resources.RequiredItems(target)));
  }
  if (changed) Facade::QuestsManager->ClearCache();

  // Goes through a copy of the table, so _logs may change while a log is shown.
  for (auto& [target, log] : Table(_logs)) {
    // A dungeon's map has no circles, so there the spots in the world are checked instead.
    const DateTime now = Now();
    const auto spots = _tracking ? std::vector<GuideResources::AvailableSpot>()
                                 : _resources.ActiveSpots(_resources.MissingItems(target), now);
    auto isLeft = [&](const ItemData& item) {
      return _circles.IsMarked(item) || std::ranges::any_of(spots, [&](const auto& spot) {
               return spot.Item.Get() == &item && !GuideResources::IsHarvested(spot.Spot->Guid, now);
             });
    };
    log->Show(StoreFor(target).Step(), &GuideResources::HeldCount, isLeft, announce);
  }
  return changed;
}

void AscensionGuideTracker::RebuildLogs() {
  _logs.Clear();
  // Mirror clears the cache only if it adds or removes a quest. If it adds none, the logs just
  // dropped still have to leave the cache.
  if (!Mirror(false)) Facade::QuestsManager->ClearCache();
}

void AscensionGuideTracker::ShowCountdowns(DateTime now) {
  for (auto& [target, log] : _logs) {
    const auto store = StoreFor(target);
    log->Countdown->Set(GuideQuestFlow::IsGathering(store.Step()) ? store.HintUntil() - now : TimeSpan());
  }
}

Task<> AscensionGuideTracker::FollowCountdowns(CancelToken token) {
  while (!token.Cancelled()) {
    ShowCountdowns(Now());
    co_await Wait::Seconds(LongestWait.TotalSeconds(), token, Clock::Unscaled);
  }
}

// Fills the countdown into the guide's text. It is empty while the target has no log, which can be
// so when circles are first shown, since Mirror adds the log after them.
LocString AscensionGuideTracker::GatherText(int target) const {
  const auto* log = _logs.Find(target);
  if (!log) return {};
  LocString text = (*log)->Guide->GatherStep;
  return text.IsSet() ? text.With("0", (*log)->Countdown) : text;
}
