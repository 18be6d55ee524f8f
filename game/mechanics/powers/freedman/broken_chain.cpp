// The freedman: the hero wears broken chains. A roll flings them out: they lash the enemies that they touch, and throw
// regular ones down.
#include "engine/scene/clone.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/mechanics/effects/corpse_throw.hpp"
#include "game/mechanics/effects/effect_pool.hpp"
#include "game/mechanics/enemies/enemy_capsule.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/enemy_reactions.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/powers/freedman/freedman_chain_sounds.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"

namespace {
// The cooldown starts with the first lash and not with the roll, so a roll that touches nobody
// leaves the power ready.
class UM_Freedman_BrokenChain : public WeaponPower<class ChainTracker> {
 public:
  static constexpr Name TooltipKey = "freedman-broken-chain", PopupTextKey = "freedman-broken-chain-popup";

  float Reach = 0.25f;        // how far a chain strikes to either side, in metres
  float DamageShare = 0.6f;   // of the hero's average hit
  float Cooldown = 3;         // from the first lash of a roll on
  float RollWait = 1.5f;      // the longest time for which one roll lashes
  AssetRef<Template> Chains;  // with FreedmanChains on its root
  float FlingSpeed = 9, FlingLift = 0.3f;
  float NearRange = 4;                       // only enemies this near to the hero are lashed, or touch the chains
  float BounceForce = 5, BounceLift = 0.2f;  // away from a lashed enemy; BounceForce is in metres a second
  float BodyScale = 1;                       // of the colliders that the chains touch, relative to the enemies' bodies
  float BodyLinger = 0.5f;                   // seconds after the roll for which these colliders stay
  AssetRef<Template> HitVfx;
  float HitVfxScale = 0.8f;

  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Percent(DamageShare), Number(Cooldown))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("reach", Reach);
    f("damageShare", DamageShare);
    f("cooldown", Cooldown);
    f("rollWait", RollWait);
    f("chains", Chains);
    f("flingSpeed", FlingSpeed);
    f("flingLift", FlingLift);
    f("nearRange", NearRange);
    f("bounceForce", BounceForce);
    f("bounceLift", BounceLift);
    f("bodyScale", BodyScale);
    f("bodyLinger", BodyLinger);
    f("hitVfx", HitVfx);
    f("hitVfxScale", HitVfxScale);
  }
};

using Segment = FreedmanChains::Segment;
// A squared length: level directions shorter than 0.01 are too short to normalize reliably, and a
// fallback replaces them.
constexpr float ChainLeastSquared = 1e-4f;

// The point of the segment that is nearest to the enemy, seen from above.
Vec3 PointBeside(const AI& enemy, const Segment& segment) {
  // The share runs from 0 at From to 1 at To: a share of 0.25 gives the point a quarter of the way
  // along.
  const float share = EnemyClass::AlongPath(enemy.Tf().Position(), segment.From, segment.To);
  return Lerp(segment.From, segment.To, share);
}

// Finds the place on the side of the enemy's capsule that faces the chain, for the effect and the
// sound. Without a capsule, the point on the chain has to do.
Vec3 HitPointOf(const AI& enemy, const Segment& segment) {
  const Vec3 chain = PointBeside(enemy, segment);
  const auto body = EnemyCapsule::Of(enemy);
  if (!body) return chain;
  Vec3 out = Flat(chain - body->Center);
  // If the chain passes through the body's axis, the start of the segment gives the side, and if
  // that lies on the axis too, the enemy's back does.
  if (LengthSquared(out) < ChainLeastSquared) out = Flat(segment.From - body->Center);
  if (LengthSquared(out) < ChainLeastSquared) out = -Flat(enemy.Tf().Forward());
  // Half the length of the capsule's straight part, where the full radius applies. A body 2 high
  // with radius 0.5 gives 0.5, so with its centre at height 1 the point stays between 0.5 and 1.5.
  // The max covers a body lower than it is wide.
  const float straight = std::max(body->Height / 2 - body->Radius, 0.f);
  const float height = std::clamp(chain.Y, body->Center.Y - straight, body->Center.Y + straight);
  return Vec3{body->Center.X, height, body->Center.Z} + Normalized(out) * body->Radius;
}

