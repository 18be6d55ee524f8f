// Tooth and fangs: when the hero kills an enemy, a snare snaps shut on the nearest other one that isn't big. Bosses
// don't count as big.
#include "game/masteries/mastery_targeting.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/enemy_reactions.hpp"
#include "game/mechanics/enemies/timed_enemy_states.hpp"
#include "game/mechanics/follow_up/kept_weapon_hit.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/powers/myths/twisted_dagger.hpp"
#include "game/player/player.hpp"

namespace {
class UM_ToothFangs_FangedSnare : public WeaponPower<class SnareTracker> {
 public:
  static constexpr Name TooltipKey = "toothfangs-fanged-snare", PopupTextKey = "toothfangs-fanged-snare-popup";

  float Radius = 4;  // around the killed enemy
  float BiteDamageShare = 1.5f;
  float RootDuration = 1;
  AssetRef<Template> JawsVfx;
  float JawsVfxLifetime = 3;
  AssetRef<AudioEffect> BiteSfx;

  struct Bite {  // a tag of the bite's hit: if that kills, the next bite deals the same damage
    int Damage = 0;
  };

  Ref<AI> PreyOf(Ref<AI> victim) const {
    if (!victim) return nullptr;
    const Vec3 at = victim->Tf().Position();
    return EnemyClass::NearestEnemy(at, Radius, victim, [&](AI& enemy) {
      return !EnemyClass::IsBig(&enemy) && MasteryTargeting::IsLevel(at, enemy.Tf().Position());
    });
  }
  int BiteOf(const Player& player, const EnemyKill& kill, AI& prey) const {
    const Tags& hit = kill.Hit.CustomData();
    if (const Bite* last = hit.Get<Bite>()) return last->Damage;
    if (const auto weapon = WeaponOf(kill)) return KeptWeaponHit(weapon).On(prey.Health(), BiteDamageShare);
    const bool isExecution = FollowUpHits::IsExecution(hit);
    const float blow = isExecution ? float(FollowUpHits::AverageHit(player)) : KillingNumber(kill);
    return FollowUpHits::ShareOf(blow, BiteDamageShare);
  }
  static float KillingNumber(const EnemyKill& kill) {
    const int most = kill.Hit.Sender ? kill.Hit.Sender->MaxValue() : 0;
    return most > 0 ? std::min(kill.Hit.Damage, float(most)) : kill.Hit.Damage;
  }
  static DamageType TypeOf(const EnemyKill& kill) {
    const auto weapon = WeaponOf(kill);
    return weapon ? FollowUpHits::MainTypeOf(weapon) : FollowUpHits::TypeOf(kill.Hit.CustomData());
  }
  static Ref<MeleeWeapon> WeaponOf(const EnemyKill& kill) {
    return UM_TwistedDagger_ThyestesScheme::WeaponOf(kill.Hit.Damager);
  }

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Percent(BiteDamageShare), Number(RootDuration))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("radius", Radius);
    f("biteDamageShare", BiteDamageShare);
    f("rootDuration", RootDuration);
    f("jawsVfx", JawsVfx);
    f("jawsVfxLifetime", JawsVfxLifetime);
    f("biteSfx", BiteSfx);
  }
};

class SnareTracker : public PairWeaponTrackerOf<UM_ToothFangs_FangedSnare> {
  void Begin() override { ListenToKills({this, &SnareTracker::OnKill}, false); }

  void OnKill(const EnemyKill& kill) {
    const Ref<AI> prey = Data().PreyOf(kill.Enemy);
    const int bite = prey ? Data().BiteOf(Player(), kill, *prey) : 0;
    if (bite > 0) Snap(prey, bite, Data().TypeOf(kill)).Detach();
  }

  Task<> Snap(Ref<AI> prey, int damage, DamageType type) {
    co_await FollowUpHits::NextFrame(this);
    if (!EnemyClass::IsEnemy(prey)) co_return;
    const Vec3 at = prey->Tf().Position();
    MinotaurMechanicFx::SpawnVfx(Data().JawsVfx, {at, {}}, Data().JawsVfxLifetime);
    MinotaurMechanicFx::PlaySfx(Data().BiteSfx, at);

    FollowUpHit hit{.Damage = damage, .Type = type, .IsUnblockable = true};
    hit.Extra.Add(UM_ToothFangs_FangedSnare::Bite{damage});
    if (const auto blow = BlowFrom(at, {.PlaysSound = false})) hit.Extra.Add(blow);
    FollowUpHits::DealNow(this, prey->Health(), hit);
    TrySay(prey, Data().PopupTextKey);
    if (EnemyReactions::CanSnare(prey)) _roots.TryStart(prey, Data().RootDuration);
  }

  bool Root(AI& enemy) {
    enemy.RootHold().Activate(EnemyStateKey());
    return true;
  }
  void Release(AI& enemy) { enemy.RootHold().TryDeactivate(EnemyStateKey()); }

  TimedEnemyStates _roots{this, {this, &SnareTracker::Root}, {this, &SnareTracker::Release}};
};
}  // namespace
REGISTER_TYPE(UM_ToothFangs_FangedSnare);
