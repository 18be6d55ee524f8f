#include "game/combat/statuses/reactions.hpp"

#include "engine/assets/assets.hpp"
#include "game/combat/damage/damage_origin.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/combat/health/health.hpp"
#include "game/combat/statuses/skin_effects.hpp"
#include "game/combat/statuses/status_notice.hpp"
#include "game/enemies/framework/faction.hpp"
#include "game/enemies/framework/melee_attacker.hpp"

namespace {
constexpr double ShockVfxSeconds = 2, BlastSeconds = 10;
constexpr int OutburstHits = 3;
constexpr double OutburstSeconds = 0.5;

// What differs between a burn-out and a frostbite.
struct Outburst {
  StatusNotice Notice;
  std::string_view SkinEffect;
  DamageType Impact, Status;
  bool BlastsAtAnchor;  // false: at the victim's feet
};
constexpr Outburst BurnOut{StatusNotice::Burnout, "burn-out-vfx", DamageType::Fire, DamageType::Burn, true};
constexpr Outburst Frostbite{StatusNotice::Frostbite, "frostbite-vfx", DamageType::Cold, DamageType::Freeze, false};

// A reaction begins in a callback of the status that is just starting. A hit may start or stop this status again, so
// hits wait for the next frame.
Task<> Shock(Ref<SceneObject> body, Reactions::UsedUp used) {
  const Pose anchor{StatusNotice::AnchorOf(*body), body->Tf().Rotation()};
  co_await Effects::Play("electro-shock-vfx", anchor, ShockVfxSeconds);
  co_await Wait::NextFrame(body);
  if (const auto health = body->Find<Health>())
    health->TakeDamage(RoundToInt(used.Damage()), nullptr, {DamageType::Electro, used.Cause});
}

LayerMask OwnSideOf(const SceneObject& body) {
  const auto side = body.Find<IFactionProvider>();
  return (side ? side->Faction().Enemies() : Faction::Monsters).AttackLayersExplosionMask();
}

Task<> Erupt(Outburst kind, Ref<SceneObject> body, Ref<ADot> element, Reactions::UsedUp used) {
  const Vec3 position = kind.BlastsAtAnchor ? StatusNotice::AnchorOf(*body) : body->Tf().Position();
  const int damagePerHit = RoundToInt(used.Damage() / OutburstHits);
  const DamagePair spreading{kind.Status, std::max(1, CeilToInt(used.DamagePerSecond)),
                             CeilToInt(element->RemainingDuration())};
  const LayerMask ownSide = OwnSideOf(*body);
  kind.Notice.Unlock(*body);
  kind.Notice.Say(*body);
  kind.Notice.PlaySound(position);
  co_await SkinEffects::Burst(std::string(kind.SkinEffect), body);

  co_await Wait::NextFrame(body);
  const Ref<SceneObject> blast = co_await Effects::Play("burn-out-attacker", position, BlastSeconds);
  MeleeAttacker& attacker = *blast->Find<MeleeAttacker>();
  attacker.Damages = {{kind.Impact, damagePerHit}, spreading};
  attacker.SetTargetLayers(ownSide);
  attacker.Initialize();
  attacker.HitColliders({.CustomData = used.Cause});

  co_await Wait::NextFrame(body);
  for (int hit = 0; hit < OutburstHits; ++hit) {
    body->Find<Health>()->TakeDamage(damagePerHit, nullptr, {kind.Impact, used.Cause});
    co_await Wait::Seconds(OutburstSeconds / OutburstHits, body);
  }
  if (element) element->Stop();  // his own blast may have started it again
}
}  // namespace

std::optional<Reactions::UsedUp> Reactions::UseUp(ADot& first, ADot& second) {
  if (!first.IsActive() || !second.IsActive()) return std::nullopt;
  const float strength = first.Duration() > 0 ? first.DamagePerSecond : first.ImposeDamage;
  const UsedUp used{std::max(0.f, first.RemainingDuration() + second.RemainingDuration()), strength,
                    DamageOrigin::CauseOf({&first, &second})};
  first.Stop();
  second.Stop();
  return used;
}

bool Reactions::TryShock(SceneObject& body, ADot& electriciable, ADot& wet) {
  const auto used = UseUp(electriciable, wet);
  if (!used) return false;
  StatusNotice::Shocked.Unlock(body);
  StatusNotice::Shocked.PlaySound(body.Tf().Position());
  Shock(&body, *used).Detach();
  return true;
}

void Reactions::TryBurnOut(SceneObject& body, ADot& flammable, ADot& windable) {
  if (const auto used = UseUp(flammable, windable)) Erupt(BurnOut, &body, &flammable, *used).Detach();
}

void Reactions::TryFrostbite(SceneObject& body, ADot& freezable, ADot& windable) {
  if (const auto used = UseUp(freezable, windable)) Erupt(Frostbite, &body, &freezable, *used).Detach();
}

Task<> Reactions::SpawnSteamFx(Ref<SceneObject> body) {
  StatusNotice::Extinguished.Unlock(*body);
  if (co_await SkinEffects::Burst("SteamSpriteRendererFx", body))
    StatusNotice::Extinguished.PlaySound(body->Tf().Position());
}
