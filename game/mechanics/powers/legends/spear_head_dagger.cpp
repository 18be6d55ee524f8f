// The head of a broken spear: after a stab its ghostly shaft flies on, through the enemies close behind the victim.
#include "engine/animation/animator.hpp"
#include "game/animation/character_animator.hpp"
#include "game/combat/weapons/effects/swing_trail.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/mechanics/effects/corpse_throw.hpp"
#include "game/mechanics/effects/effect_pool.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/thrust_states.hpp"
#include "game/mechanics/follow_up/kept_weapon_hit.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/player.hpp"

namespace {
class UM_SpearHeadDagger_ShaftOfLeonidas : public WeaponPower<class ShaftTracker> {
 public:
  static constexpr Name TooltipKey = "spear-head-shaft-of-leonidas",
                        PopupTextKey = "spear-head-shaft-of-leonidas-popup";
  static constexpr float BareGhostLifetime = 0.45f;

  float ShaftLength = 2.5f, HitWidth = 0.4f;  // in metres; the width to either side
  float DelayAfterHit = 0.15f, ThrustTime = 0.1f;
  float DamageShare = 1;  // of the dagger's physical damage
  ThrustStates Thrusts{
      .States = {"spear_main_light_attack_01", "spear_main_light_attack_02", "spear_off_light_attack_01",
                 "straight_sword_main_roll_attack_01_release", "spear_main_charged_attack_01_full",
                 "spear_main_charged_attack_01_release_full", "warfare_blades_heavy_03",
                 "spear_dw_charged_attack_01_full", "spear_dw_charged_attack_01_release_full",
                 "straight_sword_dw_roll_attack_01_release"},
      .FirstHitOnly = {"straight_sword_dw_back_step_attack_01_release"}};
  Ptr<Template> GhostSpearTemplate;  // its origin is the tip, and it points along z

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey)}; }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("shaftLength", ShaftLength);
    f("hitWidth", HitWidth);
    f("delayAfterHit", DelayAfterHit);
    f("thrustTime", ThrustTime);
    f("damageShare", DamageShare);
    f("thrusts", Thrusts);
    f("ghostSpearTemplate", GhostSpearTemplate);
  }

  float ReachAt(float elapsed) const {
    return ThrustTime > 0 ? ShaftLength * std::clamp(elapsed / ThrustTime, 0.f, 1.f) : ShaftLength;
  }
  static bool IsAhead(Vec3 origin, Vec3 tip, Vec3 position) {
    return Dot(Flat(tip - origin), Flat(position - origin)) > 0;
  }
  static bool IsOnShaft(Vec3 from, Vec3 to, Vec3 position, float bodyRadius, float width) {
    constexpr float Shortest = 0.001f;
    return Length(Flat(to - from)) > Shortest && EnemyClass::TouchesPath(position, bodyRadius, from, to, width);
  }

  static float LifetimeOf(Ref<Template> spear) {
    if (!spear) return 0;
    float longest = EffectPool::LongestLifeOf(spear);
    for (const auto animator : spear->Root().FindAllBelow<Animator>(true))
      if (animator->Controller())
        for (const auto& clip : animator->Controller()->Clips()) longest = std::max(longest, clip->Length);
    return longest > 0 ? longest : BareGhostLifetime;
  }
};

class ShaftTracker : public PairWeaponTrackerOf<UM_SpearHeadDagger_ShaftOfLeonidas> {
 public:
  static constexpr int FrameOrder = SwingTrail::FrameOrder;  // after the dagger has followed the hand

  void OnLateFrame() override {
    std::erase_if(_flying, [this](Thrust& thrust) { return !Advance(thrust); });
    _ghosts->Tick();
  }

 private:
  struct Victims : Shared {
    std::vector<Ref<AI>> All;
  };
  struct Thrust {
    KeptWeaponHit Hit;
    Ref<AI> Struck;
    Ptr<const Victims> AlreadyHit;  // the enemies that the dagger has hit; the list still grows during the attack
    std::vector<Ref<AI>> Pierced;
    Ref<SceneObject> Spear;
    Vec3 StartLocal, AlongLocal;  // the blade's point and direction, in the dagger's space
    Vec3 Origin;                  // below that point, at the height of the hero's feet
    Vec3 LastTip;
    double Since = 0, EndsAt = 0;
    bool HasArrived = false;
  };
  struct BladeLine {
    Vec3 Point, Direction;
  };

