/*
 * Turns a heavy attack into a throw when the hero has an axe ready and a target, but no enemy
 * within reach. TryThrow rewrites the attack's start and keeps the throw pending, OnAttackPlayed
 * picks it up once that attack plays, and Release waits for the right moment of the animation
 * before Fly makes the projectile. Conditions are tested again after the waits, because the hero,
 * axe and target may have changed. While the axe is away, no second throw can begin.
 */
#include "game/mechanics/powers/amazons/amazons_throw.hpp"

#include "game/combat/damage/scaled_damage.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/masteries/mastery_targeting_body.hpp"
#include "game/masteries/moves/swings/player_charged_swing.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/powers/amazons/throw_ring.hpp"
#include "game/mechanics/powers/amazons/thrown_axe.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/attack/player_heavy_actions.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/player/skills/thrown_weapon.hpp"
#include "game/player/skills/weapons_away.hpp"

void UM_AmazonSagarides_AmazonsThrow::Describe(Fields& f) {
  PairWeaponMechanic::Describe(f);
  f("throwRange", ThrowRange);
  f("reach", Reach);
  f("maxSlope", MaxSlope);
  f("damageShare", DamageShare);
  f("awayTime", AwayTime);
  f("landedLifetime", LandedLifetime);
  f("releaseHeight", ReleaseHeight);
  f("checkInterval", CheckInterval);
  f("projectile", Projectile);
  f("speed", Speed);
  f("spinSpeed", SpinSpeed);
  f("bounceSpeedScale", BounceSpeedScale);
  f("bounceSpinScale", BounceSpinScale);
  f("bounceHop", BounceHop);
  f("bladeSide", BladeSide);
  f("bladeBite", BladeBite);
  f("releaseEvent", ReleaseEvent);
  f("fallbackReleaseEvent", FallbackReleaseEvent);
  f("throwAnimation", ThrowAnimation);
  f("throwAnimationLeft", ThrowAnimationLeft);
  f("throwSfx", ThrowSfx);
  f("ringMaterial", RingMaterial);
  f("ringColor", RingColor);
  f("ringWidth", RingWidth);
  f("ringFade", RingFade);
}

// Tells which hands remain after a throw. The right axe is taken out first, in line with
// TryGetAxe, and the result keeps what the other hand holds. It is empty if neither hand carries
// this power.
std::vector<PlayerHands> UM_AmazonSagarides_AmazonsThrow::ReachableHands(const PlayerHands& hands) const {
  if (Carries(hands.Right)) return {{.Left = hands.Left}};
  if (Carries(hands.Left)) return {{.Right = hands.Right, .RightHeldTwoHanded = hands.RightHeldTwoHanded}};
  return {};
}

std::vector<DamagePair> UM_AmazonSagarides_AmazonsThrow::DamageOf(std::span<const DamagePair> damages, float heavyScale,
                                                                  float share) {
  std::vector<DamagePair> thrown;
  // The heavy scale applies to physical damage alone. With a share of 0.5 and a heavy scale of 2,
  // physical damage gets a factor of 1 and the other types get 0.5.
  for (const DamagePair& pair : damages)
    thrown.push_back(Scaled(pair, pair.Type.Is(DamageType::Physical) ? share * heavyScale : share));
  return thrown;
}

class ThrowTracker : public PairWeaponTrackerOf<UM_AmazonSagarides_AmazonsThrow> {
 public:
  void OnFrame() override {
    // Whether a throw is possible is looked up once per interval, while the ring follows the hero
    // every frame. The ring may therefore lag behind by about one interval. TryThrow doesn't rely
    // on this value but checks anew.
    if (Time::Now() >= _nextCheck) {
      _nextCheck = Time::Now() + Data().CheckInterval;
      _canThrow = ReadyThrow().has_value();
    }
    _ring.Follow(Data(), Tf().Position(), GroundLayers(), _canThrow);
  }

 private:
  struct Throw {
    WeaponInTurn Axe;
    Ref<AI> Target;
    Ptr<PlayerAttackStart> Attack;
  };

  void Begin() override {
    _chargedSwing = Find<PlayerChargedSwing>();
    // Until the template has loaded, _template is null and ReadyThrow refuses.
    Preload(Data().Projectile, {this, [this](const Ptr<Template>& loaded) { _template = loaded; }});
    PlayerAttacker& attacker = Player().Attacker();
    attacker.AttackPlayed.Add(this, &ThrowTracker::OnAttackPlayed);
    attacker.HeavyActions().WeaponThrows().Set(this, &ThrowTracker::TryThrow);
    OnEnd([this] { _ring.Remove(); });
  }

  LayerMask GroundLayers() const { return MasteryTargeting::Body::Of(Player()).Layers; }

