// The axe of the Fates: when a blow leaves a regular enemy with little health, terror holds the enemy for a moment.
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/timed_enemy_states.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/pool_share.hpp"
#include "game/mechanics/statuses/enemy_terror.hpp"
#include "game/player/player.hpp"

namespace {
class UM_FateAxe_CutThread : public WeaponPower<class CutThreadTracker> {
 public:
  static constexpr Name TooltipKey = "fate-axe-cut-thread", PopupTextKey = "fate-axe-cut-thread-popup",
                        TerrorKey = "terror";

  float HealthThreshold = 0.3f;  // a blow must take the enemy below this share of his health
  float TerrorDuration = 2;
  float PendingTime = 3;  // seconds for which the terror waits if the enemy can't be terrified yet
  TerrorLook Look;

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Percent(HealthThreshold), Number(TerrorDuration))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("healthThreshold", HealthThreshold);
    f("terrorDuration", TerrorDuration);
    f("pendingTime", PendingTime);
    f("look", Look);
  }
};

class CutThreadTracker : public PairWeaponTrackerOf<UM_FateAxe_CutThread> {
 public:
  void OnFrame() override {
    for (auto& [enemy, givesUpAt] : _pending) {
      const bool waits = enemy && enemy->Health()->IsAlive() && Time::Now() <= givesUpAt;
      if (!waits || (EnemyTerror::CanTerrify(enemy) && TryTerrify(*enemy))) _pending.Remove(enemy);
    }
  }

 private:
  void Begin() override {
    Player().OutgoingDamageValidation.Add(HandlerPlace::Judge, this, &CutThreadTracker::RememberHealth);
    ListenToWeaponHits({this, &CutThreadTracker::OnHit});
  }

  // One blow causes several hits, one for each kind of damage: what counts is the health before the first.
  void RememberHealth(DamageValidationEventArgs& hit) {
    if (!hit.Sender || !FollowUpHits::CountsAsHit(hit) || !Data().IsDealtBy(hit)) return;
    if (!_healthBefore.Contains(hit.Sender)) _healthBefore.Remember(hit.Sender, hit.Sender->Value());
  }

  void OnHit(const Weapon::HitArgs& hit, AI& enemy) {
    const std::optional<int> before = _healthBefore.TryGet(hit.Health);
    if (!before || !EnemyClass::IsRegular(&enemy)) return;
    if (!PoolShare::FellBelow(*hit.Health, float(*before), Data().HealthThreshold)) return;
    if (!WasTerrified(enemy) && !TryTerrify(enemy)) _pending[&enemy] = Time::Now() + Data().PendingTime;
  }

  PerEnemyFlag& Terrified() const { return Memory().Flag(Data().TerrorKey); }
  bool WasTerrified(AI& enemy) const { return Terrified().Has(&enemy, 0); }
  bool TryTerrify(AI& enemy) {
    if (!_terrors.TryStart(&enemy, Data().TerrorDuration)) return false;
    Terrified().TrySet(&enemy, 0);
    _pending.Remove(&enemy);
    TrySay(&enemy, Data().PopupTextKey);
    return true;
  }
  bool Terrify(AI& enemy) { return EnemyTerror::Begin(&enemy, EnemyStateKey(), Data().Look, &Player().Object()); }
  void Calm(AI& enemy) { EnemyTerror::End(&enemy, EnemyStateKey()); }

  SwingGuard<int, Ref<HealthBase>> _healthBefore;
  Table<Ref<AI>, double> _pending;
  TimedEnemyStates _terrors{this, {this, &CutThreadTracker::Terrify}, {this, &CutThreadTracker::Calm}};
};
}  // namespace
REGISTER_TYPE(UM_FateAxe_CutThread);
