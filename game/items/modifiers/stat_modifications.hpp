// A class for each number of the hero and his items that modifications can change, except damage, armour and resists.
#pragma once
#include <optional>

#include "game/items/definitions/item_category.hpp"
#include "game/items/modifiers/modification.hpp"
#include "game/player/stats/stamina_action.hpp"

class ItemData;

// The hero's pools, attributes and the like.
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

// The hero's other numbers.
struct CarryLimitModification : BaseModification {};
struct MassSpeedPenaltyReductionModification : BaseModification {};
struct RollDistanceModification : BaseModification {};
struct SkillCooldownModification : BaseModification {};
struct GoldFindModification : BaseModification {};
struct ThornsModification : BaseModification {};
struct ThornsFromArmourModification : BaseModification {};

// Properties of the item that has the modification.
struct BlockingDamageReductionModification : BaseModification {};
struct DurabilityModification : BaseModification {};
struct MassModification : BaseModification {};
struct StaminaPriceModification : BaseModification {};
struct ManaPriceModification : BaseModification {};
struct PotionInstantRegenModification : BaseModification {};
struct PotionRegenPerDurationModification : BaseModification {};
struct PotionRegenDurationModification : BaseModification {};

struct StaminaCostModification : BaseModification {
  StaminaAction Action = StaminaAction::Attack;  // Roll: applies to steps back too
  std::optional<ItemCategory> WeaponCategory, ExcludedWeaponCategory;

  bool AppliesTo(StaminaAction action, const ItemData* weapon) const;  // null weapon: the action uses none
};
