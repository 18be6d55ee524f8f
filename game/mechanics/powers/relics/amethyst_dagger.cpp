// The amethyst dagger: an enemy struck by its heavy blow goes mad with rage, and attacks his own side.
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/effects/timer_ring.hpp"
#include "game/mechanics/enemies/enemy_head.hpp"
#include "game/mechanics/enemies/timed_enemy_states.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/statuses/enemy_frenzy.hpp"

namespace {
class UM_AmethystDagger_BacchicFrenzy : public WeaponPower<class FrenzyTracker> {
 public:
  static constexpr Name TooltipKey = "amethyst-bacchic-frenzy", PopupTextKey = "amethyst-bacchic-frenzy-popup",
                        FrenzyKey = "frenzy";

  float Duration = 15, PerEnemyCooldown = 30;  // seconds, both from the start of the frenzy
  float SearchRadius = 8, RetargetInterval = 0.25f;
  AssetRef<Template> FrenzyVfx;
  float FrenzyVfxLifetime = 2;
  Color RingColor{0.43f, 0.8f, 0.37f, 0.77f};
  float RingScale = 1.15f, RingUpdateInterval = 0.1f;

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(Duration), Number(PerEnemyCooldown))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("duration", Duration);
    f("perEnemyCooldown", PerEnemyCooldown);
    f("searchRadius", SearchRadius);
    f("retargetInterval", RetargetInterval);
    f("frenzyVfx", FrenzyVfx);
    f("frenzyVfxLifetime", FrenzyVfxLifetime);
    f("ringColor", RingColor);
    f("ringScale", RingScale);
    f("ringUpdateInterval", RingUpdateInterval);
  }
};

class FrenzyTracker : public PairWeaponTrackerOf<UM_AmethystDagger_BacchicFrenzy> {
 public:
  void OnFrame() override {
    if (_rings.IsEmpty()) return;
    if (Time::Now() >= _nextRingUpdate) UpdateRings();
    if (Time::Now() >= _nextRetarget) Retarget();
  }

 private:
  void Begin() override { ListenToWeaponHits({this, &FrenzyTracker::OnHit}); }

  void OnHit(const Weapon::HitArgs&, AI& enemy) {
    PerEnemyTimer& rests = Memory().Timer(Data().FrenzyKey);
    if (!IsHeavyAttackPlaying() || !rests.IsReady(&enemy) || !_frenzies.TryStart(&enemy, Data().Duration)) return;
    rests.Start(&enemy, Data().PerEnemyCooldown);
    _rings[&enemy] = std::make_unique<TimerRing>(
        &enemy.Tf(), TimerRing::Look{Data().RingColor, Data().RingScale, Data().RingUpdateInterval});
    TrySay(&enemy, Data().PopupTextKey);
    MinotaurMechanicFx::SpawnVfx(Data().FrenzyVfx, {EnemyHead::PositionOf(enemy), {}}, Data().FrenzyVfxLifetime);
  }

  Ref<AI> VictimFor(AI& enemy) const { return EnemyFrenzy::NearestVictim(&enemy, Data().SearchRadius); }
  bool Frenzy(AI& enemy) {  // false if the enemy can't rage, or has nobody near
    return EnemyFrenzy::CanFrenzy(&enemy) && EnemyFrenzy::Begin(&enemy, EnemyStateKey(), VictimFor(enemy));
  }
  void EndFrenzy(AI& enemy) {
    EnemyFrenzy::End(&enemy, EnemyStateKey());
    _rings.Remove(&enemy);
  }

  void UpdateRings() {
    _nextRingUpdate = Time::Now() + Data().RingUpdateInterval;
    _rings.Prune();
    for (auto& [enemy, ring] : _rings)
      ring->Set(Data().Duration > 0 ? float(_frenzies.Remaining(enemy)) / Data().Duration : 0);
  }
  void Retarget() {
    _nextRetarget = Time::Now() + Data().RetargetInterval;
    for (const auto& [enemy, until] : _frenzies.Enemies()) {
      if (!enemy || EnemyFrenzy::HasVictim(enemy, EnemyStateKey())) continue;
      if (const Ref<AI> next = VictimFor(*enemy))
        EnemyFrenzy::Retarget(enemy, EnemyStateKey(), next);
      else
        _frenzies.Stop(enemy);
    }
  }

  Table<Ref<AI>, std::unique_ptr<TimerRing>> _rings;
  TimedEnemyStates _frenzies{this, {this, &FrenzyTracker::Frenzy}, {this, &FrenzyTracker::EndFrenzy}};
  double _nextRetarget = 0, _nextRingUpdate = 0;
};
}  // namespace
REGISTER_TYPE(UM_AmethystDagger_BacchicFrenzy);
