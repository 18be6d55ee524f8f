#include "game/mechanics/powers/wood_and_bronze/one_at_a_time.hpp"

#include "game/core/collection_extensions.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/enemies/monsters/giant_worm_ai.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/player.hpp"

void UM_WoodBronze_OneAtATime::Describe(Fields& f) {
  PairWeaponMechanic::Describe(f);
  f("maxAttackers", MaxAttackers);
  f("waitRadiusMin", WaitRadiusMin);
  f("waitRadiusMax", WaitRadiusMax);
  f("fallBackMargin", FallBackMargin);
  f("idleRelease", IdleRelease);
  f("meleeReach", MeleeReach);
  f("reachMargin", ReachMargin);
  f("outOfReachRelease", OutOfReachRelease);
  f("leadAngle", LeadAngle);
  f("walkTime", WalkTime);
  f("faceTime", FaceTime);
  f("faceLead", FaceLead);
  f("scanInterval", ScanInterval);
}

bool UM_WoodBronze_OneAtATime::IsOnTheRing(Vec3 hero, Vec3 enemy) const {
  constexpr float Tolerance = 0.5f;
  const float distance = Length(Flat(enemy - hero));
  return distance >= WaitRadiusMin - Tolerance && distance <= WaitRadiusMax + Tolerance;
}

Vec3 UM_WoodBronze_OneAtATime::FacingSpot(Vec3 hero, Vec3 enemy) const {
  return enemy + Normalized(Flat(hero - enemy)) * FaceLead;
}

Vec3 UM_WoodBronze_OneAtATime::RingPoint(Vec3 hero, Vec3 enemy, float direction) const {
  constexpr float SamePlaceSquared = 1e-4f;
  const Vec3 way = Flat(enemy - hero);
  const Vec3 bearing = LengthSquared(way) > SamePlaceSquared ? Normalized(way) : Vec3::Forward;
  return hero + Quat::AngleAxis(direction * LeadAngle, Vec3::Up) * bearing * ((WaitRadiusMin + WaitRadiusMax) / 2);
}

float UM_WoodBronze_OneAtATime::ReachOf(const AI& enemy) const {
  return std::max(enemy.AttackReach(), MeleeReach) + ReachMargin;
}

bool UM_WoodBronze_OneAtATime::IsLimited(Ref<AI> enemy) {
  return EnemyClass::IsRegular(enemy) && !EnemyClass::IsRanged(enemy) && EnemyClass::IsEnemy(enemy);
}

class OneAtATimeTracker : public PairWeaponTrackerOf<UM_WoodBronze_OneAtATime> {
 public:
  void OnFrame() override {
    if (Time::Now() >= _nextScan) {
      _nextScan = Time::Now() + Data().ScanInterval;
      Scan();
    }
    for (Waiter& waiter : _waiting)
      if (waiter.Enemy && waiter.Point) MovePoint(waiter);
  }

 private:
  struct Turn {
    Ref<AI> Enemy;
    double Since, InReachAt;
  };
  struct Waiter {  // he follows an invisible point, which leads him round the ring or stands in front of him
    Ref<AI> Enemy;
    float Direction;
    Ref<SceneObject> Point;
    bool IsFacing = false;
    double PhaseEndsAt = 0;
    Vec3 Spot;
  };

  void Begin() override {
    _ringKey = std::string(Data().RingKey) + std::string(EnemyStateKey().Text());
    Player().Health()->Death.Add(this, [this](const DamageTakenEventArgs&) { Activate(false); });
    OnEnd([this] {
      Activate(false);
      for (const Ref<SceneObject> point : _points)
        if (point) point->Destroy();
    });
  }

  void Activate(bool isActive) {
    if (std::exchange(_isActive, isActive) == isActive) return;
    if (isActive) {
      AI::AttackTurns.Set(this, {this, &OneAtATimeTracker::MayAttack});
      return;
    }
    AI::AttackTurns.Remove(this);
    _turns.clear();
    while (!_waiting.empty()) StopWaiting(_waiting.size() - 1);
  }

  bool MayAttack(AI& attacker, SceneObject& target) {
    if (Contains(_points, &target)) return false;
    if (!_isActive || !target.Tf().IsUnder(Tf()) || !Data().IsLimited(&attacker) || Holds(_turns, attacker))
      return true;
    const bool isWaiting = Holds(_waiting, attacker);
    if (!isWaiting && HasFreeTurn()) {
      GiveTurn(attacker);
      return true;
    }
    if (!isWaiting) Wait(attacker);
    return false;
  }
  static bool Holds(const auto& places, AI& enemy) {
    return std::ranges::any_of(places, [&](const auto& place) { return place.Enemy == &enemy; });
  }
  bool HasFreeTurn() const { return int(_turns.size()) < Data().MaxAttackers; }
  void GiveTurn(AI& enemy) { _turns.push_back({&enemy, Time::Now(), Time::Now()}); }

