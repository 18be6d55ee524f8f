// The numbers of the hero and of his things that modifications change, a class for each.
#pragma once
#include <optional>

#include "game/items/definitions/item_category.hpp"
#include "game/items/modifiers/modification.hpp"
#include "game/player/stats/stamina_action.hpp"

class ItemData;

// The hero's pools and attributes.
struct TotalHealthModification : BaseModification {};
struct TotalManaModification : BaseModification {};
struct TotalStaminaModification : BaseModification {};
struct TotalEnergyShieldModification : BaseModification {};
struct TotalVitalityModification : BaseModification {};
struct TotalEnduranceModification : BaseModification {};
struct TotalStrengthModification : BaseModification {};
struct TotalDexterityModification : BaseModification {};
struct TotalIntelligenceModification : BaseModification {};
struct TotalShootAccuracyModification : BaseModification {};
struct TotalArmourEfficiencyModification : BaseModification {};
struct HealthRegenerationModification : BaseModification {};
struct ManaRegenerationModification : BaseModification {};
struct EnergyShieldRegenerationModification : BaseModification {};
struct StaminaRegenerationModification : BaseModification {};

// What he can do.
struct CarryLimitModification : BaseModification {};
struct MassSpeedPenaltyReductionModification : BaseModification {};
struct RollDistanceModification : BaseModification {};
struct SkillCooldownModification : BaseModification {};
struct GoldFindModification : BaseModification {};
struct ThornsModification : BaseModification {};
struct ThornsFromArmourModification : BaseModification {};

// The item that carries them.
struct BlockingDamageReductionModification : BaseModification {};
struct DurabilityModification : BaseModification {};
struct MassModification : BaseModification {};
struct StaminaPriceModification : BaseModification {};
struct ManaPriceModification : BaseModification {};
struct PotionInstantRegenModification : BaseModification {};
struct PotionRegenPerDurationModification : BaseModification {};
struct PotionRegenDurationModification : BaseModification {};

struct StaminaCostModification : BaseModification {
  StaminaAction Action = StaminaAction::Attack;  // one for rolls holds for steps back too
  std::optional<ItemCategory> WeaponCategory, ExcludedWeaponCategory;

  bool AppliesTo(StaminaAction action, const ItemData* weapon) const;  // no weapon: unarmed
};
