/*
 * When the hero sets off the trigger, Crumble shakes the slab for `Delay` seconds, then turns off
 * its colliders, opens the gap and lets it sink. The fall is kept among the run's flags, so
 * Initialize can start with the slab gone and the gap open.
 */
#include "game/dungeons/echoes/quarry/echoes_crumbling_lip.hpp"

#include "engine/navigation/nav_piece.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/physics/collider.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/echoes/echoes_run_flags.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"

REGISTER_TYPE(EchoesCrumblingLip);

void EchoesCrumblingLip::AddTo(BlockMetadata& block, const BakedPlace& place) const {
  block.Traps.push_back({.Guid = _guid.ToString(), .Kind = TrapKind::CrumblingLip, .KeepChain = place.KeepChain});
}

void EchoesCrumblingLip::Initialize(const PlacedDungeonBlock& placed) {
  _key = EchoesRunFlags::Key(placed, _guid, "crumbled");
  _isCrumbling = EchoesRunFlags::Get(_key).has_value();
  if (!_isCrumbling) return;
  _slab->Object().SetActive(false);
  OpenGap();
}

void EchoesCrumblingLip::OnCreated() { _step->Activator.Activated.Add(this, &EchoesCrumblingLip::Crumble); }

Task<> EchoesCrumblingLip::Crumble() {
  constexpr Vec3 Strength{0.05f, 0.03f, 0.05f};
  // Set before the first wait, so another step on the slab doesn't start a second fall.
  if (std::exchange(_isCrumbling, true)) co_return;
  SoundManager::PlaySfx(_slab->Position(), _crackSfx);
  if (_dust) _dust->Play();
  co_await Tweens::ShakePosition(*_slab, Strength, Delay, {.Swings = 30, .FadesOut = false}).Done(this);

  // Stored only after the shake: a slab that is initialized again before this is whole.
  EchoesRunFlags::Set(_key, {_slab->Position(), _slab->Rotation()});
  constexpr bool AlsoInactive = true;
  // The colliders go before the slab moves, so the hero drops by himself instead of riding it
  // down.
  for (const auto collider : _slab->FindAllBelow<Collider>(AlsoInactive)) collider->SetEnabled(false);
  OpenGap();
  SoundManager::PlaySfx(_slab->Position(), _fallSfx);
  // The slab vanishes about 1.7 seconds after the step: 0.8 of shaking and 0.9 of falling.
  co_await Tweens::Move(*_slab, _slab->Position() - Vec3::Up * DropDepth, DropSeconds).Ease(Ease::InQuad).Done(this);
  _slab->Object().SetActive(false);
}

void EchoesCrumblingLip::OpenGap() const {
  if (_gap) _gap->SetEnabled(true);
}

void EchoesCrumblingLip::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("slab", _slab, Fill::Required);
  f("step", _step, Fill::Required);
  f("gap", _gap);
  f("dust", _dust);
  f("crackSfx", _crackSfx);
  f("fallSfx", _fallSfx);
}
