// On the anvil: a regular enemy with a wall behind him is driven into it, and stands there stunned.
#include "engine/camera/impulse.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/effects/wall_detection.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/enemy_reactions.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_damage_bonus.hpp"
#include "game/mechanics/pair_weapon/with_damage_scale.hpp"
#include "game/mechanics/powers/smith/wall_sign.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/interaction/interactable_indicator.hpp"
#include "game/player/player.hpp"

namespace {
// TryFindWall is the common test behind the damage bonus, the drive into the wall and the sign, so
// all three follow the same rules. AnvilTracker carries out the drive and shows the sign.
class UM_SmithHammers_OnTheAnvil : public WithDamageScale<WeaponPower<class AnvilTracker, PairWeaponDamageBonus>> {
 public:
  static constexpr Name TooltipKey = "smithhammers-on-the-anvil", PopupTextKey = "smithhammers-on-the-anvil-popup",
                        StunKey = "stun";
  UM_SmithHammers_OnTheAnvil() : WithDamageScale(1.4f) {}

  float WallDistance = 4;  // metres behind the enemy
  // For a normal of length 1, a Y of 0.5 belongs to a surface that leans 30 degrees from the
  // vertical.
  float MaxWallNormalY = 0.5f;
  float MinWallHeight = 1;     // metres above its foot
  float MaxGroundStep = 0.3f;  // metres: the highest step in the ground on the way to the wall
  AnimationTags::Tag StunTags = EnemyReactions::StunTags;
  Name StunState = EnemyReactions::StunState;
  float StunCooldown = 6;  // for each enemy
  float SlamDuration = 0.15f;
  AssetRef<AudioEffect> WallSfx;
  AssetRef<Template> SparksVfx;
  float SparksVfxLifetime = 2;
  float CameraImpulse = 0.25f;
  Ptr<Template> SignTemplate;
  float SignCheckInterval = 0.1f;

  // A wall found for one enemy. Direction is level and has length 1, so multiplying it by a
  // distance gives metres.
  struct Drive {
    Vec3 Direction;
    CastHit Wall;
    // Measures along Direction and ignores any sideways offset: a wall point 3 m ahead and 1 m to
    // the side gives 3. An enemy already past the point gets 0, not a negative length.
    float AlongToWall(const AI& enemy) const {
      return std::max(Dot(Direction, Wall.Point - enemy.Tf().Position()), 0.f);
    }
  };
  static bool CanBeDriven(AI& enemy) {
    return EnemyClass::IsRegular(&enemy) && enemy.Health()->IsAlive() && enemy.CanBeShoved() && !enemy.IsRooted() &&
           !enemy.IsFrozenOrPetrified() && !enemy.IsKnockedDown() && !enemy.FinisherHold.IsActive();
  }
  std::optional<Drive> TryFindWall(const Player& player, AI& enemy) const;

  bool Applies(PairWeaponTracker& tracker, AI& enemy) const override {
    return TryFindWall(tracker.Player(), enemy).has_value();
  }
  Name PopupKey() const override { return PopupTextKey; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Times(_damageScale), Number(StunCooldown))};
  }
  void Describe(Fields& f) override {
    WithDamageScale::Describe(f);
    f("wallDistance", WallDistance);
    f("maxWallNormalY", MaxWallNormalY);
    f("minWallHeight", MinWallHeight);
    f("maxGroundStep", MaxGroundStep);
    f("stunTags", StunTags);
    f("stunState", StunState);
    f("stunCooldown", StunCooldown);
    f("slamDuration", SlamDuration);
    f("wallSfx", WallSfx);
    f("sparksVfx", SparksVfx);
    f("sparksVfxLifetime", SparksVfxLifetime);
    f("cameraImpulse", CameraImpulse);
    f("signTemplate", SignTemplate);
    f("signCheckInterval", SignCheckInterval);
  }
};

