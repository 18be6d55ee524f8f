// The gorgon pair: a statue that the hero breaks shows Medusa's head. Its shards strike the enemies around it, and
// regular ones that face the hero turn to stone themselves. A boss doesn't; instead, heavy hits with the dark sword
// turn him grey, and he takes more damage for a while.
#include "engine/camera/camera.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/timed_enemy_states.hpp"
#include "game/mechanics/follow_up/kept_weapon_hit.hpp"
#include "game/mechanics/follow_up_hit_tag.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_damage_bonus.hpp"
#include "game/mechanics/powers/gorgon/medusas_gaze.hpp"
#include "game/mechanics/statuses/enemy_petrification.hpp"
#include "game/mechanics/statuses/enemy_tint.hpp"
#include "game/player/player.hpp"

namespace {
// Joins two effects. The tracker handles breaking statues by itself, while the bonus against grey
// bosses runs through the base class, which gets its scale and condition from DamageScale and
// Applies.
class UM_GorgonPair_MedusasHead : public WeaponPower<class HeadTracker, PairWeaponDamageBonus> {
 public:
  static constexpr Name TooltipKey = "gorgon-medusas-head", PopupTextKey = "gorgon-medusas-head-popup";

  float ShardRadius = 5, ShardDamageShare = 1;  // metres, and a share of the killing blow
  float GazeRadius = 5, StoneDuration = 2, PerEnemyCooldown = 12;
  float BossGreyDuration = 3, BossDamageScale = 1.3f;
  Color GreyTint{0.55f, 0.55f, 0.55f, 0.75f};
  AssetRef<Template> HeadVfx;
  float HeadVfxLifetime = 2;

  float DamageScale() const override { return BossDamageScale; }
  // The bonus isn't tied to this power's own weapon, though only the dark sword can turn a boss
  // grey.
  bool OwnWeaponOnly() const override { return false; }
  bool Applies(PairWeaponTracker& tracker, AI& enemy) const override;
  Name PopupKey() const override { return PopupTextKey; }
  // The order matters: the weapon is dereferenced only after IsDealtBy has accepted it.
  bool IsDarkSword(Ref<const Weapon> weapon) const { return IsDealtBy(weapon) && !weapon->Data()->IsCurvedBlade(); }

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(ShardRadius), Number(StoneDuration), Number(PerEnemyCooldown))};
  }
  void Describe(Fields& f) override {
    PairWeaponDamageBonus::Describe(f);
    f("shardRadius", ShardRadius);
    f("shardDamageShare", ShardDamageShare);
    f("gazeRadius", GazeRadius);
    f("stoneDuration", StoneDuration);
    f("perEnemyCooldown", PerEnemyCooldown);
    f("bossGreyDuration", BossGreyDuration);
    f("bossDamageScale", BossDamageScale);
    f("greyTint", GreyTint);
    f("headVfx", HeadVfx);
    f("headVfxLifetime", HeadVfxLifetime);
  }
};

// A shard of a broken statue. It deals the blow that broke the statue once more.
class Shard {
 public:
  // Takes what it needs from the kill right away, because the shards strike in a later frame. The
  // killed enemy must not be null; OnKill makes sure of that.
  Shard(const EnemyKill& kill, const Player& hero) : _blade(kill.Weapon.As<MeleeWeapon>()) {
    const Tags& hit = kill.Hit.CustomData();
    const float life = float(kill.Enemy->Health()->MaxValue());
    // The blow counts for no more than the statue's maximum health: 500 damage to one with 120
    // gives 120. An execution is replaced by the hero's average hit.
    _damage = FollowUpHits::IsExecution(hit) ? float(FollowUpHits::AverageHit(hero)) : std::min(kill.Hit.Damage, life);
    const DamageType type = FollowUpHits::TypeOf(hit);
    // A melee blade passes on its main type. Otherwise a physical type is kept, and any other
    // becomes Strike, the default of _type.
    if (_blade.IsKept())
      _type = FollowUpHits::MainTypeOf(_blade.Weapon());
    else if (type.Is(DamageType::Physical))
      _type = type;
  }
  FollowUpHit On(AI& enemy, float share) const {
    // A kept blade works out its damage against each enemy anew, while other blows share out the
    // fixed _damage.
    const int damage = _blade.IsKept() ? _blade.On(enemy.Health(), share) : FollowUpHits::ShareOf(_damage, share);
    return {.Damage = damage, .Type = _type};
  }

 private:
  KeptWeaponHit _blade;  // if a melee weapon broke the statue
  float _damage = 0;     // of whatever else broke it
  DamageType _type = DamageType::Strike;
};

class HeadTracker : public DamageBonusTrackerOf<UM_GorgonPair_MedusasHead> {
 public:
  bool IsGrey(AI& enemy) const { return _greyBosses.Holds(&enemy); }

 private:
  void Begin() override {
    // This override hides the base's Begin, so it has to call it, or the damage bonus would not be
    // set up.
    DamageBonusTracker::Begin();
    ListenToKills({this, &HeadTracker::OnKill}, false);
    ListenToWeaponHits({this, &HeadTracker::OnBlade});
  }

  // Statues.

