// Conquest: each kill makes the hero stronger, until he goes too long without one.
#include "game/mechanics/defence/scale_damage_taken.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/follow_up/follow_up_hits.hpp"
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/mechanics/mechanic_traits.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/stats/player_stats.hpp"

namespace {
class UM_Vanquisher_Conquest : public HoplitePower<class ConquestTracker> {
 public:
  static constexpr std::string_view CounterKey = "conquest";
  static constexpr Name PopupKey = "vanquisher-conquest-popup";

  int MaxStacks = 5;
  float DamagePerStack = 0.06f;
  float DamageTakenReductionAtMaxStacks = 0.2f;
  float StackKeepTime = 6, StackDecayInterval = 1;  // seconds from the last kill, and then for each stack
  Color PopupColor = MechanicWords::Gold;

  bool CanStackThisEffects() const override { return true; }
  std::vector<Name> LocalizationKeys() const override {
    return {"vanquisher-conquest", "vanquisher-conquest-damage", "vanquisher-conquest-damage-taken",
            "vanquisher-conquest-decay", PopupKey};
  }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line("vanquisher-conquest", MaxStacks),
            Line("vanquisher-conquest-damage", NumberText(DamagePerStack, "+0.#%")),
            Line("vanquisher-conquest-damage-taken", MaxStacks, Percent(DamageTakenReductionAtMaxStacks)),
            Line("vanquisher-conquest-decay", NumberText(StackKeepTime, "0.#"), NumberText(StackDecayInterval, "0.#"))};
  }
  void Describe(Fields& f) override {
    f("maxStacks", MaxStacks);
    f("damagePerStack", DamagePerStack);
    f("damageTakenReductionAtMaxStacks", DamageTakenReductionAtMaxStacks);
    f("stackKeepTime", StackKeepTime);
    f("stackDecayInterval", StackDecayInterval);
    f("popupColor", PopupColor);
  }
};

class ConquestTracker : public HopliteMechanicTrackerOf<UM_Vanquisher_Conquest>, public IDamageTakenScale {
 public:
  const UniqueMechanic& Mechanic() const override { return Data(); }
  float DamageTakenScale(const ::Player&) const override {
    return _stacks < Data().MaxStacks ? 1 : 1 - Data().DamageTakenReductionAtMaxStacks;
  }

  void OnFrame() override {
    if (_stacks == 0 || Time::Now() < _nextDecayAt) return;
    _nextDecayAt = Time::Now() + Data().StackDecayInterval;
    SetStacks(_stacks - 1);
  }

 private:
  void Begin() override {
    Player().Attacker().EnemyKilled.Add(this, &ConquestTracker::OnEnemyKilled);
    Player().Health()->Death.Add(this, [this](const DamageTakenEventArgs&) { SetStacks(0); });
    Player().Stats().DamageTakenValidation.Add(HandlerPlace::Multiply, this, &ConquestTracker::ReduceDamageTaken);
    Player().OutgoingDamageValidation.Add(HandlerPlace::Judge, this, &ConquestTracker::ShowWord);
    OnEnd([this] {
      Player().Stats().DamageDealtScaler.Remove(&Data());
      Player().UniqueMechanics().Counters.Remove(UM_Vanquisher_Conquest::CounterKey);
    });
    SetStacks(0);
  }

  void SetStacks(int stacks) {
    _stacks = std::clamp(stacks, 0, Data().MaxStacks);
    MechanicScaler& dealt = Player().Stats().DamageDealtScaler;
    if (_stacks > 0)
      dealt.Set(&Data(), 1 + Data().DamagePerStack * float(_stacks));
    else
      dealt.Remove(&Data());
    Player().UniqueMechanics().Counters.Set(UM_Vanquisher_Conquest::CounterKey,
                                            {.Source = &Data(), .Current = _stacks, .Max = Data().MaxStacks});
  }

  void OnEnemyKilled(const EnemyKill&) {
    _nextDecayAt = Time::Now() + Data().StackKeepTime;
    SetStacks(_stacks + 1);
  }
  void ReduceDamageTaken(DamageValidationEventArgs& hit) { ScaleDamageTaken(hit, DamageTakenScale(Player())); }
  void ShowWord(DamageValidationEventArgs& hit) {
    if (_stacks == 0 || hit.ModifiedDamage <= 0 || !FollowUpHits::CountsAsHit(hit)) return;
    if (hit.Sender && EnemyClass::TryGetFoe(&hit.Sender->Object()))
      MechanicWords::TryShow(Player(), &Data(), hit.Sender, UM_Vanquisher_Conquest::PopupKey, Data().PopupColor, false);
  }

  int _stacks = 0;
  double _nextDecayAt = 0;
};
}  // namespace
REGISTER_TYPE(UM_Vanquisher_Conquest);