// Looks from the hero through the enemy. A wall counts if it is within WallDistance, the ground
// leads up to it without a high step, and it rises far enough above that ground. A failure at any
// step gives nullopt, and so no bonus, drive or sign.
std::optional<UM_SmithHammers_OnTheAnvil::Drive> UM_SmithHammers_OnTheAnvil::TryFindWall(const Player& player,
                                                                                         AI& enemy) const {
  constexpr float SamePlaceSquared = 1e-6f;
  if (!CanBeDriven(enemy)) return {};
  const Vec3 away = Flat(enemy.Tf().Position() - player.Tf().Position());
  // Closer than 1 mm (1e-6 square metres) there is no usable direction between the two, so the
  // hero's facing is used.
  const Vec3 direction = Normalized(LengthSquared(away) < SamePlaceSquared ? Flat(player.Tf().Forward()) : away);
  const LayerMask layers = player.Attacker().EnvironmentLayers();
  const auto wall = WallDetection::TryFind(&enemy, direction, WallDistance, layers, MaxWallNormalY);
  if (!wall) return {};
  const auto ground = WallDetection::HasGroundAlong(&enemy, direction, wall->Distance, layers, MaxGroundStep);
  // The height is counted from the ground found on the way: ground at 0.2 with MinWallHeight 1
  // asks the wall to reach 1.2.
  if (!ground || !WallDetection::RisesTo(&enemy, direction, *wall, *ground + MinWallHeight, layers)) return {};
  return Drive{direction, *wall};
}

// A blow passes through in two steps. Boosted runs before the damage and remembers the wall; OnHit
// runs after it and starts Slam. The sign is separate: ChooseSigned picks the enemy at intervals
// and ShowSign places it in each late frame.
class AnvilTracker : public DamageBonusTrackerOf<UM_SmithHammers_OnTheAnvil> {
  using Drive = UM_SmithHammers_OnTheAnvil::Drive;

 public:
  void OnFrame() override {
    DamageBonusTracker::OnFrame();
    // The wall is searched for about ten times a second at an interval of 0.1; in between,
    // ShowSign works with the stored result.
    if (Time::Now() < _nextSignCheck) return;
    _nextSignCheck = Time::Now() + Data().SignCheckInterval;
    ChooseSigned();
  }
  void OnLateFrame() override { ShowSign(); }

 private:
  void Begin() override {
    DamageBonusTracker::Begin();
    ListenToWeaponHits({this, &AnvilTracker::OnHit});
  }

  // The wall is looked for before the blow lands. The enemy is driven into it only if he survives the blow.
  void Boosted(const DamageBonusHit& hit) override {
    DamageBonusTracker::Boosted(hit);
    // Checked first so that a hit which already has the tag doesn't get a second one.
    if (!hit.Args.CustomData.Has<UnblockableTag>()) hit.Args.CustomData.Add(UnblockableTag{});
    // The first wall found for an enemy is kept if the same swing reaches him again.
    if (_driven.Contains(&hit.Enemy)) return;
    if (const auto drive = Data().TryFindWall(Player(), hit.Enemy)) _driven.Remember(&hit.Enemy, *drive);
  }
  void OnHit(const Weapon::HitArgs&, AI& enemy) {
    const auto drive = _driven.TryGet(&enemy);
    // An enemy still sliding from an earlier blow isn't shoved a second time. Slam runs on by
    // itself after this call returns.
    if (drive && !Contains(_flying, &enemy)) Slam(&enemy, *drive).Detach();
  }