  void Begin() override {
    _ghosts = std::make_unique<EffectPool>(Data().GhostSpearTemplate);
    _ghostHold = Data().LifetimeOf(Data().GhostSpearTemplate);
    OnEnd([this] { _ghosts->Dispose(); });
    Player().Attacker().OnHit.Add(this, &ShaftTracker::NoteFirstHit);
    ListenToWeaponHits({this, &ShaftTracker::OnDaggerHit}, PairWeaponTracker::Victims::AlsoKilled);
    ListenToDoubleStrikeFallback({this, &ShaftTracker::OnFallback});
  }

  // When it flies.

  void NoteFirstHit(const Weapon::HitArgs& hit) {
    if (hit.Damaged && std::exchange(_hitAttack, Attack()) != Attack()) _firstHitFrame = Time::Frame();
  }

  void OnDaggerHit(const Weapon::HitArgs& hit, AI& enemy) {
    if (std::exchange(_daggerAttack, Attack()) != Attack()) _hitThisAttack = Make<Victims>();
    _hitThisAttack->All.push_back(&enemy);
    const auto dagger = hit.Weapon.As<MeleeWeapon>();
    if (dagger && TryBeginThrust(_firstHitFrame == Time::Frame())) Shoot(dagger, &enemy, _hitThisAttack).Detach();
  }

  void OnFallback(const DoubleStrikeFallback& fallback) {
    if (!TryBeginThrust(fallback.IsFirstHitEvent)) return;
    Shoot(fallback.Blade, fallback.Struck, _daggerAttack == Attack() ? _hitThisAttack : nullptr).Detach();
  }

  bool TryBeginThrust(bool isFirstHit) {
    const Name state = Player().Animator()->GetCurrentAnimation();
    if (_firedAttack == Attack() || !Data().Thrusts.IsThrust(state, isFirstHit)) return false;
    _firedAttack = Attack();
    return true;
  }

  Task<> Shoot(Ref<MeleeWeapon> dagger, Ref<AI> struck, Ptr<const Victims> alreadyHit) {
    Thrust thrust{.Hit = KeptWeaponHit(dagger), .Struck = struck, .AlreadyHit = std::move(alreadyHit)};
    if (Data().DelayAfterHit > 0)
      co_await Wait::Seconds(Data().DelayAfterHit, this);
    else
      co_await Wait::NextFrame(this);
    if (!Holds(thrust)) co_return;
    Launch(thrust);
    if (Advance(thrust)) _flying.push_back(std::move(thrust));
  }

  // How it flies.

  bool Holds(const Thrust& thrust) const {
    return thrust.Hit.IsKept() && !IsEnded() && IsInHand() && Player().Health()->IsAlive();
  }

  static BladeLine BladeOf(const MeleeWeapon& dagger) {
    constexpr float Shortest = 0.001f;
    if (const auto trail = dagger.Find<SwingTrail>(); trail && trail->Base() && trail->Tip()) {
      const Vec3 tip = trail->Tip()->Position(), blade = tip - trail->Base()->Position();
      if (Length(blade) > Shortest) return {tip, Normalized(blade)};
    }
    return {dagger.TipPosition(), dagger.Tf().Forward()};
  }

  void Launch(Thrust& thrust) const {
    Transform& dagger = thrust.Hit.Weapon()->Tf();
    const BladeLine blade = BladeOf(*thrust.Hit.Weapon());
    const double lifetime = Data().ThrustTime + _ghostHold;
    thrust.StartLocal = dagger.ToLocal(blade.Point);
    thrust.AlongLocal = dagger.DirectionToLocal(blade.Direction);
    thrust.Origin = {blade.Point.X, Tf().Position().Y, blade.Point.Z};
    thrust.LastTip = blade.Point;
    thrust.Since = Time::Now();
    thrust.EndsAt = Time::Now() + lifetime;

    constexpr float Upright = 0.99f;
    const bool isUpright = std::abs(Dot(blade.Direction, Vec3::Up)) >= Upright;
    const Quat rotation = Quat::Look(blade.Direction, isUpright ? dagger.Up() : Vec3::Up);
    thrust.Spear = _ghosts->Play({blade.Point, rotation}, {.Lifetime = lifetime, .Parent = &dagger},
                                 [&](SceneObject& spear) { KeepTemplateScale(spear.Tf(), dagger.Scale()); });
  }

