/*
 * Raises the regeneration rate with the number of living summons. RegeneratingPool::OnFrame asks
 * for the rate anew in each frame, so a change in their number takes effect at once.
 */
#include "game/combat/health/mana.hpp"

#include "engine/data/types.hpp"
#include "game/masteries/spirit/spirit_mastery_data.hpp"
#include "game/player/skills/skill_summon_base.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(Mana);

float Mana::CurrentRegenRate() const {
  const int summons = Skill_SummonBase::TotalAliveSummons();
  const auto spirit = summons > 0 ? Facade::GetMasteryData<SpiritMasteryData>() : nullptr;
  // Three summons with a bonus of 0.2 each give a factor of 1.6.
  if (!spirit || !spirit->SummonEnergyRegen) return RegenPerSecond();
  return RegenPerSecond() * (1 + float(summons) * spirit->SummonEnergyRegen->ManaRegenPerAliveSummon());
}
