/*
 * Plays a ceiling fall once, as a coroutine: warn, drop the rock, land, then strike. Initialize
 * must come first, since it derives the key under which fallenRoofs remembers the fall, and
 * restores the look of a piece that is already down. Fall and FallByPlayer start FallAsync
 * detached, and _fired turns away repeats.
 */
#include "game/dungeons/traps/dungeon_roof_fall.hpp"

#include <set>

#include "engine/tween/transform_tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/dungeons/logic/layout/block_guids.hpp"
#include "game/dungeons/run/dungeon_run_events.hpp"
#include "game/dungeons/run/per_run_store.hpp"
#include "game/dungeons/traps/dungeon_trap_marker.hpp"
#include "game/dungeons/traps/trap_strike.hpp"
#include "game/quests/scripts/damage_trigger.hpp"

REGISTER_TYPE(DungeonRoofFall);

static PerRunStore<std::set<Guid>> fallenRoofs;

TrapKind DungeonRoofFall::TrapKind() const {
  const auto marker = Find<DungeonTrapMarker>();
  return marker ? marker->Kind() : ::TrapKind::Stalactite;
}

void DungeonRoofFall::Initialize(const PlacedDungeonBlock& block) {
  _stateGuid = BlockGuids::Scoped(block.BlockGuid, _guid);
  _fired = fallenRoofs->contains(_stateGuid);
  if (_rock) _rock->Object().SetActive(false);
  if (_hit) _hit->Object().SetActive(false);
  Show(_dust, false);
  Show(_mound, _fired);
  Show(_hint, !_fired);
}

Task<> DungeonRoofFall::FallAsync(bool byPlayer) {
  // Set before the first wait, so a second call during the warning ends here instead of dropping
  // the rock twice.
  if (std::exchange(_fired, true)) co_return;
  fallenRoofs->insert(_stateGuid);
  OnFalling();
  if (const auto marker = Find<DungeonTrapMarker>()) DungeonRunEvents::TrapTriggered(*marker, byPlayer);

  Show(_dust, true);
  SoundManager::PlaySfx(Tf().Position(), _crackSfx);
  co_await Wait::Seconds(_warning, this);
  // With the default times the blow lands 0.8 + 0.35 = 1.15 s after the start; without a rock it
  // lands right after the warning.
  if (_rock) co_await DropRock();
  Land();
  co_await StrikeWith(*this, _hit, _hitSeconds);
}

Task<> DungeonRoofFall::DropRock() {
  _rock->SetLocalPosition({0, _height, 0});
  _rock->Object().SetActive(true);
  // InQuad speeds up from rest like a real fall: halfway through the time, the rock has covered a
  // quarter of the height, 1.5 of 6.
  co_await Tweens::MoveLocal(*_rock, {}, _fallTime).Ease(Ease::InQuad).TieTo(this).Done(this);
  // The rock may have been destroyed during the wait.
  if (_rock) _rock->Object().SetActive(false);
}

void DungeonRoofFall::Land() {
  constexpr double ImpactSeconds = 4;
  Show(_hint, false);
  Show(_mound, true);
  Show(_dust, false);
  SoundManager::PlaySfx(Tf().Position(), _impactSfx);
  Effects::Play(_impact, {Tf().Position(), {}}, ImpactSeconds);
}

void DungeonRoofFall::Show(Ref<SceneObject> object, bool shown) {
  if (object) object->SetActive(shown);
}

void DungeonRoofFall::AddTo(BlockMetadata& block, const BakedPlace& place) const {
  block.Traps.push_back(
      {.Guid = _guid.ToString(), .Kind = TrapKind(), .KeepChain = place.KeepChain, .HitsEnemies = HitsEnemies()});
}

void DungeonRoofFall::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("rock", _rock);
  f("mound", _mound);
  f("hit", _hit);
  f("dust", _dust);
  f("hint", _hint);
  f("impact", _impact);
  f("crackSfx", _crackSfx);
  f("impactSfx", _impactSfx);
  f("warning", _warning);
  f("height", _height);
  f("fallTime", _fallTime);
  f("hitSeconds", _hitSeconds);
}
