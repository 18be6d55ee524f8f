/*
 * Runs the feather power from blow to blow: light hits launch feathers, landings count and attach
 * them, and a heavy hit turns the count into damage. The tracker's _quiver holds the number of
 * feathers in each enemy and is the authority for damage, pips and room, while the feather objects
 * in Feathers are their visible side. A feather thrown at another enemy is counted when it lands,
 * but one that stays in the struck enemy is counted at the throw. OnFrame moves flights before it
 * checks for fallen feathers, and OnLateFrame places the feathers whose bones can't carry them.
 */
#include "game/mechanics/powers/flock/the_flock.hpp"

#include "engine/scene/clone.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/mechanics/effects/corpse_throw.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_capsule.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/powers/flock/feather_flights.hpp"
#include "game/mechanics/powers/flock/flock_pips.hpp"
#include "game/mechanics/powers/flock/stuck_feathers.hpp"
#include "game/mechanics/statuses/enemy_stand.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

bool UM_FlockFeathers_TheFlock::CanCatch(Ref<AI> enemy) {
  // IsEnemy has to stay first, as the tests after it dereference the enemy.
  return EnemyClass::IsEnemy(enemy) && !enemy->IsFrozenOrPetrified() && !enemy->IsTimeStopped() &&
         !enemy->FinisherHold.IsActive() && !EnemyStand::IsEmerging(enemy);
}

StatLines UM_FlockFeathers_TheFlock::GetLocalizedStats(Ref<IInventoryItem>) const {
  return {Row(Text(TooltipKey, Percent(StickDamageShare), MaxFeathers, Percent(RipDamageShare), Number(FeatherLifetime),
                   Number(ThrowRadius))
                  .With("5", Number(RipRadius)))};
}

void UM_FlockFeathers_TheFlock::Describe(Fields& f) {
  PairWeaponMechanic::Describe(f);
  f("maxFeathers", MaxFeathers);
  f("stickDamageShare", StickDamageShare);
  f("ripDamageShare", RipDamageShare);
  f("featherLifetime", FeatherLifetime);
  f("throwRadius", ThrowRadius);
  f("ripRadius", RipRadius);
  f("pipsTemplate", PipsTemplate);
  f("ripVfx", RipVfx);
  f("ripVfxLifetime", RipVfxLifetime);
  f("ripVfxScale", RipVfxScale);
  f("ripSfx", RipSfx);
  f("featherTemplate", FeatherTemplate);
  f("flightSpeed", FlightSpeed);
  f("minFlightTime", MinFlightTime);
  f("maxFlightTime", MaxFlightTime);
  f("flightArc", FlightArc);
  f("ownTargetRunUp", OwnTargetRunUp);
  f("bodyDepth", BodyDepth);
  f("stickTilt", StickTilt);
  f("ripThrow", RipThrow);
  f("ripFan", RipFan);
  f("ripGravity", RipGravity);
  f("ripAirTime", RipAirTime);
  f("lieTime", LieTime);
  f("lieShrinkTime", LieShrinkTime);
  f("fallTime", FallTime);
  f("fallGravity", FallGravity);
}

class FlockTracker : public PairWeaponTrackerOf<UM_FlockFeathers_TheFlock> {
 public:
  // The order matters: Land counts and attaches feathers before DropFallenOut compares them with
  // the quiver, and those that drop out begin to move in the same frame.
  void OnFrame() override {
    _feathers->Flights.Move([this](const FeatherFlight& flight) { Land(flight); });
    _feathers->Stuck.DropFallenOut();
    _feathers->Loose.Move();
    _feathers->Pool.Tick();
    if (_ripPool) _ripPool->Tick();
  }
  void OnLateFrame() override {
    _feathers->Stuck.FollowBones();
    const PlayerTargetFinder& finder = Player().TargetFinder();
    const auto target = finder.CurrentTarget();
    // Without a target the enemy is null, and the pips are still told so, which lets them react to
    // the loss of a target.
    const Ref<AI> enemy = target ? EnemyClass::Behind(&target->Object()) : nullptr;
    _pips.Show(finder, enemy, _quiver.CountIn(enemy), Data().MaxFeathers);
  }

 private:
  // Members are built in the order of their declaration. Pool must stay first and Loose before
  // Stuck, because the later ones are given references to them.
  struct Feathers {
    Feathers(const ::Player& hero, const UM_FlockFeathers_TheFlock& power, Quiver& quiver)
        : Pool(power.FeatherTemplate),
          Loose(hero, power, Pool),
          Stuck(power, quiver, Pool, Loose),
          Flights(power, Pool) {}
    EffectPool Pool;
    LooseFeathers Loose;
    StuckFeathers Stuck;
    FeatherFlights Flights;
  };

