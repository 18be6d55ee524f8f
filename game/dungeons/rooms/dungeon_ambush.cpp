/*
 * Locks the player in a room and sends waves of enemies through portals until every statue faces
 * the right way. Initialize rolls the plan or restores a solved room, and the trigger then calls
 * Begin, which shuts the barriers and starts RunWaves. RunWaves starts a Send for each enemy, and
 * these share _alive, which holds back the next wave. Meanwhile OnFrame watches the statues and
 * calls Solve, whose _isSolved flag makes RunWaves stop.
 */
#include "game/dungeons/rooms/dungeon_ambush.hpp"

#include <set>

#include "engine/data/checker.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/health/health.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/run/current_stage.hpp"
#include "game/dungeons/run/per_run_store.hpp"
#include "game/dungeons/spawns/block_spawn.hpp"
#include "game/dungeons/spawns/dungeon_enemy_group_settings.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/world/refusal.hpp"
#include "game/world/statues/statue_gates_locks.hpp"

REGISTER_TYPE(DungeonAmbush);

// Kept outside the component, so that a room which is initialized anew learns that it was solved
// before.
static PerRunStore<std::set<Guid>> solvedAmbushes;  // by block

void DungeonAmbush::Initialize(const PlacedDungeonBlock& placed) {
  _placed = placed;
  _plan = AmbushPlan::Roll(placed.BlockGuid, _guid.ToString(), CurrentStage::Floor());
  _isSolved = solvedAmbushes->contains(placed.BlockGuid);
  for (int i = 0; const auto& statue : _statues) {
    // Zero is the solved position. In an unsolved room each statue is turned away from it by its
    // own offset from the plan.
    const int away = _isSolved ? 0 : _plan.StatueOffset(i);
    statue->Forward().SetLocalRotation(Quat::Euler(0, float(away), 0));
    ++i;
  }
  SetBarriers(false);
  HidePortals();
  if (!_isSolved) _trigger->Activator.Activated.Add(this, &DungeonAmbush::Begin);
}

void DungeonAmbush::Begin() {
  // The exchange tests and sets the flag in one step, so a trigger that fires again can't start a
  // second RunWaves.
  if (_isSolved || std::exchange(_isActive, true)) return;
  SetBarriers(true);
  Refuse({"Master", "Rotate The Statue"}, Tf().Position());
  RunWaves().Detach();
}

void DungeonAmbush::OnFrame() {
  auto faces = [](const auto& statue) { return statue->State() == GatesValidationState::Unlocked; };
  // Statues are judged only after Begin, so the room can't be solved before the trigger has fired.
  if (_isActive && !_isSolved && std::ranges::all_of(_statues, faces)) Solve();
}

void DungeonAmbush::Solve() {
  _isSolved = true;
  solvedAmbushes->insert(_placed.BlockGuid);
  SetBarriers(false);
  // RunWaves returns without putting out the portals when it finds the room solved, so those lit
  // for a coming wave are put out here.
  HidePortals();
  SoundManager::PlaySfx(std::string("AudioEffect-quest-updated"), Tf().Position()).Detach();
}

void DungeonAmbush::SetBarriers(bool closed) const {
  for (const auto& barrier : _barriers) barrier->SetActive(closed);
}

void DungeonAmbush::HidePortals() const {
  for (const Portal& portal : _portals) portal.Effect->SetActive(false);
}

void DungeonAmbush::LightPortals(const AmbushWave& wave) const {
  HidePortals();
  for (const AmbushSpawn& spawn : wave) _portals[size_t(spawn.Portal)].Effect->SetActive(true);
}

