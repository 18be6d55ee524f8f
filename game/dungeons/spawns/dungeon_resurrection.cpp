/*
 * Lets the enemies of a block rise again until their urn is broken. Watch listens for a body's
 * death, OnBodyDied asks the ResurrectionState what follows, and RiseLater and Rise spawn a new
 * body, which is watched in turn. Breaking the urn ends this circle and lays the fallen. The state
 * is kept by block for the run, outside the component, so it outlives the loaded room.
 */
#include "game/dungeons/spawns/dungeon_resurrection.hpp"

#include <map>

#include "game/audio/sound_manager.hpp"
#include "game/combat/health/health.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/dungeons/blocks/pieces/dungeon_hero_only_damage.hpp"
#include "game/dungeons/run/current_stage.hpp"
#include "game/dungeons/run/dungeon_run_events.hpp"
#include "game/dungeons/run/per_run_store.hpp"
#include "game/dungeons/spawns/block_spawn.hpp"
#include "game/dungeons/traps/rules/dungeon_hit_feedback.hpp"

REGISTER_TYPE(DungeonResurrection);

namespace {
PerRunStore<std::map<Guid, std::shared_ptr<ResurrectionState>>> resurrectionStates;  // by block

// Returns the block's earlier state, so a broken urn stays broken when the room is loaded again.
// If the number of slots has changed, the old state no longer fits and a fresh one replaces it.
std::shared_ptr<ResurrectionState> ResurrectionStateOf(const Guid& block, int slots) {
  auto& state = (*resurrectionStates)[block];
  if (!state || state->Slots() != slots) state = std::make_shared<ResurrectionState>(slots);
  return state;
}
}  // namespace

void DungeonResurrection::Initialize(const PlacedDungeonBlock& block) {
  _block = block.Block;
  _state = ResurrectionStateOf(block.BlockGuid, int(_risers.size()));
  _urnHp = ResurrectionState::UrnHitPoints(CurrentStage::Floor());
  _urnHpApplied = false;
  ShowUrn();

  _risenHolders.resize(_risers.size());
  // Initialize may run more than once, so the subscriptions of the last run are dropped before new
  // ones are made.
  _spawnSubscriptions.clear();
  for (int slot = 0; slot < _state->Slots(); ++slot) {
    const auto riser = _risers[size_t(slot)];
    if (!riser) continue;
    _spawnSubscriptions.push_back(
        riser->Spawned.Subscribe(this, [this, slot](SceneObject& body) { Watch(&body, slot, false); }));
    // Covers a riser that spawned before the subscription. If there is no body yet, Watch does
    // nothing.
    Watch(riser->SpawnedInstance, slot, false);
  }

  // exchange gives the old value, so only the first call goes on. Later ones would add a second
  // death handler to the urn and start the pending rises twice.
  if (std::exchange(_initialized, true)) return;
  if (_urn) {
    _urn->Death.Add(this, [this](const DamageTakenEventArgs&) { OnUrnDeath(); });
    DungeonHeroOnlyDamage::Protect(*_urn);  // the dead don't break what raises them
  }
  for (int slot : _state->Reload()) RiseLater(slot).Detach();
}

// Sets the urn's hit points in its first frame.
void DungeonResurrection::OnFrame() {
  // _state is null until Initialize has run, so _initialized is tested before it is used. The hit
  // points are set once, as repeating it would heal the urn every frame.
  if (_urnHpApplied || !_initialized || !_urn || _state->UrnBroken()) return;
  _urn->SetMaxValue(_urnHp);
  _urn->SetValue(_urnHp);
  _urnHpApplied = true;
}

void DungeonResurrection::ShowUrn() {
  const bool isBroken = _state->UrnBroken();
  if (_urnIntact) _urnIntact->SetActive(!isBroken);
  if (_urnGlow) _urnGlow->SetActive(!isBroken);
  if (_urnBroken) _urnBroken->SetActive(isBroken);
}

void DungeonResurrection::Watch(Ref<SceneObject> body, int slot, bool risen) {
  const auto health = body ? body->Find<Health>() : nullptr;
  if (!health) return;
  // Held before the check for life below, since a body that is already dead may be laid at once.
  if (!risen) DungeonRunEvents::HoldSlot(SlotGuid(slot));
  auto onDeath = [this, body, slot, risen] {
    if (risen) DungeonRunEvents::ForgetEnemy(body);
    OnBodyDied(slot);
  };
  if (health->IsAlive())
    health->Death.Add(this, [onDeath](const DamageTakenEventArgs&) { onDeath(); });
  else
    onDeath();  // the enemy may have been killed while it was being spawned
}