// A roll sets _roll, and while it lasts SweepChains tests the chain segments against nearby
// enemies in every frame. _bodiesUntil runs separately, so that the colliders outlast the roll and
// the chains can still swing against bodies.
class ChainTracker : public PairWeaponTrackerOf<UM_Freedman_BrokenChain> {
 public:
  void OnFrame() override {
    // Death ends the roll before the sweep, so a dead hero's chains lash nobody. The time limit is
    // tested after it, so that the last frame still counts.
    if (_roll && !Player().Health()->IsAlive()) StopRoll();
    if (_roll) SweepChains();
    if (_roll && Time::Now() >= _roll->Until) StopRoll();
    if (_chains) RefreshBodies();
    if (_hits) _hits->Tick();
  }

 private:
  struct Roll {
    double Until = 0;
    // Empty until the first lash, which fixes the damage for the rest of the roll.
    std::optional<int> Damage;    // the same for all enemies that it lashes
    std::vector<Ref<AI>> Struck;  // each once
  };
  struct Near {
    Ref<AI> Enemy;
    float DistanceSquared;
  };

  void Begin() override {
    PlayerMover& mover = Player().Mover();
    mover.DiveRolled.Add(this, [this](int) { OnRolled(); });
    mover.DodgeEnded.Add(this, &ChainTracker::OnRollEnded);
    Preload(Data().Chains, {this, &ChainTracker::SpawnChains});
    Preload(Data().HitVfx, {this, [this](const Ptr<Template>& effect) {
                              _hits = std::make_unique<EffectPool>(effect);
                              // The floor of 0.1 seconds keeps the lifetime above zero for an
                              // effect that reports none.
                              _hitLifetime = std::max(EffectPool::LongestLifeOf(effect), 0.1f);
                              OnEnd([this] { _hits->Dispose(); });
                            }});
  }
  // Runs once the template has loaded. Until then _chains is null: rolls still start, but there is
  // nothing to fling, sweep or cover.
  void SpawnChains(const Ptr<Template>& rig) {
    SceneObject& made = Clone(rig->Root(), Place::Under(Tf()));
    Own(made);
    _chains = made.Find<FreedmanChains>();
    _sounds = made.Find<FreedmanChainSounds>();
    if (_chains) _chains->Attach(Player());
  }

  // A roll.

  void OnRolled() {
    // A roll during the cooldown is ignored entirely, so the chains aren't flung either.
    if (IsCoolingDown() || !Player().Health()->IsAlive()) return;
    _roll = Roll{.Until = Time::Now() + Data().RollWait};
    // This is the latest end, 2 seconds from now with the defaults. StopRoll brings it forward: a
    // roll that ends after 0.6 seconds keeps the colliders until 1.1.
    _bodiesUntil = _roll->Until + Data().BodyLinger;
    if (_chains) _chains->Fling(Tf().Right(), Data().FlingSpeed, Data().FlingLift);
  }
  void OnRollEnded() {
    // A dodge can end without a roll of this power, for example during the cooldown or after the
    // time limit.
    if (!_roll) return;
    // One last sweep catches what the chains reached since the last frame. It needs _roll, so it
    // must come before StopRoll.
    SweepChains();
    StopRoll();
  }
  void StopRoll() {
    _roll.reset();
    _bodiesUntil = Time::Now() + Data().BodyLinger;
  }

