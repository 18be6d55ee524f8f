// Tireless: each kill restores some of the hero's stamina.
#include "game/combat/health/stamina.hpp"
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/player/attack/player_attacker.hpp"

namespace {
class UM_Vanquisher_Tireless : public HoplitePower<class TirelessTracker> {
 public:
  static constexpr Name PopupKey = "vanquisher-tireless-popup";

  float StaminaPerKill = 0.1f;  // share of the maximum stamina

  bool CanStackThisEffects() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {"vanquisher-tireless", PopupKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line("vanquisher-tireless", Percent(StaminaPerKill))};
  }
  void Describe(Fields& f) override { f("staminaPerKill", StaminaPerKill); }
};

// Two items with this power restore twice as much.
class TirelessTracker : public HopliteMechanicTrackerOf<UM_Vanquisher_Tireless> {
  void Begin() override { Player().Attacker().EnemyKilled.Add(this, &TirelessTracker::OnEnemyKilled); }
  void OnEnemyKilled(const EnemyKill&) {
    for (int carrier = 0; carrier < Users(); ++carrier) Player().Stamina().HealPercents(Data().StaminaPerKill);
    MechanicWords::TryShowOnHero(Player(), &Mechanic(), UM_Vanquisher_Tireless::PopupKey);
  }
};
}  // namespace
REGISTER_TYPE(UM_Vanquisher_Tireless);
