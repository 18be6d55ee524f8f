// The mace of the storm giant: a heavy blow calls down a bolt, on an enemy who shoots from afar if there is one.
#include "game/enemies/framework/enemy_leash.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/mechanics/effects/corpse_throw.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/follow_up/kept_weapon_hit.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/player.hpp"

namespace {
class UM_StormGiantMace_TyphonsBolt : public WeaponPower<class BoltTracker> {
 public:
  static constexpr Name TooltipKey = "storm-giant-typhons-bolt", PopupTextKey = "storm-giant-typhons-bolt-popup";

  float Range = 20;
  float DamageShare = 1;  // of the mace's physical damage
  float Cooldown = 3, StrikeDelay = 0.35f;
  AssetRef<Template> BoltVfx;
  float BoltVfxLifetime = 5;
  AssetRef<AudioEffect> ThunderSfx;

  static bool CanStrike(const Player& hero, const AI& enemy) {
    return MasteryTargeting::IsReachable(hero, enemy) && EnemyLeash::IsOnScreen(enemy);
  }
  Ref<AI> TargetOf(const Player& hero, AI& struck) const {
    auto nearest = [&](bool isRangedOnly) {
      return EnemyClass::NearestEnemy(hero.Tf().Position(), Range, &struck, [&](AI& enemy) {
        return (!isRangedOnly || EnemyClass::IsRanged(&enemy)) && CanStrike(hero, enemy);
      });
    };
    const Ref<AI> archer = nearest(true);
    return archer ? archer : nearest(false);
  }

  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(Range), Number(Cooldown))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("range", Range);
    f("damageShare", DamageShare);
    f("cooldown", Cooldown);
    f("strikeDelay", StrikeDelay);
    f("boltVfx", BoltVfx);
    f("boltVfxLifetime", BoltVfxLifetime);
    f("thunderSfx", ThunderSfx);
  }
};

class BoltTracker : public PairWeaponTrackerOf<UM_StormGiantMace_TyphonsBolt> {
  struct Bolt {
    Ref<AI> Target;
    Vec3 Place;
    int Damage = 0;
    Ref<MeleeWeapon> Blade;
  };

  void Begin() override { ListenToHeavyHits({this, &BoltTracker::OnHeavyHit}); }

  void OnHeavyHit(MeleeWeapon& blade, AI& struck) {
    if (IsCoolingDown() || _calledAttack == Attack()) return;
    _calledAttack = Attack();
    const Ref<AI> other = Data().TargetOf(Player(), struck);
    AI& target = other ? *other : struck;
    StartCooldown(Data().Cooldown);
    const bool isAlive = target.Health()->IsAlive();
    const int damage = isAlive ? KeptWeaponHit(&blade).On(target.Health(), Data().DamageShare) : 0;
    Strike({&target, target.Tf().Position(), damage, &blade}).Detach();
  }

  Task<> Strike(Bolt bolt) {
    if (Data().StrikeDelay > 0) co_await Wait::Seconds(Data().StrikeDelay, this);
    if (bolt.Target) bolt.Place = bolt.Target->Tf().Position();
    if (bolt.Target && bolt.Target->Health()->IsAlive() && bolt.Damage > 0) Hurt(bolt);
    MinotaurMechanicFx::PlaySfx(Data().ThunderSfx, bolt.Place);
    MinotaurMechanicFx::SpawnVfx(Data().BoltVfx, {bolt.Place, {}}, Data().BoltVfxLifetime);
  }
  void Hurt(const Bolt& bolt) {
    constexpr float Above = 3;
    FollowUpHit hit{.Damage = bolt.Damage, .IsUnblockable = true};
    const Vec3 push = CorpseThrow().Along(bolt.Place - Tf().Position());
    if (bolt.Blade)
      hit.Extra.Add(Make<WeaponBlow>(bolt.Blade, bolt.Place + Vec3::Up * Above,
                                     WeaponBlow::Look{.CorpsePush = push, .PlaysSound = false}));
    DealFollowUp(bolt.Target->Health(), std::move(hit));
    TrySay(bolt.Target, Data().PopupTextKey);
  }

  int _calledAttack = -1;
};
}  // namespace
REGISTER_TYPE(UM_StormGiantMace_TyphonsBolt);