  void SweepChains() {
    if (!_chains) return;
    _chains->CollectSegments(_segments);
    // The limit is the number of all enemies, so none in range is cut off here, unlike in
    // RefreshBodies.
    PickClosest(AI::Instances().size());
    // Lash runs inside this loop, so nothing that it calls may refill _closest or _segments. The
    // test of Struck keeps an enemy that several segments touch from being lashed twice.
    for (const Segment& segment : _segments)
      for (const Near& near : _closest)
        if (std::ranges::find(_roll->Struck, near.Enemy) == _roll->Struck.end() && Lashes(*near.Enemy, segment))
          Lash(*near.Enemy, segment);
  }
  // The line of sight starts at the chain, not at the hero, so a wall between the chain and the
  // enemy stops the lash.
  bool Lashes(AI& enemy, const Segment& segment) const {
    return EnemyClass::TouchesPath(&enemy, segment.From, segment.To, Data().Reach) &&
           MasteryTargeting::HasLineOfSight(PointBeside(enemy, segment), enemy.Tf().Position(),
                                            Player().Attacker().EnvironmentLayers(), &Tf(), &enemy.Tf());
  }
  void Lash(AI& enemy, const Segment& segment) {
    // Must come before the enemy is added, as the empty list marks the first lash of the roll.
    if (_roll->Struck.empty()) StartCooldown(Data().Cooldown);
    _roll->Struck.push_back(&enemy);
    if (!_roll->Damage) _roll->Damage = FollowUpHits::ShareOfAverageHit(Player(), Data().DamageShare);
    const Vec3 push = CorpseThrow().Along(enemy.Tf().Position() - Tf().Position());
    DealFollowUp(enemy.Health(),
                 {.Damage = *_roll->Damage, .Extra = {BlowFrom(Tf().Position(), {.CorpsePush = push})}});
    EnemyReactions::TryKnockDown(*this, &enemy);
    TrySay(&enemy, Data().PopupTextKey);
    ShowHit(enemy, segment);
    BounceOff(enemy, segment);
  }
  void ShowHit(const AI& enemy, const Segment& segment) {
    const Vec3 at = HitPointOf(enemy, segment);
    // The sound doesn't depend on the effect, which may still be loading.
    if (_sounds) _sounds->PlayLash(at);
    if (!_hits) return;
    // The effect faces into the body. If the hit point lies on the enemy's axis, the direction of
    // the segment stands in.
    Vec3 into = Flat(enemy.Tf().Position() - at);
    if (LengthSquared(into) < ChainLeastSquared) into = Flat(segment.To - segment.From);
    _hits->Play({at, Quat::Look(into)}, {.Lifetime = _hitLifetime, .Scale = Data().HitVfxScale});
  }
  void BounceOff(const AI& enemy, const Segment& segment) const {
    if (Data().BounceForce <= 0) return;
    // The chain is pushed from the enemy towards its own nearest point. If that point is right
    // above or below the enemy, the push goes back along the segment.
    Vec3 away = Flat(PointBeside(enemy, segment) - enemy.Tf().Position());
    if (LengthSquared(away) < ChainLeastSquared) away = Flat(segment.From - segment.To);
    _chains->Bounce(segment.Chain, Normalized(away) + Vec3::Up * Data().BounceLift, Data().BounceForce);
  }

  // The enemies' colliders for the chains.

  void RefreshBodies() {
    int covered = 0;
    if (Time::Now() <= _bodiesUntil) {
      // There are only so many colliders, so the nearest enemies get them.
      PickClosest(size_t(_chains->EnemyBodies()));
      for (const Near& near : _closest) _chains->CoverEnemy(covered++, *near.Enemy, Data().BodyScale);
    }
    // Runs even after the time is over: covered is then 0, and all colliders are released.
    _chains->UncoverFrom(covered);
  }
  // Refills _closest, which SweepChains and RefreshBodies share, so a result holds only until the
  // next call.
  void PickClosest(size_t most) {  // the nearest first
    _closest.clear();
    for (const Ref<AI> enemy : AI::Instances()) {
      if (!EnemyClass::IsEnemy(enemy)) continue;
      const float square = LengthSquared(enemy->Tf().Position() - Tf().Position());
      if (square > Data().NearRange * Data().NearRange) continue;
      // Inserting in order and dropping the last entry keeps the list short and sorted: distances
      // 3, 1, 2 with a limit of 2 become 1, 3 and then 1, 2.
      _closest.insert(std::ranges::upper_bound(_closest, square, {}, &Near::DistanceSquared), {enemy, square});
      if (_closest.size() > most) _closest.pop_back();
    }
  }

  Ref<FreedmanChains> _chains;
  Ref<FreedmanChainSounds> _sounds;
  std::unique_ptr<EffectPool> _hits;
  float _hitLifetime = 0;
  std::optional<Roll> _roll;
  // Minus infinity keeps the colliders off until the first roll.
  double _bodiesUntil = -Infinity;
  std::vector<Segment> _segments;
  std::vector<Near> _closest;
};
}  // namespace
REGISTER_TYPE(UM_Freedman_BrokenChain);