void DungeonResurrection::OnBodyDied(int slot) {
  switch (_state->RegisterDeath(slot)) {
    case RiserDeath::Laid: Lay(slot); break;
    case RiserDeath::RisesLater: RiseLater(slot).Detach(); break;
    case RiserDeath::Ignored: break;
  }
}

Task<> DungeonResurrection::RiseLater(int slot) {
  co_await Wait::Seconds(_riseDelay, this);
  // The state is asked again after the delay, because the urn may have been broken while the enemy
  // was waiting.
  if (_state->TryRise(slot)) Rise(slot, _state->RisesOf(slot));
}

void DungeonResurrection::Rise(int slot, int rise) {
  const auto riser = _risers[size_t(slot)];
  if (!riser) return;
  // A slot has one risen holder at a time, so the one from the last rise goes before the next is
  // made.
  if (auto& earlier = _risenHolders[size_t(slot)]) earlier->Destroy();

  // The key holds slot and rise, so each rise has its own: the second rise of slot 0 ends in
  // ":rise:0:2".
  const auto spawner = BlockSpawn::Ready(Tf(), _block,
                                         {.Name = fmt::format("[rise {}.{}]", slot, rise),
                                          .Key = fmt::format("{}:rise:{}:{}", _guid.ToString(), slot, rise),
                                          .Fallen = riser,
                                          .Place = BlockSpawn::At(&riser->Tf())},
                                         BlockSpawn::Death::Forgotten);
  if (!spawner) return;
  _risenHolders[size_t(slot)] = &spawner->Object();
  spawner->Overrides.Set({.Name = "skeleton-appear-from-ground"});
  // Added before SpawnAsync, so that the new body can't appear unwatched.
  spawner->Spawned.Add(this, [this, slot](SceneObject& body) { Watch(&body, slot, true); });
  spawner->SpawnAsync();

  // The list of effects may be shorter than the list of risers; the slots beyond it rise without
  // one.
  if (const auto effect = size_t(slot) < _riseEffects.size() ? _riseEffects[size_t(slot)] : nullptr) {
    // An effect still active from an earlier rise is switched off first, so that switching it on
    // starts it anew.
    effect->SetActive(false);
    effect->SetActive(true);
  }
  SoundManager::PlaySfx(riser->Tf().Position(), _riseSfx);
}

void DungeonResurrection::OnUrnDeath() {
  if (_state->UrnBroken()) return;
  // BreakUrn changes the state and names the slots to lay. ShowUrn reads that state, so it has to
  // follow.
  for (int slot : _state->BreakUrn()) Lay(slot);
  ShowUrn();
  SoundManager::PlaySfx(_urn->Tf().Position(), _brokenSfx);
  DungeonHitFeedback::Play(_brokenVfxAddress, "", _urn->Tf().Position() + Vec3::Up);
}

// Goes through the urn's own death, so that OnUrnDeath does the rest as it would after a hit.
void DungeonResurrection::BreakUrn() {
  if (_urn && _urn->IsAlive()) _urn->Kill();
}

// The run counts this enemy as done with: it won't rise again.
void DungeonResurrection::Lay(int slot) {
  // Watch holds a slot only once a body with Health has appeared, so the slot is held here before
  // it is resolved.
  DungeonRunEvents::HoldSlot(SlotGuid(slot));
  DungeonRunEvents::SlotResolved(SlotGuid(slot), SlotResolveReason::Cleansed);
}

// Reads the GUID from the riser at each call, because DungeonEnemyAsyncSpawner replaces it when it
// initialises. A slot out of range or without a riser gives an empty GUID.
Guid DungeonResurrection::SlotGuid(int slot) const {
  const bool isThere = _state->InRange(slot) && _risers[size_t(slot)];
  return isThere ? _risers[size_t(slot)]->Guid : Guid();
}

void DungeonResurrection::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("risers", _risers);
  f("riseEffects", _riseEffects);
  f("urn", _urn);
  f("urnIntact", _urnIntact);
  f("urnBroken", _urnBroken);
  f("urnGlow", _urnGlow);
  f("riseDelay", _riseDelay);
  f("riseSfx", _riseSfx);
  f("brokenSfx", _brokenSfx);
  f("brokenVfxAddress", _brokenVfxAddress);
}

DEBUG_COMMAND(&DungeonResurrection::BreakUrn,
              {.Prefix = "dungeon", .Description = "Break the urn that raises the dead"});
