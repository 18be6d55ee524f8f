/*
 * Keeps the map's markers for the current stage and remembers which of them the hero has noticed.
 * The start of a run opens `MapMemory` for the stage's layout, ticks during the run add what comes
 * into sight, and `Collect` turns the result into views. All of it works on one static `state`,
 * whose marker list is built on demand by `EnsureMarkers`. Anything that reads `state.Stage` has
 * to call that first.
 */
#include "game/dungeons/map/dungeon_map_memory.hpp"

#include "engine/core/start_up.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/keys/dungeon_fragments.hpp"
#include "game/dungeons/keys/dungeon_keys.hpp"
#include "game/dungeons/logic/map/map_blocks.hpp"
#include "game/dungeons/map/secret_rooms.hpp"
#include "game/dungeons/map/seen_markers_store.hpp"
#include "game/dungeons/objectives/content/dungeon_objective_content.hpp"
#include "game/dungeons/run/dungeon_run_events.hpp"
#include "game/dungeons/run/dungeon_run_runner.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/player/player.hpp"

namespace {
constexpr double TickInterval = 0.25;

// The markers of a stage. They depend on whether its end trial was passed in an earlier run, and change when objectives
// are placed in it.
struct StageMarkers {
  std::shared_ptr<const StagePlan> Plan;
  bool EndTrialDone = false;
  std::vector<KeySpot> Relics, Shrines, Inscriptions;
  std::vector<MapMarker> Markers;
  Table<Guid, Ref<DungeonBlock>> Blocks;

  // The lists are compared as well as the pointer, because objectives can be placed in a plan that
  // is already in use. An empty block table also counts as outdated, so markers collected before
  // any block existed are built again.
  bool IsOf(const std::shared_ptr<const StagePlan>& plan) const {
    return Plan == plan && EndTrialDone == DungeonEndTrial::IsDone() && Relics == plan->Relics &&
           Shrines == plan->Shrines && Inscriptions == plan->Inscriptions && !Blocks.IsEmpty();
  }
};

struct State {
  MapMemory Memory;
  StageMarkers Stage;
  double NextTick = 0;
} state;

StageMarkers MarkersOf(const std::shared_ptr<const StagePlan>& plan) {
  StageMarkers stage{.Plan = plan,
                     .EndTrialDone = DungeonEndTrial::IsDone(),
                     .Relics = plan->Relics,
                     .Shrines = plan->Shrines,
                     .Inscriptions = plan->Inscriptions};
  stage.Markers = MapMarkers::Collect(*plan, stage.EndTrialDone);
  for (const auto& block : DungeonBlock::Instances()) stage.Blocks[block->Guid] = block;
  return stage;
}

bool EnsureMarkers() {
  const auto plan = CurrentStage::Plan();
  if (!plan || !plan->Layout()) return false;
  // Replacing the list loses no discoveries, since those are kept in `state.Memory` by block and
  // marker key.
  if (!state.Stage.IsOf(plan)) state.Stage = MarkersOf(plan);
  return true;
}

std::optional<Vec3> PositionOf(const MapMarker& marker) {  // blocks are moved, never turned
  constexpr float Millimetre = 0.001f;
  const auto* block = state.Stage.Blocks.Find(marker.Block());
  // The block may be unknown or its reference empty; the marker then has no position and is left
  // out.
  if (!block || !*block) return std::nullopt;
  const Int3 inBlock = marker.LocalPosition;
  // Local positions are whole millimetres, so an X of 1500 lies 1.5 units from the block's origin.
  // Adding without rotation is right only while blocks aren't turned.
  return (*block)->Tf().Position() + Vec3{float(inBlock.X), float(inBlock.Y), float(inBlock.Z)} * Millimetre;
}

bool IsUsed(const MapMarker& marker) {
  switch (marker.Kind) {
    case MapMarkerKind::Key: return DungeonKeys::IsTaken(marker.Spot);
    case MapMarkerKind::Fragment: return DungeonFragments::IsTaken(marker.Spot);
    case MapMarkerKind::Relic: return DungeonObjectiveContent::IsRelicTaken(marker.Spot);
    case MapMarkerKind::Shrine: return DungeonObjectiveContent::IsShrineLit(marker.Spot);
    case MapMarkerKind::Inscription: return DungeonObjectiveContent::IsInscriptionRead(marker.Spot);
    // Other kinds, such as doors, never count as used.
    default: return false;
  }
}

void OnRunStarted(DungeonLevelStageSettings& stage) {
  // Drops the last run's markers and lets the first tick of this run look around at once.
  state.Stage = {};
  state.NextTick = 0;
  const auto plan = CurrentStage::Plan();
  // A stage without a dungeon or layout has nothing to file discoveries under, so it is forgotten
  // like an endless one.
  const bool isRemembered = !stage.IsEndless() && stage.Level && stage.Level->Dungeon && plan && plan->Layout();
  if (isRemembered)
    state.Memory.Begin(std::make_unique<SeenMarkersStore>(stage.Level->Dungeon->Guid),
                       MapMemory::LayoutKey(plan->Layout()->Hash));
  else
    state.Memory.Forget();
}

void Tick() {
  // Unscaled time keeps the interval at a quarter of a second even when game time is slowed.
  if (!state.Memory.InAttempt() || Time::Now(Clock::Unscaled) < state.NextTick) return;
  state.NextTick = Time::Now(Clock::Unscaled) + TickInterval;
  DungeonMapMemory::NoticeVisible();
}
}  // namespace

