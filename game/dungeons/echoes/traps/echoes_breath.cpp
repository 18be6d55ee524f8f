/*
 * Runs an endless cycle of rest, hiss, rise, poison and sinking, started once by `Initialize`. The
 * vapour's height is tweened by `Scale`, and damage is dealt in ticks by `Poison` between the rise
 * and the sinking, so vapour that is still moving doesn't hurt. Apart from the cycle, the
 * component subscribes to the revive zones while it is enabled and answers from the same box that
 * `Hurt` uses.
 */
#include "game/dungeons/echoes/traps/echoes_breath.hpp"

#include "engine/particles/particle_system.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/character/character_base.hpp"
#include "game/dungeons/echoes/echoes_crush.hpp"
#include "game/dungeons/hooks/dungeon_revive_point.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_breath_rules.hpp"
#include "game/dungeons/run/current_stage.hpp"
#include "game/enemies/giants/marble_statue_ai.hpp"

REGISTER_TYPE(EchoesBreath);

static constexpr float FlatVapour = 0.001f;

void EchoesBreath::Initialize(const PlacedDungeonBlock&) {
  // A second call would start another loop, and the two would overlap.
  if (std::exchange(_isRunning, true)) return;
  if (_vapour) _vapour->SetLocalScale({_vapour->LocalScale().X, FlatVapour, _vapour->LocalScale().Z});
  // The first rest depends on the floor, and the loop then repeats the same length.
  BreatheOnAndOn(EchoesBreathRules::Rest(CurrentStage::Floor())).Detach();
}

void EchoesBreath::OnEnabled() { _zone = DungeonRevivePoint::Zones.Subscribe(this, &EchoesBreath::ExcludesRevive); }

Task<> EchoesBreath::BreatheOnAndOn(double rest) {
  while (true) {
    co_await Wait::Seconds(rest, this);
    if (_ventPuff) _ventPuff->Play();
    SoundManager::PlaySfx(Tf().Position(), _hissSfx);
    co_await Wait::Seconds(EchoesBreathRules::HissLead, this);

    for (const auto& particles : _breathParticles)
      if (particles) particles->Play();
    SoundManager::PlaySfx(Tf().Position(), _breathSfx);
    co_await Scale(1);
    co_await Poison();
    for (const auto& particles : _breathParticles)
      if (particles) particles->Stop();
    co_await Scale(FlatVapour);
  }
}

Task<> EchoesBreath::Poison() {
  _isUp = true;
  // Clears the flag even if the task ends during a wait, so `IsUp` can't stay true.
  const Finally down{[this] { _isUp = false; }};
  // Hurts at the start of each tick. A hold of 2 s with ticks of 0.5 s would hurt at 0, 0.5, 1 and
  // 1.5 s.
  for (float held = 0; held < EchoesBreathRules::HoldSeconds; held += EchoesBreathRules::Tick) {
    Hurt();
    co_await Wait::Seconds(EchoesBreathRules::Tick, this);
  }
}

Task<> EchoesBreath::Scale(float height) {
  // Without a vapour there is no rise to wait for, and the poison starts at once.
  if (!_vapour) co_return;
  const Vec3 scale = _vapour->LocalScale();
  co_await Tweens::Scale(*_vapour, {scale.X, height, scale.Z}, EchoesBreathRules::RiseSeconds)
      .Ease(Ease::InOutSine)
      .Done(this);
}

void EchoesBreath::Hurt() const {
  if (!_area) return;
  const Transform& place = _area->Tf();
  EchoesCrush::Victims inside;
  // The collider's centre is in local space and its size is unscaled, so both are converted. The
  // box takes half extents, hence the division by 2.
  EchoesCrush::Collect({place.ToWorld(_area->Center()), _area->Size() * place.Scale() / 2, place.Rotation()}, inside);
  for (const Ref<Health>& health : inside.All())
    if (health) Breathe(*health);
}

void EchoesBreath::Breathe(Health& health) const {
  const auto character = health.FindAbove<CharacterBase>();
  // Health without a character above it is spared as well.
  if (!character || character->IsUndead() || character->Find<MarbleStatueAI>()) return;
  // The damage is worked out from the victim's maximum health for one tick, so it must be dealt
  // once per tick.
  const int damage = EchoesBreathRules::Damage(health.MaxValue(), EchoesBreathRules::Tick);
  Tags hit{DamageType::Poison};
  // Must come before the tags are moved into `TakeDamage`.
  EchoesCrush::Credit(_marker, health, hit);
  health.TakeDamage(damage, nullptr, std::move(hit));
}

bool EchoesBreath::ExcludesRevive(Vec3 point) const {
  if (!_area) return false;
  const Vec3 scale = _area->Tf().Scale();
  // The offset is taken along the box's own axes and then scaled to world units. At scale 2, a
  // point 1 local unit from the centre is 2 m away, and is compared with half the scaled size.
  return EchoesBreathRules::InReviveExclusion((_area->Tf().ToLocal(point) - _area->Center()) * scale,
                                              _area->Size() * scale / 2);
}

void EchoesBreath::Describe(Fields& f) {
  f("marker", _marker, Fill::Self);
  f("area", _area);
  f("vapour", _vapour);
  f("breathParticles", _breathParticles);
  f("ventPuff", _ventPuff);
  f("hissSfx", _hissSfx);
  f("breathSfx", _breathSfx);
}