  void Wait(AI& enemy) {
    _leadsLeft = !_leadsLeft;
    _waiting.push_back({.Enemy = &enemy, .Direction = _leadsLeft ? -1.f : 1.f});
    TrySay(&enemy, Data().PopupTextKey);
  }

  // Goes through _waiting by index: a redirect raises TargetChanged, and a listener that asks for a turn would change
  // the list.
  void Scan() {
    Activate(IsInHand() && Player().Health()->IsAlive());
    if (!_isActive) return;
    for (Turn& turn : _turns)
      if (turn.Enemy && IsInReach(*turn.Enemy)) turn.InReachAt = Time::Now();
    std::erase_if(_turns, [this](const Turn& turn) { return !KeepsTurn(turn); });
    for (size_t i = _waiting.size(); i-- > 0;)
      if (!StillFights(_waiting[i].Enemy) || _waiting[i].Enemy->HitsOwnSide()) StopWaiting(i);
    while (HasFreeTurn()) {
      const auto next =
          std::ranges::find_if(_waiting, [this](const Waiter& waiter) { return CanStepUp(*waiter.Enemy); });
      if (next == _waiting.end()) break;
      GiveTurn(*next->Enemy);
      StopWaiting(size_t(next - _waiting.begin()));
    }
    for (size_t i = 0; i < _waiting.size(); ++i)
      if (!_waiting[i].Point && !_waiting[i].Enemy->Find<GiantWormAi>()) SendToTheRing(_waiting[i]);
  }

  float DistanceTo(const AI& enemy) const { return Length(Flat(enemy.Tf().Position() - Tf().Position())); }
  bool IsInReach(const AI& enemy) const { return enemy.IsAttacking() || DistanceTo(enemy) <= Data().ReachOf(enemy); }
  bool StillFights(Ref<AI> enemy) const {
    return Data().IsLimited(enemy) && enemy->TargetFinder() && enemy->TargetFinder()->Hunts(&Object());
  }
  bool KeepsTurn(const Turn& turn) const {
    const Ref<AI> enemy = turn.Enemy;
    if (!StillFights(enemy) || Has(EnemyHelplessness::CannotMoveOf(enemy), Data().OutOfTheFight)) return false;
    if (enemy->IsAttacking()) return true;  // even after he has kicked the hero away: otherwise a third would strike
    if (DistanceTo(*enemy) > Data().FallBackDistance()) return false;
    const double idle = Time::Now() - std::max(turn.Since, enemy->LastAttackStartedAt);
    return idle <= Data().IdleRelease && Time::Now() - turn.InReachAt <= Data().OutOfReachRelease;
  }
  bool CanStepUp(AI& enemy) const {
    return !EnemyHelplessness::CannotMove(&enemy) && DistanceTo(enemy) <= Data().FallBackDistance();
  }

  void SendToTheRing(Waiter& waiter) {
    waiter.Point = TakePoint();
    waiter.IsFacing = false;
    waiter.PhaseEndsAt = Time::Now() + Data().WalkTime;
    MovePoint(waiter);
    waiter.Enemy->TargetFinder()->Redirect(_ringKey, waiter.Point);
  }
  Ref<SceneObject> TakePoint() {
    while (!_freePoints.empty()) {
      const Ref<SceneObject> point = _freePoints.back();
      _freePoints.pop_back();
      if (point) return point;
    }
    return _points.emplace_back(&Object().InScene()->Create("one-at-a-time-ring-point"));
  }
  void StopWaiting(size_t index) {
    const Waiter waiter = _waiting[index];
    _waiting.erase(_waiting.begin() + ptrdiff_t(index));
    if (waiter.Point) _freePoints.push_back(waiter.Point);
    if (waiter.Enemy && waiter.Enemy->TargetFinder()) waiter.Enemy->TargetFinder()->EndRedirect(_ringKey);
  }

  void MovePoint(Waiter& waiter) const {
    const Vec3 hero = Tf().Position(), enemy = waiter.Enemy->Tf().Position();
    const bool isOnTheRing = Data().IsOnTheRing(hero, enemy), isOver = Time::Now() >= waiter.PhaseEndsAt;
    if (waiter.IsFacing && (isOver || !isOnTheRing)) {
      waiter.IsFacing = false;
      waiter.PhaseEndsAt = Time::Now() + Data().WalkTime;
    } else if (!waiter.IsFacing && isOver && isOnTheRing) {
      waiter.IsFacing = true;
      waiter.PhaseEndsAt = Time::Now() + Data().FaceTime;
      waiter.Spot = Data().FacingSpot(hero, enemy);
    }
    waiter.Point->Tf().SetPosition(waiter.IsFacing ? waiter.Spot : Data().RingPoint(hero, enemy, waiter.Direction));
  }

  std::vector<Turn> _turns;
  std::vector<Waiter> _waiting;  // in order: the first that can step up is next
  std::vector<Ref<SceneObject>> _points, _freePoints;
  SourceKey _ringKey = "ring:";
  double _nextScan = 0;
  bool _isActive = false, _leadsLeft = false;
};
REGISTER_TYPE(UM_WoodBronze_OneAtATime);