START_UP(ResetStatics, [] { state = {}; });
START_UP(BeforeFirstScene, [] {
  DungeonHooks::RunStarted.Add(&OnRunStarted);
  // Only ends the attempt. The markers stay in `state`, so `Collect` can go on showing them as
  // long as the memory has a plan.
  DungeonHooks::RunEnded.Add([](Ref<DungeonLevelStageSettings>, RunEndReason) { state.Memory.End(); });
  DungeonRunRunner::RunFrame.Add(&Tick);
});

void DungeonMapMemory::NoticeVisible() {
  if (!state.Memory.InAttempt() || !EnsureMarkers() || !Facade::Player) return;
  const Vec3 hero = Facade::Player->Tf().Position();
  for (const MapMarker& marker : state.Stage.Markers) {
    const bool isEntered = DungeonHooks::IsRunActive() && DungeonRunEvents::HasEntered(marker.Block());
    // Skips unentered rooms before any position is worked out, so being close to a marker through
    // a wall isn't enough.
    if (!isEntered) continue;
    const auto position = PositionOf(marker);
    if (!position) continue;
    const Vec3 way = *position - hero;
    if (MapSight::Sees(isEntered, way.X, way.Y, way.Z)) state.Memory.Notice(marker.Block(), marker.Key());
  }
}

void DungeonMapMemory::NoticeBlocks(const std::function<bool(const Guid& block)>& reveals) {
  if (state.Memory.InAttempt() && EnsureMarkers()) state.Memory.NoticeAll(state.Stage.Markers, reveals);
}

std::vector<DungeonMapMemory::View> DungeonMapMemory::Collect() {
  // Asks for a plan rather than a running attempt, which is why the map still works after the run.
  if (!state.Memory.HasPlan() || !EnsureMarkers()) return {};
  // Catches up on what came into sight since the last tick, so that the map isn't up to a quarter
  // of a second behind.
  NoticeVisible();
  std::vector<View> views;
  for (const MapMarker& marker : state.Stage.Markers) {
    const MapMarkerLook look = state.Memory.Look(marker.Block(), marker.Key(), IsUsed(marker));
    const auto position = PositionOf(marker);
    if (look != MapMarkerLook::Hidden && position) views.push_back({marker.Kind, *position, look});
  }
  // Secret rooms bypass the memory: their look is worked out afresh each time. `EnsureMarkers` has
  // made sure that the plan isn't null.
  for (const SecretRoom& room : SecretRooms(*state.Stage.Plan))
    views.push_back({MapMarkerKind::SecretRoom, room.Centre, room.Look});
  return views;
}
