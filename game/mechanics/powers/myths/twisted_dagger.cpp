#include "game/mechanics/powers/myths/twisted_dagger.hpp"

#include "game/combat/projectiles/projectile.hpp"
#include "game/mechanics/effects/effect_pool.hpp"
#include "game/mechanics/effects/lightning_line.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/follow_up/kept_weapon_hit.hpp"
#include "game/player/player.hpp"

void UM_TwistedDagger_ThyestesScheme::Describe(Fields& f) {
  PairWeaponMechanic::Describe(f);
  f("radius", Radius);
  f("minShare", MinShare);
  f("flashVfx", FlashVfx);
  f("flashVfxLifetime", FlashVfxLifetime);
  f("lightning", Lightning);
  f("lightningChestHeight", LightningChestHeight);
}

Vec3 UM_TwistedDagger_ThyestesScheme::BladePointOf(const EnemyKill& kill) const {
  const Ref<SceneObject> damager = kill.Hit.Damager;
  if (damager && damager->Find<Projectile>()) return damager->Tf().Position();
  if (const auto blade = BladeOf(kill).As<MeleeWeapon>()) return blade->TipPosition();
  return kill.Enemy->Tf().Position() + Vec3::Up;
}

Vec3 UM_TwistedDagger_ThyestesScheme::ChestOf(const AI& enemy) const {
  return enemy.Tf().Position() + Vec3::Up * LightningChestHeight;
}

class SchemeTracker : public PairWeaponTrackerOf<UM_TwistedDagger_ThyestesScheme> {
 public:
  void OnFrame() override {
    if (_lightnings) _lightnings->Tick();
  }

 private:
  void Begin() override {
    if (Data().Lightning) _lightnings = std::make_unique<EffectPool>(Data().Lightning);
    OnEnd([this] { _lightnings.reset(); });
    _log = CreateDamageLog({this, [this](const DamageTakenEventArgs& hit) {
                              return hit.ValidationArgs && Data().IsDealtBy(*hit.ValidationArgs);
                            }});
    Player().OutgoingDamageValidation.Add(HandlerPlace::Judge, this, &SchemeTracker::RememberHealth);
    ListenToKills({this, &SchemeTracker::OnKill});
  }

  void RememberHealth(DamageValidationEventArgs& hit) {
    if (hit.Sender && FollowUpHits::CountsAsHit(hit) && Data().IsDealtBy(hit))
      hit.CustomData.Add(UM_TwistedDagger_ThyestesScheme::HealthBeforeHit{hit.Sender->Value()});
  }

  void OnKill(const EnemyKill& kill) {
    const auto* before = kill.Hit.CustomData().Get<UM_TwistedDagger_ThyestesScheme::HealthBeforeHit>();
    if (!before || !kill.Enemy) return;
    const Vec3 place = kill.Enemy->Tf().Position();
    const Ref<AI> next = EnemyClass::NearestEnemy(place, Data().Radius, kill.Enemy);
    if (!next) return;
    Carry(kill, before->Value, *next->Health());
    TrySay(next, Data().PopupTextKey);
    FlashLightning(Data().BladePointOf(kill), Data().ChestOf(*next));
    const Vec3 way = next->Tf().Position() - place;
    const Quat towards = way == Vec3::Zero ? Quat::Identity : Quat::Look(way);
    MinotaurMechanicFx::SpawnVfx(Data().FlashVfx, {place + way / 2, towards}, Data().FlashVfxLifetime);
  }

  // Deals the damage that the kill had left over, or a share of what the dagger dealt if that is more. After a
  // finisher, whose damage says nothing about the dagger, the share is of what the dagger would deal to `next`.
  void Carry(const EnemyKill& kill, int healthBefore, HealthBase& next) {
    const bool isExecution = FollowUpHits::IsExecution(kill.Hit.CustomData());
    const int excess = Data().Excess(kill.Hit.Damage, healthBefore);
    const int share = isExecution ? KeptWeaponHit(Data().BladeOf(kill).As<MeleeWeapon>()).On(&next, Data().MinShare)
                                  : FollowUpHits::ShareOf(_log->ThisFrame(kill.Hit.Sender), Data().MinShare);
    DealFollowUp(&next, {.Damage = std::max(excess, share),
                         .Type = FollowUpHits::TypeOf(kill.Hit.CustomData()),
                         .IsExact = !isExecution || excess >= share,
                         .IsUnblockable = true});
  }

  void FlashLightning(Vec3 from, Vec3 to) {
    constexpr float Margin = 0.1f;
    if (!_lightnings) return;
    const float life = Data().Lightning->Get<LightningLine>()->Life();
    const Ref<SceneObject> line = _lightnings->Play({from, {}}, {.Lifetime = life + Margin});
    if (const auto lightning = line ? line->Find<LightningLine>() : nullptr) lightning->Strike(from, to);
  }

  std::unique_ptr<HitDamageLog> _log;
  std::unique_ptr<EffectPool> _lightnings;
};
REGISTER_TYPE(UM_TwistedDagger_ThyestesScheme);