  // Both parameters are taken by value because the coroutine outlives OnHit's local drive; a
  // reference to it would dangle after the first wait.
  Task<> Slam(Ref<AI> enemy, Drive drive) {
    _flying.push_back(enemy);
    // Takes the enemy off the list on every way out, including the early co_return. Otherwise he
    // could not be driven again.
    const Finally land{[&] { std::erase(_flying, enemy); }};
    // Covers the whole distance in SlamDuration: 3 m in 0.15 s is 20 m/s. The condition ends the
    // shove early when he dies or touches something with his sides.
    co_await enemy->Shove(
        drive.Direction * drive.Wall.Distance, Data().SlamDuration,
        {enemy.Get(), [enemy](MoveFlags met) { return enemy->Health()->IsAlive() && !Has(met, MoveFlags::Sides); }});
    // The power may have ended, or the enemy died or vanished, during the wait, so everything is
    // checked again before use.
    if (IsEnded() || !enemy || !enemy->Health()->IsAlive()) co_return;
    PerEnemyTimer& stuns = Memory().Timer(Data().StunKey);
    // The cooldown starts only after a stun that worked. During it the enemy is still driven and
    // the impact still shown, but he isn't stunned.
    if (stuns.IsReady(enemy) && EnemyReactions::TryStun(*this, enemy, Data().StunState, Data().StunTags))
      stuns.Start(enemy, Data().StunCooldown);
    ShowImpact(drive.Wall);
  }
  void ShowImpact(const CastHit& wall) const {
    MinotaurMechanicFx::PlaySfx(Data().WallSfx, wall.Point);
    MinotaurMechanicFx::SpawnVfx(Data().SparksVfx, {wall.Point, Quat::Look(wall.Normal)}, Data().SparksVfxLifetime);
    // An impulse of 0 turns the shake off.
    if (Data().CameraImpulse > 0) Player().CameraImpulse().FireAt(wall.Point, Vec3::One * Data().CameraImpulse);
  }

  void ChooseSigned() {
    // Cleared first, so each early return below leaves no enemy signed.
    _signed = nullptr;
    const Ref<Health> target = Player().TargetFinder().CurrentTarget();
    const Ref<AI> enemy = target ? EnemyClass::TryGetEnemy(&target->Object()) : nullptr;
    if (!enemy || !IsInHand() || !Player().Health()->IsAlive()) return;
    const auto drive = Data().TryFindWall(Player(), *enemy);
    if (!drive) return;
    _signed = enemy;
    _signDirection = drive->Direction;
    // A distance is kept instead of the wall's point. ShowSign adds it to the enemy's current
    // position, so the mark moves with him until the next check.
    _signAlong = drive->AlongToWall(*enemy);
  }
  void ShowSign() {
    const Ref<InteractableIndicator> ring = RingOfSigned();
    if (!ring) {
      if (_sign) _sign->Hide();
      return;
    }
    // Made when first needed. If that fails, the next late frame with a ring tries again.
    if (!_sign) MakeSign();
    if (!_sign) return;
    // The wall's end takes the ring's height, which keeps the line level whatever height the wall
    // was hit at.
    const Vec3 center = ring->Tf().Position(), enemy = _signed->Tf().Position();
    _sign->Show(center, ring->Tf().Scale().X, _signDirection,
                Vec3{enemy.X, center.Y, enemy.Z} + _signDirection * _signAlong);
  }
  Ref<InteractableIndicator> RingOfSigned() const {
    const PlayerTargetFinder& finder = Player().TargetFinder();
    const Ref<InteractableIndicator> ring = finder.CurrentIndicator();
    // The target may have changed since the last check, and the sign must not appear on another
    // enemy's ring.
    const bool isTarget = _signed && finder.CurrentTarget() && finder.CurrentTarget()->Tf().IsUnder(_signed->Tf());
    return isTarget && ring && ring->Object().ActiveInTree() ? ring : nullptr;
  }
  void MakeSign() {
    const Ref<SceneObject> made = SpawnPreloaded(Data().SignTemplate, {}, 0);
    if (!made) return;
    Own(*made);
    _sign = made->Find<WallSign>();
  }

  SwingGuard<Drive, Ref<AI>> _driven;  // enemies struck in this frame that have a wall behind them
  std::vector<Ref<AI>> _flying;
  Ref<WallSign> _sign;
  Ref<AI> _signed;  // the hero's target, if it has a wall behind it
  Vec3 _signDirection;
  float _signAlong = 0;
  double _nextSignCheck = 0;
};
}  // namespace
REGISTER_TYPE(UM_SmithHammers_OnTheAnvil);