  // The spear is a child of the dagger, but keeps its own size.
  static void KeepTemplateScale(Transform& spear, Vec3 dagger) {
    constexpr float Least = 1e-6f;
    if (std::min({std::abs(dagger.X), std::abs(dagger.Y), std::abs(dagger.Z)}) > Least)
      spear.SetLocalScale(spear.LocalScale() / dagger);
  }

  bool Advance(Thrust& thrust) {  // false once the thrust is over
    if (!Holds(thrust)) {
      _ghosts->Release(thrust.Spear);
      return false;
    }
    if (!thrust.HasArrived) Grow(thrust);
    return !thrust.HasArrived || Time::Now() < thrust.EndsAt;
  }

  void Grow(Thrust& thrust) {
    const Transform& dagger = thrust.Hit.Weapon()->Tf();
    const float reach = Data().ReachAt(float(Time::Now() - thrust.Since));
    const Vec3 along = dagger.DirectionToWorld(thrust.AlongLocal);
    const Vec3 tip = dagger.ToWorld(thrust.StartLocal) + along * reach;
    if (thrust.Spear) thrust.Spear->Tf().SetPosition(tip);
    thrust.HasArrived = reach >= Data().ShaftLength;
    Strike(thrust, std::exchange(thrust.LastTip, tip), tip, along);
  }

  // Whom it strikes.

  void Strike(Thrust& thrust, Vec3 from, Vec3 to, Vec3 along) {
    CollectOnShaft(thrust, from, to);
    const bool isLevel = LengthSquared(Flat(along)) > 1e-6f;
    const Vec3 push = CorpseThrow().Along(isLevel ? along : Tf().Forward());
    for (const Ref<AI>& enemy : _onShaft) {
      if (!enemy) continue;
      thrust.Pierced.push_back(enemy);
      TrySay(enemy, UM_SpearHeadDagger_ShaftOfLeonidas::PopupTextKey);
      const auto blow = Make<WeaponBlow>(thrust.Hit.Weapon(), from, WeaponBlow::Look{.CorpsePush = push});
      thrust.Hit.DealNow(this, enemy->Health(), {.Share = Data().DamageShare, .Blow = blow});
    }
  }

  void CollectOnShaft(const Thrust& thrust, Vec3 from, Vec3 to) {
    from.Y = to.Y = thrust.Origin.Y;
    _onShaft.clear();
    for (const Ref<AI>& enemy : AI::Instances())
      if (enemy && !IsSpared(thrust, enemy) && IsReached(thrust, *enemy, from, to)) _onShaft.push_back(enemy);
  }

  static bool IsSpared(const Thrust& thrust, const Ref<AI>& enemy) {
    const auto isIn = [&](const std::vector<Ref<AI>>& all) { return std::ranges::find(all, enemy) != all.end(); };
    return enemy == thrust.Struck || isIn(thrust.Pierced) || (thrust.AlreadyHit && isIn(thrust.AlreadyHit->All)) ||
           !EnemyClass::IsEnemy(enemy);
  }

  bool IsReached(const Thrust& thrust, const AI& enemy, Vec3 from, Vec3 to) const {
    const Vec3 position = enemy.Tf().Position();
    const Ref<const Transform> struck = thrust.Struck ? &thrust.Struck->Tf() : nullptr;
    return Data().IsAhead(thrust.Origin, to, position) &&
           Data().IsOnShaft(from, to, position, enemy.ControllerRadius(), Data().HitWidth) &&
           MasteryTargeting::HasLineOfSight(thrust.Origin, position, Player().Attacker().EnvironmentLayers(), struck,
                                            &enemy.Tf());
  }

  std::unique_ptr<EffectPool> _ghosts;
  float _ghostHold = 0;  // seconds for which a spear stays at its full length
  std::vector<Thrust> _flying;
  std::vector<Ref<AI>> _onShaft;  // used only during Strike
  Ptr<Victims> _hitThisAttack;
  int _firedAttack = -1, _hitAttack = -1, _daggerAttack = -1;  // the numbers of the attacks
  uint64_t _firstHitFrame = 0;
};
}  // namespace
REGISTER_TYPE(UM_SpearHeadDagger_ShaftOfLeonidas);