  void OnKill(const EnemyKill& kill) {
    const auto* followUp = kill.Hit.CustomData().Get<FollowUpHitTag>();
    // Shards are recognised by the tag that names this mechanic as their source. A statue broken
    // by one doesn't burst in turn, which prevents chain reactions.
    const bool isByShard = followUp && followUp->Source == &Mechanic();
    if (!kill.Enemy || !kill.Enemy->IsPetrified() || isByShard) return;
    // The position is passed as a value, since the statue may be gone when the task resumes.
    Shatter(kill.Enemy, kill.Enemy->Tf().Position(), Shard(kill, Player())).Detach();
  }

  Task<> Shatter(Ref<AI> statue, Vec3 at, Shard shard) {
    co_await FollowUpHits::NextFrame(this);
    ShowHead(at + Vec3::Up * 2);
    // The enemies are collected separately for strikes and gaze, because the radii can differ and
    // the strikes may have killed some.
    CollectAround(at, Data().ShardRadius, statue);
    // The loop is safe from changes to _around: a kill by a shard starts no Shatter, and a Shatter
    // from any other kill waits a frame before it collects. The null test covers enemies that
    // vanish during the strikes.
    for (const Ref<AI>& enemy : _around)
      if (enemy) Strike(*enemy, shard);
    CollectAround(at, Data().GazeRadius, statue);
    for (const Ref<AI>& enemy : _around)
      if (enemy) Gaze(*enemy);
  }

  void ShowHead(Vec3 at) const {
    const Ref<Camera> view = Camera::Main();
    // Turns the head to face against the camera's level view direction, or leaves it unturned
    // without a camera.
    const Quat towardsView = view ? Quat::Look(-Flat(view->Tf().Forward())) : Quat();
    MinotaurMechanicFx::SpawnVfx(Data().HeadVfx, {at, towardsView}, Data().HeadVfxLifetime);
  }

  void CollectAround(Vec3 at, float radius, Ref<AI> statue) {  // measured to the edge of their bodies
    _around.clear();
    // Giving `at` as both ends shrinks the path to a point, so this tests a circle around the
    // statue. The statue itself is left out.
    for (const Ref<AI>& enemy : AI::Instances())
      if (enemy != statue && EnemyClass::IsEnemy(enemy) && EnemyClass::TouchesPath(enemy, at, at, radius))
        _around.push_back(enemy);
  }

  void Strike(AI& enemy, const Shard& shard) {
    const FollowUpHit hit = shard.On(enemy, Data().ShardDamageShare);
    // Too weak a share does nothing at all, not even show the popup.
    if (hit.Damage < 1) return;
    TrySay(&enemy, UM_GorgonPair_MedusasHead::PopupTextKey, Data().PopupColor());
    FollowUpHits::DealNow(this, enemy.Health(), hit);
  }

  void Gaze(AI& enemy) {
    PerEnemyTimer& rests = UM_GorgonPair_MedusasGaze::StoneTimerOf(Player());
    // Uses the same timer as the gaze of the dark sword, so an enemy who has just been stone from
    // that can't be turned again here until he has rested.
    if (!rests.IsReady(&enemy) || !UM_GorgonPair_MedusasGaze::Faces(enemy, Tf().Position())) return;
    // The rest begins only if the enemy really turned to stone; a failed attempt leaves him ready
    // for the next statue.
    if (_stones.TryStart(&enemy, Data().StoneDuration)) rests.Start(&enemy, Data().PerEnemyCooldown);
  }
  bool TurnToStone(AI& enemy) {
    return EnemyPetrification::TryPetrify(&enemy, EnemyStateKey(), Data().StoneDuration, this);
  }
  void Free(AI& enemy) { EnemyPetrification::End(&enemy, EnemyStateKey()); }

  // Bosses.

  void OnBlade(const Weapon::HitArgs& hit, AI& enemy) {
    if (!IsHeavyAttackPlaying() || !Data().IsDarkSword(hit.Weapon)) return;
    if (!EnemyClass::IsBoss(&enemy) || !UM_GorgonPair_MedusasGaze::Faces(enemy, Tf().Position())) return;
    // Tries to extend a boss's grey time first, and starts a new one only if there was none to
    // extend. Repeated hits therefore prolong the effect without coating him again.
    if (!_greyBosses.Renew(&enemy, Data().BossGreyDuration)) _greyBosses.TryStart(&enemy, Data().BossGreyDuration);
    TrySay(&enemy, UM_GorgonPair_MedusasHead::PopupTextKey, Data().PopupColor());
  }
  bool TurnGrey(AI& boss) {
    // The entry made here lasts until Fade clears the tint and removes it.
    _tints[&boss].Coat(boss.Object(), Data().GreyTint);
    return true;
  }
  void Fade(AI& boss) {
    _tints[&boss].Clear();
    _tints.Remove(&boss);
  }

  std::vector<Ref<AI>> _around;  // used only while a statue breaks
  TimedEnemyStates _stones{this, {this, &HeadTracker::TurnToStone}, {this, &HeadTracker::Free}};
  Table<Ref<AI>, EnemyTint> _tints;
  // Declared after _tints and so destroyed before it, which matters because Fade uses _tints.
  TimedEnemyStates _greyBosses{this, {this, &HeadTracker::TurnGrey}, {this, &HeadTracker::Fade}};
};

bool UM_GorgonPair_MedusasHead::Applies(PairWeaponTracker& tracker, AI& enemy) const {
  // The cast relies on this power always being run by the HeadTracker named in its base class.
  // Defined down here because it needs that class to be complete.
  return static_cast<HeadTracker&>(tracker).IsGrey(enemy);
}
}  // namespace
REGISTER_TYPE(UM_GorgonPair_MedusasHead);