  void Begin() override {
    _feathers = std::make_unique<Feathers>(Player(), Data(), _quiver);
    OnEnd([this] { _feathers->Pool.Dispose(); });
    // Takes in the damage of both blades. Rip draws on it for the struck enemy, and LogOf falls
    // back on it for a blade without a log of its own.
    _log = CreateDamageLog(
        {this, [this](const DamageTakenEventArgs& hit) { return Data().Carries(Weapon::DataOf(hit.Damager)); }});
    // One log for each weapon of the set keeps the blades apart, so that a feather's share comes
    // from the blade that threw it.
    for (const auto& [piece, sets] : Facade::EquipmentSetsByEquipment)
      if (const auto blade = piece.As<WeaponData>(); blade && Data().IsSetPiece(blade)) LogDamageOf(blade);
    ListenToWeaponHits({this, &FlockTracker::OnHit}, Victims::AlsoKilled);
    // The pool exists only once the effect has loaded, so OnFrame and RipAround test _ripPool
    // before they use it.
    Preload(Data().RipVfx, {this, [this](const Ptr<Template>& effect) {
                              _ripPool = std::make_unique<EffectPool>(effect);
                              OnEnd([this] { _ripPool->Dispose(); });
                            }});
    if (!Data().PipsTemplate) return;
    SceneObject& pips = Clone(Data().PipsTemplate->Root(), Place::Under(Tf()));
    Own(pips);
    _pips.Begin(pips.Find<TargetCounterPips>());
  }
  void LogDamageOf(Ref<WeaponData> blade) {
    _bladeLogs[blade] = CreateDamageLog(
        {this, [blade](const DamageTakenEventArgs& hit) { return Weapon::DataOf(hit.Damager) == blade; }});
  }
  HitDamageLog& LogOf(const MeleeWeapon& blade) {
    const auto* own = _bladeLogs.Find(blade.Data());
    return own ? **own : *_log;
  }

  void OnHit(const Weapon::HitArgs& hit, AI& struck) {
    const auto attack = PlayingAttack();
    const auto blade = hit.Weapon.As<MeleeWeapon>();
    if (!attack || !blade) return;
    if (attack->Kind == PlayerAttackKind::Heavy) {
      // A heavy attack may hit several enemies, but only its first hit rips. The exchange stores
      // the attack, so its later hits find it unchanged and do nothing.
      if (std::exchange(_rippingAttack, attack) != attack) RipAround(struck, *blade);
    } else if (Data().IsLightAttack(attack->Kind) &&
               _throws.TryPass({blade, &struck}, Attack(), Data().PopupInterval())) {
      // A hit point of exactly zero is taken as none given, and the feather then starts from the
      // middle of the struck body.
      const bool hasPoint = hit.HitPoint.Point != Vec3::Zero;
      Throw(struck, *blade, hasPoint ? hit.HitPoint.Point : EnemyCapsule::MiddleOf(struck));
    }
  }

  // Feathers fly into enemies.

  // How many more feathers the enemy can take. Those in flight to it count as well.
  int RoomIn(Ref<AI> enemy) const {
    // With MaxFeathers at 6, 3 feathers counted and 1 reported in flight, there is room for 2.
    // Leaving out those in flight would let quick throws overfill the enemy.
    return Data().MaxFeathers - _quiver.CountIn(enemy) - _feathers->Flights.FlyingTo(enemy);
  }
  // The nearest other enemy in range that can be caught, has room and is in sight comes first.
  // Otherwise the struck enemy takes the feather itself, if it has room; null means that no
  // feather is thrown.
  Ref<AI> PickTarget(AI& struck) const {
    const Vec3 from = struck.Tf().Position();
    const LayerMask walls = Player().Attacker().EnvironmentLayers();
    const Ref<AI> other = EnemyClass::NearestEnemy(from, Data().ThrowRadius, &struck, [&](AI& enemy) {
      return Data().CanCatch(&enemy) && RoomIn(&enemy) > 0 &&
             MasteryTargeting::HasLineOfSight(from, enemy.Tf().Position(), walls, &struck.Tf(), &enemy.Tf());
    });
    if (other) return other;
    return EnemyClass::IsEnemy(&struck) && RoomIn(&struck) > 0 ? Ref<AI>(&struck) : nullptr;
  }
  void Throw(AI& struck, MeleeWeapon& blade, Vec3 origin) {
    const Ref<AI> target = PickTarget(struck);
    if (!target) return;
    const bool staysHere = target == &struck;
    if (staysHere) {
      // Counted at once, so Land must not count it again: IsCounted tells it so. The damage is
      // also dealt from here, at 40 for a blow of 100 with the default share, and the flight is
      // just for show.
      _quiver.Add(target, Data().FeatherLifetime);
      FollowUpHits::DealShareNextFrame(this, &LogOf(blade), target->Health(), target->Health(),
                                       {.Share = Data().StickDamageShare},
                                       {.Type = DamageType::Pierce, .IsExact = true})
          .Detach();
    }
    _feathers->Flights.Launch({.Target = target, .IsCounted = staysHere, .Hit = KeptWeaponHit(&blade), .From = origin},
                              Tf().Position());
  }

