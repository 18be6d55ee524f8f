/*
 * Runs one eruption at a time, whether the plate or a caller of the public Fire starts it.
 * FireAsync holds the order: warning, burst, soaking, strike, rest. _busy spans all of it, so
 * presses in between are dropped, not queued. The plate has no effect until Initialize has
 * subscribed to it.
 */
#include "game/dungeons/cave/hewn_cave_geyser.hpp"

#include "engine/particles/particle_system.hpp"
#include "engine/physics/physics.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/character/character_base.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/dungeons/run/dungeon_run_events.hpp"
#include "game/dungeons/traps/dungeon_trap_marker.hpp"
#include "game/dungeons/traps/trap_strike.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/quests/scripts/damage_trigger.hpp"

REGISTER_TYPE(HewnCaveGeyser);

void HewnCaveGeyser::Initialize(const PlacedDungeonBlock&) {
  if (_bubbles) _bubbles->SetActive(false);
  if (_hit) _hit->Object().SetActive(false);
  if (_plate) _pressing = _plate->Activator.Activated.Subscribe(this, &HewnCaveGeyser::OnPlatePressed);
}

void HewnCaveGeyser::Fire(bool byPlayer) {
  if (!_busy && Running()) FireAsync(byPlayer).Detach();
}

Task<> HewnCaveGeyser::FireAsync(bool byPlayer) {
  constexpr double hitSeconds = 0.25;
  // Clears the flag whichever way the coroutine ends, an exception included, so that the vent can
  // fire again.
  const Finally ready{[this] { _busy = false; }};
  _busy = true;
  Warn(byPlayer);
  co_await Wait::Seconds(HewnCaveGeyserBurst::Warning, this);
  Burst();
  Soak();
  co_await StrikeWith(*this, _hit, hitSeconds);
  co_await Wait::Seconds(HewnCaveGeyserBurst::Rearm, this);
}

void HewnCaveGeyser::Warn(bool byPlayer) {
  constexpr float dip = -0.04f;
  constexpr double dipSeconds = 0.12;
  if (const auto marker = Find<DungeonTrapMarker>()) DungeonRunEvents::TrapTriggered(*marker, byPlayer);
  SoundManager::PlaySfx(Tf().Position(), _clickSfx);
  SoundManager::PlaySfx(Tf().Position(), _hissSfx);
  if (_bubbles) _bubbles->SetActive(true);
  if (!_plateTop) return;
  const Vec3 top = _plateTop->LocalPosition();
  // The dip is an absolute local height, not an offset: a top that rests at 0 goes to -0.04 and
  // back.
  Tweens::MoveLocal(*_plateTop, {top.X, dip, top.Z}, dipSeconds).Yoyo(2).TieTo(this);
}

void HewnCaveGeyser::Burst() {
  constexpr float aboveFloor = 0.15f;
  constexpr double burstSeconds = 4;
  if (_bubbles) _bubbles->SetActive(false);
  SoundManager::PlaySfx(Tf().Position(), _burstSfx);
  if (_column) _column->Play();
  Effects::Play(_burst, {Tf().Position() + Vec3::Up * aboveFloor, {}}, burstSeconds);
}

void HewnCaveGeyser::Soak() {
  _soaked.clear();
  // The centre lies 1 above the vent, so the sphere reaches 3.5 up and 1.5 down, and about 2.3
  // sideways at the height of the vent itself.
  const int count = Physics::Overlap(Shape::Sphere(HewnCaveGeyserBurst::Radius), {Tf().Position() + Vec3::Up}, _overlap,
                                     _soaks, Triggers::Ignore);
  for (int i = 0; i < count; ++i) {
    const auto character = _overlap[size_t(i)]->FindAbove<CharacterBase>();
    // A character can have several colliders in the sphere, so the list makes sure that one burst
    // soaks it once.
    if (!character || Contains(_soaked, character)) continue;
    _soaked.push_back(character);
    Guarded(this, [&] { character->Implementation(IWet()).TryStart(0, 0, HewnCaveGeyserBurst::WetSeconds); });
  }
}

void HewnCaveGeyser::Describe(Fields& f) {
  f("plate", _plate);
  f("plateTop", _plateTop);
  f("hit", _hit);
  f("bubbles", _bubbles);
  f("burst", _burst);
  f("column", _column);
  f("clickSfx", _clickSfx);
  f("hissSfx", _hissSfx);
  f("burstSfx", _burstSfx);
  f("soaks", _soaks);
}
