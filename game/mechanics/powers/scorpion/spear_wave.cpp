// The whole scorpion kit: after several hits on the hero, blocked or not, spears rise out of the ground under enemies.
#include "game/combat/damage/enemy_hit.hpp"
#include "game/mechanics/effects/rising_spears.hpp"
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/input/player_target_finder.hpp"

namespace {
class UM_ScorpionHeavy_FullSet_SpearWave : public HoplitePower<class SpearWaveTracker> {
 public:
  static constexpr Name PopupKey = "scorpion-spear-wave-popup", CounterKey = "scorpion-spear-wave";
  static constexpr int HitsToCharge = 5, MaxTargets = 5;
  static constexpr float ChargeCooldown = 0.25f, ReleaseHighlightDuration = 0.5f, VfxLifetime = 5;
  static constexpr float WaveSpeed = 12;  // metres a second, from the hero outwards
  static constexpr DamagePair SpearDamage{DamageType::Pierce, 200}, PoisonDamage{DamageType::Poison, 30, 10};

  bool CanStackThisEffects() const override { return true; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(CounterKey, HitsToCharge), Row(AmountOfDamage(SpearDamage)),
            Line("n-stat-over-sec-no-color", KindOfDamage(PoisonDamage.Type), PoisonDamage.TotalValue(),
                 PoisonDamage.Duration)};
  }
};

using SpearWave = UM_ScorpionHeavy_FullSet_SpearWave;

class SpearWaveTracker : public HopliteMechanicTrackerOf<SpearWave> {
 public:
  void OnFrame() override {
    if (_highlightEndTime <= 0 || Time::Now() < _highlightEndTime) return;
    _highlightEndTime = 0;
    ShowCounter();
  }

 private:
  struct Wave : Shared {
    MeleeAttacker::HitSet Struck;  // so that each enemy is hit once, however many spears rise around him
  };

  void Begin() override {
    Player().Health()->DamageTaken.Add(this, &SpearWaveTracker::HitTaken);
    OnEnd([&counters = Player().UniqueMechanics().Counters] { counters.Remove(SpearWave::CounterKey.Text()); });
    Load().Detach();
    ShowCounter();
  }
  Task<> Load() { _spears = co_await Assets::Load<Template>("ScorpionFullSetSpearsVfx").ReleaseWith(Object()).Wait(); }

  void ShowCounter() {
    const bool isReleased = _highlightEndTime > 0;
    Player().UniqueMechanics().Counters.Set(SpearWave::CounterKey.Text(),
                                            {.Source = &Mechanic(),
                                             .Current = isReleased ? SpearWave::HitsToCharge : _charge,
                                             .Max = SpearWave::HitsToCharge,
                                             .IsHighlighted = isReleased});
  }

  void HitTaken(const DamageTakenEventArgs& hit) {
    const double now = Time::Now();
    if (!hit.ValidationArgs || !EnemyHit::IsEnemyHit(*hit.ValidationArgs, Object()) || now < _nextChargeTime) return;
    _nextChargeTime = now + SpearWave::ChargeCooldown;
    _charge = (_charge + 1) % SpearWave::HitsToCharge;
    const bool isCharged = _charge == 0;
    _highlightEndTime = isCharged ? now + SpearWave::ReleaseHighlightDuration : 0;
    ShowCounter();
    if (!isCharged) return;
    ReleaseWave();
    MechanicWords::TryShowOnHero(Player(), &Mechanic(), SpearWave::PopupKey);
  }

  void ReleaseWave() {
    if (!_spears) return;
    const auto wave = Make<Wave>();
    for (const Vec3 place : NearestTargets())
      RaiseSpears(place, Distance(Tf().Position(), place) / SpearWave::WaveSpeed, wave).Detach();
  }

  std::vector<Vec3> NearestTargets() const {
    struct Target {
      Ref<::Health> Body;
      Vec3 Place;
      float DistanceSquared;
    };
    const Vec3 origin = Tf().Position();
    std::vector<Target> targets;
    for (const Ref<Collider>& collider : Player().TargetFinder().DetectedTargets()) {
      const Ref<::Health> body = collider ? collider->FindAbove<::Health>() : nullptr;
      const bool isKnown = std::ranges::find(targets, body, &Target::Body) != targets.end();
      if (!body || !body->IsAlive() || isKnown) continue;
      const Vec3 middle = collider->WorldBounds().Center();
      targets.push_back({body, {middle.X, origin.Y, middle.Z}, LengthSquared(collider->ClosestPoint(origin) - origin)});
    }
    if (targets.empty()) return {origin};
    std::ranges::stable_sort(targets, {}, &Target::DistanceSquared);
    std::vector<Vec3> places;
    for (const Target& target : targets | std::views::take(SpearWave::MaxTargets)) places.push_back(target.Place);
    return places;
  }

  Task<> RaiseSpears(Vec3 place, double delay, Ptr<Wave> wave) {
    co_await Wait::Seconds(delay, this);
    const Ref<MeleeAttacker> spears = RisingSpears::Raise(
        *_spears, place, {Object(), {SpearWave::SpearDamage, SpearWave::PoisonDamage}, SpearWave::VfxLifetime});
    co_await Wait::Seconds(RisingSpears::RiseSeconds, spears);  // they strike even if the hero takes the kit off now
    RisingSpears::Strike(*spears, &wave->Struck);
  }

  Ptr<Template> _spears;
  int _charge = 0;
  double _nextChargeTime = 0, _highlightEndTime = 0;
};
}  // namespace
REGISTER_TYPE(UM_ScorpionHeavy_FullSet_SpearWave);
