// Apate's Veil: an enemy who is about to notice the hero doubts his eyes for a moment, and may lose him again.
#include "engine/physics/collider.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/statuses/enemy_facing_lock.hpp"
#include "game/mechanics/statuses/enemy_frenzy.hpp"
#include "game/mechanics/statuses/enemy_stand.hpp"
#include "game/mechanics/statuses/enemy_terror.hpp"
#include "game/player/player.hpp"

namespace {
class UM_BoundZazar_ApatesVeil : public WeaponPower<class VeilTracker> {
 public:
  static constexpr Name TooltipKey = "boundtitan-apates-veil", PopupTextKey = "boundtitan-apates-veil-popup",
                        NoticeKey = "notice";

  float Hesitation = 1.5f;
  // With the defaults, 28.5 s of this are left after a full hesitation.
  float PerEnemyCooldown = 30;  // from the start of its hesitation
  float TurnTime = 0.25f, RefaceInterval = 0.25f;
  Color PopupColor{0.85f, 0.85f, 0.95f, 1};

  static bool CanHesitate(Ref<AI> enemy) {
    if (!EnemyClass::IsEnemy(enemy) || !EnemyClass::IsRegular(enemy) || EnemyClass::IsChampion(enemy)) return false;
    // Tested here once for the whole hesitation: StillDoubts uses the finder without asking again
    // whether there is one.
    const Ref<TargetFinder> finder = enemy->TargetFinder();
    return finder && !finder->IsForced() && !finder->Blindness.IsActive() && !enemy->IsSummoned &&
           !enemy->IsTimeStopped() && !EnemyTerror::IsTerrified(enemy) && !EnemyFrenzy::IsFrenzied(enemy) &&
           EnemyStand::CanStand(enemy);
  }

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(Hesitation), Number(PerEnemyCooldown))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("hesitation", Hesitation);
    f("perEnemyCooldown", PerEnemyCooldown);
    f("turnTime", TurnTime);
    f("refaceInterval", RefaceInterval);
    f("popupColor", PopupColor);
  }
};

class VeilTracker : public PairWeaponTrackerOf<UM_BoundZazar_ApatesVeil> {
 public:
  void OnFrame() override {
    if (_hesitating.IsEmpty()) return;
    const double now = Time::Now();
    // One clock serves all hesitating enemies. A turn takes as long as the interval by default, so
    // they keep turning after a hero who moves.
    const bool turnsAgain = now >= _nextReface;
    if (turnsAgain) _nextReface = now + Data().RefaceInterval;
    for (const auto& entry : _hesitating) {
      const Ref<AI> enemy = entry.Key;
      const bool isTimeUp = now >= entry.Value;
      // An enemy that dies, finds a target or is blinded is released early. It then skips the
      // check below, which is only for those whose time has run out.
      if (enemy && !isTimeUp && StillDoubts(*enemy)) {
        if (turnsAgain) Face(*enemy);
        continue;
      }
      Release(enemy);
      if (enemy && isTimeUp) NoticeIfStillInSight(*enemy);
    }
  }

 private:
  void Begin() override {
    Enter(TargetFinder::NoticeDelays, {this, &VeilTracker::Delays});
    // This event reports damage to anyone, so the handler has to pick out the hero's hits on
    // hesitating enemies.
    Health::S_DamageTaken.Add(this, &VeilTracker::OnAnyDamage);
    OnEnd([this] {
      for (const auto& entry : _hesitating) Release(entry.Key);
    });
  }

  static bool StillDoubts(const AI& enemy) {
    const TargetFinder& finder = *enemy.TargetFinder();
    return enemy.Health()->IsAlive() && !finder.Target() && !finder.Blindness.IsActive();
  }

  // Returning true holds the notice back. Only the hero and objects beneath him are treated this
  // way, so other targets are noticed as usual.
  bool Delays(TargetFinder& finder, SceneObject& candidate) {
    const Ref<AI> enemy = finder.Owner();
    if (!enemy || !candidate.Tf().IsUnder(Tf())) return false;
    // Must come before the cooldown is asked. That started together with the hesitation, so the
    // next question about the same enemy would otherwise get false and end the delay early.
    if (_hesitating.Has(enemy)) return true;
    PerEnemyTimer& rested = Memory().Timer(Data().NoticeKey);
    if (!Player().Health()->IsAlive() || !rested.IsReady(enemy) || !Data().CanHesitate(enemy) ||
        !EnemyStand::Begin(enemy, EnemyStateKey()))
      return false;
    rested.Start(enemy, Data().PerEnemyCooldown);
    _hesitating[enemy] = Time::Now() + Data().Hesitation;
    Face(*enemy);
    TrySay(enemy, Data().PopupTextKey, Data().PopupColor);
    return true;
  }

  void Face(AI& enemy) {
    const Vec3 towards = Flat(Tf().Position() - enemy.Tf().Position());
    // Within 1 cm on the level, the root of 1e-4, there is no usable direction to look in, so the
    // enemy keeps its facing.
    if (LengthSquared(towards) > 1e-4f)
      EnemyFacingLock::Lock(&enemy, EnemyStateKey(), Quat::Look(towards), Data().TurnTime);
  }
  void Release(Ref<AI> enemy) {
    _hesitating.Remove(enemy);
    EnemyFacingLock::Unlock(enemy, EnemyStateKey());
    EnemyStand::End(enemy, EnemyStateKey());
  }

  // Sets the target directly when the hesitation is over, but only if the hero could be noticed at
  // this moment. If he has slipped away, nothing happens, and as the cooldown is still running his
  // next sighting isn't delayed.
  void NoticeIfStillInSight(const AI& enemy) {
    TargetFinder& finder = *enemy.TargetFinder();
    if (!Player().Health()->IsAlive() || !finder.Running() || !StillDoubts(enemy) || !finder.CanNotice(Object()))
      return;
    const Vec3 eye = finder.Tf().Position();
    const Ref<Collider> body = Find<Collider>();
    // Measured to the nearest point of the body, not to its origin: with a range of 10 m, a hero
    // whose origin is 10.3 m away is noticed if his body reaches to 9.9 m.
    const Vec3 nearest = body ? body->ClosestPoint(eye) : Tf().Position();
    if (Distance(nearest, eye) < finder.Range()) finder.SetTarget(&Object());
  }

  // A blow from the hero ends the doubt at once. The enemy is only released here and not given a
  // target; damage from others changes nothing.
  void OnAnyDamage(const DamageTakenEventArgs& hit) {
    if (_hesitating.IsEmpty() || hit.Owner != &Object()) return;
    const Ref<AI> struck = EnemyClass::Behind(&hit.Sender->Object());
    if (struck && _hesitating.Has(struck)) Release(struck);
  }

  Table<Ref<AI>, double> _hesitating;  // when each enemy stops hesitating
  double _nextReface = 0;
};
}  // namespace
REGISTER_TYPE(UM_BoundZazar_ApatesVeil);