  void Land(const FeatherFlight& flight) {
    // Much can change during a flight. A counted feather sticks if the quiver still has any in
    // that enemy; another one must pass TryCount now, since the enemy may have been frozen or
    // filled up meanwhile.
    const bool sticks = flight.IsCounted ? _quiver.CountIn(flight.Target) > 0 : TryCount(flight.Target);
    if (sticks && !flight.IsCounted) Pierce(flight);
    // The damage is dealt before this test, so a flight without a visible feather still hurts.
    if (!flight.Feather) return;
    if (sticks && flight.Target && flight.Bone)
      _feathers->Stuck.Stick(*flight.Target, *flight.Feather, *flight.Bone, flight.At, flight.At - flight.From);
    else
      _feathers->Loose.Drop(*flight.Feather);
  }
  // Must be called once for each landing, because success adds a feather and renews the time for
  // which the enemy's feathers stay.
  bool TryCount(Ref<AI> enemy) {
    if (!Data().CanCatch(enemy) || _quiver.CountIn(enemy) >= Data().MaxFeathers) return false;
    _quiver.Add(enemy, Data().FeatherLifetime);
    return true;
  }
  void Pierce(const FeatherFlight& flight) {
    const Vec3 push = CorpseThrow().Along(flight.At - flight.From);
    flight.Hit.DealNow(this, flight.Target->Health(),
                       {.Share = Data().StickDamageShare,
                        .Blow = Make<WeaponBlow>(flight.Hit.Weapon(), flight.From, WeaponBlow::Look{push})});
    TrySay(flight.Target, Data().PopupTextKey);
  }

  // A heavy blow tears the feathers out.

  void RipAround(AI& struck, MeleeWeapon& blade) {
    const float reach = Data().RipRadius;
    bool anyTorn = false;
    for (const Ref<AI> enemy : AI::Instances()) {
      // Squared lengths save a root: the default radius of 8 is compared as 64. The distance is
      // measured from the hero, not from the struck enemy.
      if (!enemy || LengthSquared(enemy->Tf().Position() - Tf().Position()) > reach * reach) continue;
      // The count has to be read before Rip, which empties the quiver for this enemy.
      const int count = _quiver.CountIn(enemy);
      if (count < 1 || !Data().CanCatch(enemy)) continue;
      Rip(*enemy, count, enemy == &struck, blade);
      anyTorn = true;
    }
    // A heavy blow that finds no feathers stays without effect and sound. Otherwise both play once
    // at the struck enemy, however many enemies lose feathers.
    if (!anyTorn) return;
    const Vec3 at = EnemyCapsule::MiddleOf(struck);
    if (_ripPool) _ripPool->Play({at, {}}, {.Lifetime = Data().RipVfxLifetime, .Scale = Data().RipVfxScale});
    MinotaurMechanicFx::PlaySfx(Data().RipSfx, at);
  }
  void Rip(AI& enemy, int count, bool isStruck, MeleeWeapon& blade) {
    // Emptied before the damage is dealt, so that anything the damage sets off finds no feathers
    // left to count.
    _quiver.Forget(&enemy);
    TrySay(&enemy, Data().PopupTextKey);
    // The share grows with the count: 4 feathers at 0.3 each give 1.2 of the damage.
    const float share = Data().RipShareOf(count);
    const Vec3 push = CorpseThrow().Along(enemy.Tf().Position() - Tf().Position());
    const auto blow =
        Make<WeaponBlow>(&blade, Tf().Position(), WeaponBlow::Look{.CorpsePush = push, .PlaysSound = false});
    // The struck enemy has damage of this swing in the log, so its share is taken from there. The
    // others may not have been hit at all, and their share comes from the kept blade hit.
    if (isStruck)
      DealShareOfSwing(*_log, enemy.Health(), enemy.Health(), share,
                       {.Type = DamageType::Pierce, .IsExact = true, .Extra = {blow}});
    else
      KeptWeaponHit(&blade).DealNextFrame(this, enemy.Health(), {.Share = share, .Blow = blow});
    // Takes the entries out of _stuck in the same call that emptied the quiver. Otherwise
    // DropFallenOut would let the feathers simply fall.
    _feathers->Stuck.TearOut(enemy);
    _pips.TornOut(enemy, count);
  }

  Quiver _quiver{this};
  std::unique_ptr<Feathers> _feathers;
  std::unique_ptr<EffectPool> _ripPool;
  std::unique_ptr<HitDamageLog> _log;  // of all blades of the pair
  Table<Ref<WeaponData>, std::unique_ptr<HitDamageLog>> _bladeLogs;
  // Keyed by blade and enemy, so each blade can throw a feather for each enemy that it strikes.
  AttackGate<std::pair<Ref<MeleeWeapon>, Ref<AI>>> _throws;
  Ptr<PlayerAttackStart> _rippingAttack;
  FlockPips _pips;
};
REGISTER_TYPE(UM_FlockFeathers_TheFlock);
