/*
 * Keeps the state of a run in a single RunState and turns calls from the scene into events on its
 * bus. Most of these calls only pass their data to RaiseInRun, which drops events outside a run
 * and stamps the others with the time. SlotResolved and BlockEntered also record what happened,
 * for later questions about slots and blocks.
 */
#include "game/dungeons/run/dungeon_run_events.hpp"

#include "engine/core/start_up.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/run/run_state.hpp"
#include "game/dungeons/traps/dungeon_trap_marker.hpp"

START_UP(ResetStatics, [] {
  RunState& run = RunState::Now();
  run.End();
  // The new bus lacks the old one's settings, so its exception handler must be set again
  // afterwards.
  run.Bus = {};
  run.Bus.ExceptionHandler = [](const std::exception& error) { Log::Exception(error); };
});

RunState& RunState::Now() {
  // Created on first use, so start-up code can reach it whatever the order of static
  // initialisation.
  static RunState run;
  return run;
}

// Leaves the three slot collections alone, because the first rooms hold and resolve slots before
// the run starts. Clearing them here would lose those; End does it instead.
void RunState::Begin() {
  DungeonRunEvents::ForgetAllHits();
  Entered.Clear();
  Layout.Clear();
}

void RunState::End() {
  Begin();
  Slots->clear();
  HeldSlots->clear();
  ResolvedSlots->clear();
}

namespace DungeonRunEvents {
namespace {
template <class Event> void RaiseInRun(Event event) {
  if (!DungeonHooks::IsRunActive()) return;
  // Callers leave Time out; it is filled in here, on this function's own copy.
  event.Time = Time::Now();
  Bus().Raise(event);
}
}  // namespace

DungeonRunEventBus& Bus() { return RunState::Now().Bus; }
const DungeonRunLayout& Layout() { return RunState::Now().Layout; }

Guid BlockAt(Vec3 position) {
  const auto block = Layout().FindBlockAt(position);
  return block ? block->Guid : Guid();
}

void TrapTriggered(const DungeonTrapMarker& marker, bool byPlayer) {
  // The leading colons name the event type. Without them the name would mean this function.
  RaiseInRun(::TrapTriggered{.TrapGuid = marker.Guid(),
                             .BlockGuid = BlockAt(marker.Tf().Position()),
                             .Kind = marker.Kind(),
                             .ByPlayer = byPlayer,
                             .IsEndChallenge = marker.IsEndChallenge()});
}

void DestructibleBroken(const Guid& destructible, const Guid& block, DestructibleKind kind) {
  RaiseInRun(::DestructibleBroken{.DestructibleGuid = destructible, .BlockGuid = block, .Kind = kind});
}

void PickupCollected(const Guid& pickup, std::string_view kind) {
  RaiseInRun(::PickupCollected{.PickupGuid = pickup, .Kind = std::string(kind)});
}

void ShrineActivated(const Guid& shrine, const Guid& block) {
  RaiseInRun(::ShrineActivated{.ShrineGuid = shrine, .BlockGuid = block});
}

void InscriptionRead(const Guid& inscription, const Guid& block, int loreLine) {
  RaiseInRun(::InscriptionRead{.InscriptionGuid = inscription, .BlockGuid = block, .LoreLine = loreLine});
}

void PotionUsed() { RaiseInRun(::PotionUsed{}); }
void PlayerBlocked() { RaiseInRun(::PlayerBlocked{}); }

void SlotResolved(const Guid& slot, SlotResolveReason reason) {
  if (!slot) return;
  // The slot is recorded before the event, so a handler already finds it in ResolvedSlots(). It is
  // also kept when no run is active and the event is dropped.
  RunState::Now().ResolvedSlots->insert(slot);
  RaiseInRun(::SlotResolved{.SlotGuid = slot, .Reason = reason});
}
const std::set<Guid>& ResolvedSlots() { return *RunState::Now().ResolvedSlots; }

void BlockEntered(DungeonBlock& block) {
  // The run is tested first, so an entry outside a run isn't recorded. A block that was entered
  // before raises nothing.
  if (!DungeonHooks::IsRunActive() || !RunState::Now().Entered.Enter(block.Guid)) return;
  RaiseInRun(::BlockEntered{.BlockGuid = block.Guid});
  // Entering the exit raises two events, BlockEntered before ClearReached. A block that the layout
  // doesn't know counts as WalkThrough and raises just the first.
  if (Layout().RoleOf(&block) == BlockRole::Exit)
    RaiseInRun(ClearReached{.ElapsedSeconds = DungeonHooks::RunElapsedSeconds()});
}

// The record of entries remains until the next Begin or End, so the run is tested as well.
bool HasEntered(const Guid& block) { return DungeonHooks::IsRunActive() && RunState::Now().Entered.Contains(block); }
const std::vector<Guid>& EnteredBlocks() { return RunState::Now().Entered.InOrder(); }

const std::set<Guid>& HeldSlots() { return *RunState::Now().HeldSlots; }
void HoldSlot(const Guid& slot) {
  if (slot) RunState::Now().HeldSlots->insert(slot);
}

Guid SlotOf(Ref<SceneObject> enemy) {
  // Uses find, so that asking about an unknown enemy doesn't add an entry for it.
  const auto& slots = *RunState::Now().Slots;
  const auto found = slots.find(enemy);
  return found == slots.end() ? Guid() : found->second.Slot;
}
void ForgetEnemy(Ref<SceneObject> enemy) { RunState::Now().Slots->erase(enemy); }
}  // namespace DungeonRunEvents