  // Of two axes the hero always keeps one: the right one flies, and the left one fights on.
  std::optional<WeaponInTurn> TryGetAxe() const {
    // Holds even if the other hand has an axe too, so a second throw can't leave the hero with
    // none.
    if (!_away.IsEmpty()) return std::nullopt;
    const auto hands = Data().ActiveHands(Player());
    const bool isRight = Data().Holds(hands.Right);
    if (!isRight && !Data().Holds(hands.Left)) return std::nullopt;
    const Ref<PlayerEquipmentSlot> slot = As<PlayerEquipmentSlot>(isRight ? hands.Right : hands.Left);
    const Ref<MeleeWeapon> axe = slot ? slot->Instance().As<MeleeWeapon>() : nullptr;
    if (!axe) return std::nullopt;
    return WeaponInTurn{isRight ? WeaponData::Hand::Right : WeaponData::Hand::Left, slot, axe};
  }
  // Gathers the conditions for a throw, for the ring as well as for the attack itself. The Attack
  // field stays empty here, and TryThrow fills it in.
  std::optional<Throw> ReadyThrow() const {
    const ::Player& hero = Player();
    const auto axe = TryGetAxe();
    if (!axe || !_template || !hero.Health()->IsAlive() || !MasteryTargeting::CanAct(hero) ||
        hero.Exhaustion().IsExhausted() || Data().AnyEnemyInReach(hero))
      return std::nullopt;
    const Ref<AI> target = Data().TargetOf(hero);
    return target ? std::optional<Throw>({*axe, target}) : std::nullopt;
  }

  // Returns true in two cases: a tap, for which the start now describes the throw, and a choice to
  // wait, for which the start is untouched by this method and nothing stays pending. Without a
  // charged swing, the press counts as a tap.
  bool TryThrow(PlayerAttackStart& start) {
    using Choice = PlayerChargedSwing::BladesChoice;
    // Also replaces a throw left over from an attack that didn't play.
    _pending = ReadyThrow();
    if (!_pending) return false;
    const Choice choice = _chargedSwing ? _chargedSwing->TapOrHoldToThrow(start) : Choice::Tap;
    if (choice != Choice::Tap) {
      _pending.reset();
      return choice == Choice::Wait;
    }
    start.Weapon = _pending->Axe.Weapon;
    start.Hand = _pending->Axe.Hand;
    start.Animation = Data().ThrowAnimationOf(start.Hand);
    // Remembers which attack the throw belongs to, so that OnAttackPlayed can tell it from others.
    _pending->Attack = &start;
    return true;
  }

  void OnAttackPlayed(PlayerAttackStart& start) {
    // Emptied whichever attack plays, so a throw whose own attack was replaced is dropped instead
    // of starting with a later one.
    const auto pending = std::exchange(_pending, std::nullopt);
    if (!pending || pending->Attack != &start || !start.Transition) return;
    if (pending->Target) Player().Mover().RotateToTarget(&pending->Target->Tf());
    Release(*pending).Detach();
  }
  Task<> Release(Throw pending) {
    if (!co_await ThrownWeapon::WaitForRelease(*this, pending.Attack->Transition, Data().ReleaseEvent,
                                               Data().FallbackReleaseEvent))
      co_return;
    co_await Wait::To(Phase::FrameEnd, this);  // the arm has its pose by then
    // The waits above take time, in which the axe may have left the hand or another one may have
    // been thrown.
    if (!ThrownWeapon::CanLetGo(Player(), pending.Axe) || !_away.IsEmpty()) co_return;
    // If the first target has died or gone, another one is sought at the moment of release. If
    // there is none, the axe flies without a target.
    const bool isThere = pending.Target && pending.Target->Health()->IsAlive();
    pending.Axe.Weapon->StopAttack();
    Fly(pending.Axe, isThere ? pending.Target : Data().TargetOf(Player()));
    // Comes after Fly, which still reads the position and the damage of the axe in the hand.
    _away.Keep(pending.Axe.Slot, Data().AwayTime).Detach();
  }

  void Fly(const WeaponInTurn& held, Ref<AI> target) {
    const Weapon& axe = *held.Weapon;
    const Vec3 from = axe.Tf().Position();
    ::Projectile& thrown = ThrownWeapon::Make(Player(), held, *_template->Root().Find<::Projectile>());
    thrown.Damage = Data().DamageOf(axe.ModifiedDamages(), axe.Data()->HeavyDamageScaler(), Data().DamageShare);
    thrown.CustomDamageData.Add(WeaponData::AttackType::Heavy);
    thrown.CustomDamageData.Add(ThrownAxeTag{});
    thrown.Hit.Add(this, &ThrowTracker::OnHit);
    ThrownAxe::Launch(thrown, thrown.FindBelow<Weapon>(true)->Tf(), Data(),
                      {.Point = target ? Data().AimPoint(*target) : from + Tf().Forward() * Data().ThrowRange,
                       .Target = target,
                       .Ground = GroundLayers() & ~Layers::Mask({"interactable-non-collide"})});
    if (Data().LandedLifetime > 0) thrown.Object().Destroy(Data().LandedLifetime);
    MinotaurMechanicFx::PlaySfx(Data().ThrowSfx, from);
    Player().Attacker().FireShotEvent({&thrown});
  }
  void OnHit(const HitInfo& hit) {
    // Hits on things without health, such as the ground, show no word. TrySay itself turns down a
    // null enemy.
    if (hit.HitHealth) TrySay(EnemyClass::TryGetEnemy(&hit.Collider->Object()), Data().PopupTextKey);
  }

  Ref<PlayerChargedSwing> _chargedSwing;
  Ptr<Template> _template;
  std::optional<Throw> _pending;  // a throw whose attack hasn't played yet
  WeaponsAway _away{this, "amazons-throw"};
  ThrowRing _ring;
  double _nextCheck = 0;
  bool _canThrow = false;
};
REGISTER_TYPE(UM_AmazonSagarides_AmazonsThrow);
