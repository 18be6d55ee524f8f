// Pulse: spending mana or stamina costs health, except for the stamina that sprinting and climbing take. The more
// health the hero has lost, the harder he hits.
#include "game/combat/health/mana.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/mechanics/mechanic_traits.hpp"
#include "game/player/defence/health_price_tag.hpp"
#include "game/player/defence/stamina_consumption_tags.hpp"
#include "game/services/facade.hpp"

namespace {
class UM_Pulse : public HoplitePower<class HpConsumer>, public IRawDamageIncrease {
 public:
  static constexpr float HpConsumptionPercent = 0.02f, DamageIncreasePercent = 0.1f;

  float CurrentDamageIncreasePercent(const Player& player) const override {  // grows with each tenth of health missing
    const HealthBase& health = *player.Health();
    const int missing = health.MaxValue() - health.Value();
    return DamageIncreasePercent * float(missing * 10 / std::max(health.MaxValue(), 1));
  }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    const float now = Facade::Player ? CurrentDamageIncreasePercent(*Facade::Player) : 0;
    return {Line("consumes-max-hp-per-stamina-or-mana-consumption", NumberText(HpConsumptionPercent, "0%")),
            Line("gain-damage-for-hp-loss", NumberText(DamageIncreasePercent, "+0%"),
                 NumberText(DamageIncreasePercent, "0%"), NumberText(now, "+0.#%;-0.#%"))};
  }
};

// Two items with this power cost twice as much health, but don't increase the damage any further.
class HpConsumer : public HopliteMechanicTracker {
  void Begin() override {
    Player().Stamina().DamageTaken.Add(this, &HpConsumer::StaminaConsumed);
    Player().ManaPool().DamageTaken.Add(this, [this](const DamageTakenEventArgs& spent) { PayFor(spent); });
  }

  void StaminaConsumed(const DamageTakenEventArgs& spent) {
    const Tags& why = spent.CustomData();
    if (!why.Has<SprintStaminaConsumptionTag>() && !why.Has<ClimbStaminaConsumptionTag>()) PayFor(spent);
  }
  void PayFor(const DamageTakenEventArgs& spent) {
    if (spent.Damage <= 0) return;  // DamageTaken is raised even for a blow that costs no mana
    for (int carrier = 0; carrier < Users(); ++carrier) ConsumeHealth();
  }
  void ConsumeHealth() {
    HealthBase& health = *Player().Health();
    const int cost = std::max(RoundToInt(float(health.MaxValue()) * UM_Pulse::HpConsumptionPercent), 1);
    const int mostHeSurvives = health.Value() - 1;
    if (mostHeSurvives >= 1) health.TakeDamage(std::min(cost, mostHeSurvives), nullptr, {HealthPriceTag{}});
  }
};
}  // namespace
REGISTER_TYPE(UM_Pulse);