// The next wave waits until few enough enemies of the earlier ones are left.
Task<> DungeonAmbush::RunWaves() {
  co_await Wait::Seconds(_firstWaveDelay, this);
  for (int wave = 0; wave < _plan.Waves(); ++wave) {
    const int size = int(_plan.Wave(wave).size());
    // Solving the room also ends this wait. Otherwise the routine would go on waiting for enemies
    // who are still alive.
    co_await Wait::Until(this, [this, size] { return _isSolved || AmbushPlan::CanSpawn(_alive, size); });
    if (_isSolved) co_return;
    LightPortals(_plan.Wave(wave));
    co_await Wait::Seconds(_portalLead, this);
    // Checked again because the statues may have been turned while the portals were lit.
    if (_isSolved) co_return;
    // Each Send runs on its own until its enemy is dead, so the loop starts the whole wave without
    // waiting for any of them.
    for (int i = 0; i < size; ++i) Send(wave, i).Detach();
    co_await Wait::Seconds(_portalLinger, this);
    HidePortals();
    // The linger is already over, so only the rest of the gap is waited for: 4 - 2 = 2 seconds by
    // default. A linger longer than the gap gives 0.
    co_await Wait::Seconds(std::max(0.f, _waveGap - _portalLinger), this);
  }
}

// The enemy counts as alive until it dies or fails to spawn.
Task<> DungeonAmbush::Send(int wave, int index) {
  const auto spawner = Ready(wave, index);
  if (!spawner) co_return;
  ++_alive;
  // Lowers the count on every way out, so an enemy that fails to spawn can't hold back later
  // waves. The count goes up before SpawnAsync, so that enemies on their way are included.
  const Finally gone{[this] { --_alive; }};
  spawner->SpawnAsync();
  const Ref<SceneObject> enemy = co_await spawner->WhenCompleted();
  const Ref<Health> health = enemy ? enemy->Find<Health>() : nullptr;
  // Without an enemy, or without Health on it, the wait ends at once.
  co_await Wait::Until(this, [health] { return !health || !health->IsAlive(); });
}

Ref<AsyncObjectSpawner> DungeonAmbush::Ready(int wave, int index) {
  const AmbushSpawn& spawn = _plan.Wave(wave)[size_t(index)];
  const auto family = _placed.Block ? _placed.Block->EnemyGroup() : nullptr;
  if (!family) return nullptr;
  const Vec3 place = _portals[size_t(spawn.Portal)].Place->Position();
  // The enemy starts at its portal and looks towards the ambush's own position. Guid, wave and
  // index make its key different from that of the other enemies here: the first of the second wave
  // ends in ":ambush:1:0".
  return BlockSpawn::Ready(Tf(), _placed.Block,
                           {.Name = fmt::format("[ambush {}.{}]", wave, index),
                            .Key = fmt::format("{}:ambush:{}:{}", _guid.ToString(), wave, index),
                            .Enemy = family->Pick(EnemySlotType(spawn.Slot), spawn.PickUnit, &_placed.Block->Cast),
                            .Place = Pose{place, Quat::Look(Flat(Tf().Position() - place))},
                            .GroundReach = 2.5f,
                            .Level = BlockSpawn::LevelFor(*_placed.Block, spawn.LevelUnit)},
                           BlockSpawn::Death::Remembered);
}

void DungeonAmbush::Validate(Checker& check) const {
  // The portal numbers in a plan index _portals directly, so the two have to agree.
  constexpr size_t Portals = 3, Statues = 2;
  check.Expect(_portals.size() == Portals, "needs three portals, out of which its plans send enemies");
  check.Expect(_statues.size() == Statues, "needs two statues, which its plans turn away");
}

void DungeonAmbush::Portal::Describe(Fields& f) {
  f("place", Place, Fill::Required);
  f("effect", Effect, Fill::Required);
}

void DungeonAmbush::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("trigger", _trigger, Fill::Required);
  f("barriers", _barriers);
  f("portals", _portals);
  f("statues", _statues);
  f("firstWaveDelay", _firstWaveDelay);
  f("waveGap", _waveGap);
  f("portalLead", _portalLead);
  f("portalLinger", _portalLinger);
}
