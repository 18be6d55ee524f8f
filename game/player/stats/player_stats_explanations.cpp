// Any stat by its name, for the stats window: its value, its explanation, and a check that the two agree.
#include "engine/core/enum_names.hpp"
#include "game/core/nearly_equal.hpp"
#include "game/dungeons/hooks/dungeon_stat_hooks.hpp"
#include "game/items/modifiers/damage_modifications.hpp"
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/mechanics/rings/passive_rings.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"

namespace {
constexpr float Tolerance = 0.001f;

std::string Text(float value) { return NumberText(value, "0.####"); }

std::string MismatchesOf(const HeroStatSources& sources) {
  std::string text;
  for (const HeroStatSource& line : sources.Lines) {
    if (!line.Formula) continue;
    const float value = line.Formula->Evaluate();
    if (std::abs(value - line.Value) > Tolerance * std::max(1.f, std::abs(line.Value)))
      text += fmt::format(" [{} {} = {} != {}]", EnumName(line.Kind), line.Formula->Format().value_or(""), Text(value),
                          Text(line.Value));
  }
  return text;
}

// Appends one line to the report. Returns whether the stat passes the check.
bool Report(std::string& report, const HeroStatSources& sources, float shown, float preview) {
  const float rounding = HeroStatSources::UnitOf(sources.Stat) == HeroStatUnit::Integer ? 1 : Tolerance;
  const bool previewDiffers = std::abs(preview - shown) > Tolerance;
  const std::string mismatches = MismatchesOf(sources);
  const bool passes = std::abs(sources.Total - shown) <= Tolerance && !previewDiffers && mismatches.empty() &&
                      std::abs(sources.Sum() - sources.Uncapped().value_or(sources.Total)) <= rounding;

  report += fmt::format("{}{} shown={} total={} sum={}", passes ? "ok   " : "FAIL ", EnumName(sources.Stat),
                        Text(shown), Text(sources.Total), Text(sources.Sum()));
  if (sources.Uncapped()) report += " uncapped=" + Text(*sources.Uncapped());
  if (previewDiffers) report += " preview=" + Text(preview);
  const auto formulas = std::ranges::count_if(sources.Lines, [](const auto& line) { return line.Formula.has_value(); });
  report += fmt::format(" lines={} formulas={}{}\n", sources.Lines.size(), formulas, mismatches);
  return passes;
}
}  // namespace

float PlayerStats::HeroStatValue(HeroStat stat, bool preview, Sources sources) const {
  if (!sources && !preview)
    if (const auto cached = CachedValue(stat)) return *cached;
  return Compute(stat, preview && !sources, sources);
}

std::optional<float> PlayerStats::CachedValue(HeroStat stat) const {
  switch (stat) {
    case HeroStat::Vitality: return Vitality();
    case HeroStat::Endurance: return Endurance();
    case HeroStat::Strength: return Strength();
    case HeroStat::Dexterity: return Dexterity();
    case HeroStat::Intelligence: return Intelligence();
    case HeroStat::CarryLimitMiddle: return CaryWeightMiddle();
    case HeroStat::CarryLimitHeavy: return CaryWeightHeavy();
    case HeroStat::Health: return Health();
    case HeroStat::HealthRegen: return RegenHealthPerSec();
    case HeroStat::Stamina: return Stamina();
    case HeroStat::Energy: return Mana();
    case HeroStat::EnergyRegen: return RegenManaPerSec();
    case HeroStat::EnergyShield: return EnergyShield();
    case HeroStat::EnergyShieldRegen: return RegenEnergyShieldPerSec();
    case HeroStat::ShootAccuracy: return ShootAccuracy();
    case HeroStat::AverageArmour: return AverageArmour();
    case HeroStat::MovementSpeed: return MovementSpeed();
    default: return std::nullopt;
  }
}

float PlayerStats::Compute(HeroStat stat, bool preview, Sources sources) const {
  using enum HeroAttribute;
  auto now = [&](HeroAttribute attribute) { return AttributeOf(attribute, preview); };
  auto damage = [&](DamageType type) { return DamageDealtOf(type, preview, sources); };

  switch (stat) {
    case HeroStat::None: break;
    case HeroStat::Vitality: return float(AttributeFormula(Vitality, preview, sources));
    case HeroStat::Endurance: return float(AttributeFormula(Endurance, preview, sources));
    case HeroStat::Strength: return float(AttributeFormula(Strength, preview, sources));
    case HeroStat::Dexterity: return float(AttributeFormula(Dexterity, preview, sources));
    case HeroStat::Intelligence: return float(AttributeFormula(Intelligence, preview, sources));

    case HeroStat::CarryWeight: return sources ? TotalMassFormula(sources) : _totalMass;
    case HeroStat::CarryLimitMiddle: return CarryLimitFormula(CaryWeightMiddleRange, now(Strength), sources);
    case HeroStat::CarryLimitHeavy: return CarryLimitFormula(CaryWeightHeavyRange, now(Strength), sources);
    case HeroStat::EquipLoad: return float(EquipLoadOf(preview, sources));
    case HeroStat::GearMass: return float(GearMassOf(sources));
    case HeroStat::MovementSpeed: return MovementSpeedFormula(sources);
    case HeroStat::RollDistance: return RollDistanceScale(sources);

    case HeroStat::Health: return float(HealthFormula(now(Vitality), now(Strength), sources));
    case HeroStat::HealthRegen: return HealthRegenFormula(sources);
    case HeroStat::Stamina: return float(StaminaFormula(now(Endurance), now(Dexterity), now(Strength), sources));
    case HeroStat::StaminaRegen: return StaminaRegenFormula(sources);
    case HeroStat::Energy: return float(EnergyFormula(now(Intelligence), sources));
    case HeroStat::EnergyRegen: return EnergyRegenFormula(sources);
    case HeroStat::EnergyShield: return float(EnergyShieldFormula(now(Intelligence), sources));
    case HeroStat::EnergyShieldRegen: return EnergyShieldRegenFormula(sources);

    case HeroStat::AverageDamage: return damage(DamageType::Any);
    case HeroStat::SlashDamage: return damage(DamageType::Slash);
    case HeroStat::PierceDamage: return damage(DamageType::Pierce);
    case HeroStat::StrikeDamage: return damage(DamageType::Strike);
    case HeroStat::CleaveDamage: return damage(DamageType::Cleave);
    case HeroStat::FireDamage: return damage(DamageType::Fire);
    case HeroStat::ColdDamage: return damage(DamageType::Cold);
    case HeroStat::ElectroDamage: return damage(DamageType::Electro);
    case HeroStat::WaterDamage: return damage(DamageType::Water);
    case HeroStat::AirDamage: return damage(DamageType::Air);
    case HeroStat::EarthDamage: return damage(DamageType::Earth);
    case HeroStat::PoisonDamage: return damage(DamageType::Poison);
    case HeroStat::StrengthDamageScale: return DamageScaleOf(Strength, now(Strength), sources);
    case HeroStat::StrengthDamageBonus: return float(DamageBonusOf(Strength, now(Strength), sources));
    case HeroStat::PierceDamageScale: return DamageScaleOf(Dexterity, now(Dexterity), sources);
    case HeroStat::PierceDamageBonus: return float(DamageBonusOf(Dexterity, now(Dexterity), sources));
    case HeroStat::ShootAccuracy: return ShootAccuracyFormula(now(Dexterity), sources);
    case HeroStat::HeadShot: return HeadShotChanceFormula(HeroStatValue(HeroStat::ShootAccuracy, preview), sources);

    case HeroStat::Thorns: return ThornsFormula(sources);
    case HeroStat::ThornsFromArmour: return CalculateModified<ThornsFromArmourModification>(0, {}, sources);
    case HeroStat::AverageArmour: return AverageArmourOf(sources);
    case HeroStat::SlashArmour: return ArmourOf(DamageType::Slash, sources);
    case HeroStat::PierceArmour: return ArmourOf(DamageType::Pierce, sources);
    case HeroStat::StrikeArmour: return ArmourOf(DamageType::Strike, sources);
    case HeroStat::CleaveArmour: return ArmourOf(DamageType::Cleave, sources);
    case HeroStat::ArmourEfficiency: return ArmourEfficiencyFormula(preview, sources);
    case HeroStat::FireResist: return ResistOf(DamageType::Fire, sources);
    case HeroStat::ColdResist: return ResistOf(DamageType::Cold, sources);
    case HeroStat::ElectroResist: return ResistOf(DamageType::Electro, sources);
    case HeroStat::WaterResist: return ResistOf(DamageType::Water, sources);
    case HeroStat::AirResist: return ResistOf(DamageType::Air, sources);
    case HeroStat::EarthResist: return ResistOf(DamageType::Earth, sources);
    case HeroStat::PoisonResist: return ResistOf(DamageType::Poison, sources);
    case HeroStat::StunResist: return ResistOf(DamageType::Stun, sources);
    case HeroStat::SlashResist: return ResistOf(DamageType::Slash, sources);
    case HeroStat::PierceResist: return ResistOf(DamageType::Pierce, sources);
    case HeroStat::Block: return BlockOf(sources);
    case HeroStat::ShieldReflect: return ShieldReflectOf(sources);
    case HeroStat::DamageTaken: return DamageTakenOf(sources);
    case HeroStat::FloorModifiers: return float(FloorModifiersOf(sources));

    case HeroStat::RollCost: {
      const float pool = HeroStatValue(HeroStat::Stamina, preview);
      return StaminaSpent(float(_player->Mover().RollStaminaPrice(pool, sources, StaminaAction::Roll)), sources);
    }
    case HeroStat::AttackStaminaCost: return AttackStaminaCostOf(sources);
    case HeroStat::SprintStaminaCost: return SprintStaminaCostOf(sources);
    case HeroStat::BlockStaminaCost: return BlockStaminaCostOf(sources);
    case HeroStat::SkillCooldown: return SkillCooldownScale(sources);
  }
  return 0;
}

HeroStatSources PlayerStats::RecordHeroStat(HeroStat stat) const {
  HeroStatSources sources(stat);
  sources.Total = HeroStatValue(stat, false, &sources);
  _player->UniqueMechanics().ForEach<IHeroStatInfo>([&](UniqueMechanic& mechanic, IHeroStatInfo& source) {
    if (const auto info = source.TryGetHeroStatInfo(stat, *_player))
      MechanicSource(mechanic, &sources, info->Value, {}, HeroStatSourceOp::Info, info->Detail);
  });
  return sources;
}

bool PlayerStats::HasMechanicInfo(HeroStat stat) const {
  return std::ranges::any_of(_player->UniqueMechanics().All(), [&](const Ptr<UniqueMechanic>& mechanic) {
    const auto source = mechanic.As<IHeroStatInfo>();
    return source && source->TryGetHeroStatInfo(stat, *_player);
  });
}

HeroStatSources PlayerStats::ExplainHeroStat(HeroStat stat) const {
  HeroStatSources sources = RecordHeroStat(stat);
  sources.RemoveZeroLines();
  return sources;
}

void PlayerStats::ExplainHeroStat(HeroStat stat, std::vector<HeroStatSources>& sections) const {
  sections.push_back(ExplainHeroStat(stat));
  for (HeroStat related : RelatedStats(stat)) sections.push_back(ExplainHeroStat(related));
}

// Returns the stats that are explained below `stat`, most of them only while something changes them.
std::vector<HeroStat> PlayerStats::RelatedStats(HeroStat stat) const {
  std::vector<HeroStat> related;
  auto add = [&](HeroStat other, bool matters = true) {
    if (matters) related.push_back(other);
  };
  auto hasCostModification = [&](StaminaAction action) {
    return HasModification<StaminaCostModification>([&](const auto& cost) { return cost.Action == action; });
  };
  auto isPriceChanged = [&](StaminaAction action) {
    return hasCostModification(action) || HasStaminaPriceScale(action) || _player->UniqueMechanics().Has<UM_GlassSun>();
  };
  auto resists = [&](DamageType type) {
    return HasModification<DamageTypeResistModification>([&](const auto& resist) { return type.Is(resist.Type); });
  };

  switch (stat) {
    case HeroStat::CarryWeight:
    case HeroStat::EquipLoad: return {HeroStat::CarryLimitMiddle, HeroStat::CarryLimitHeavy};
    case HeroStat::StaminaRegen:
      add(HeroStat::AttackStaminaCost,
          isPriceChanged(StaminaAction::Attack) || IsAttackStaminaReducedByMasteries() || IsDoubleStrikeCostShown());
      add(HeroStat::SprintStaminaCost, hasCostModification(StaminaAction::Sprint) || SprintStaminaPerPoint() != 1);
      break;
    case HeroStat::Energy:
      add(HeroStat::SkillCooldown,
          HasModification<SkillCooldownModification>() || !NearlyEqual(DungeonStatHooks::SkillCooldownScale, 1));
      break;
    case HeroStat::Thorns:
      add(HeroStat::ThornsFromArmour, !ExplainHeroStat(HeroStat::ThornsFromArmour).Lines.empty());
      break;
    case HeroStat::SlashArmour: add(HeroStat::SlashResist, resists(DamageType::Slash)); break;
    case HeroStat::PierceArmour: add(HeroStat::PierceResist, resists(DamageType::Pierce)); break;
    case HeroStat::PoisonResist: add(HeroStat::StunResist, HasModification<StunResistModification>()); break;
    case HeroStat::Block:
      add(HeroStat::BlockStaminaCost,
          isPriceChanged(StaminaAction::Block) || HasMechanicInfo(HeroStat::BlockStaminaCost));
      add(HeroStat::ShieldReflect, ShieldReflectOf(nullptr) > 0);
      break;
    case HeroStat::RollCost: add(HeroStat::RollDistance, HasModification<RollDistanceModification>()); break;
    case HeroStat::GearMass:
      add(HeroStat::CarryWeight);
      add(HeroStat::MovementSpeed, HasModification<MassSpeedPenaltyReductionModification>());
      break;
    default: break;
  }
  return related;
}

bool PlayerStats::IsHeroStatShown(HeroStat stat) {
  return stat != HeroStat::FloorModifiers || !DungeonStatHooks::FloorModifiers.empty();
}

HeroStatAttributes PlayerStats::HeroStatAttributesOf(HeroStat stat, HeroStatAttributeMap& known) const {
  if (const auto attributes = known.TryGet(stat)) return *attributes;
  HeroStatAttributes attributes;
  const HeroStatSources sources = RecordHeroStat(stat);
  for (const HeroStatSource& line : sources.Lines) {
    const bool contributes = !sources.IsZeroLine(line);
    if (line.Kind == HeroStatSourceKind::Attribute)
      attributes = attributes.With(line.Attribute, contributes);
    else if (line.Kind == HeroStatSourceKind::Stat && line.Stat != stat)
      attributes = attributes.With(HeroStatAttributesOf(line.Stat, known), contributes);
  }
  known.Set(stat, attributes);
  return attributes;
}

std::string PlayerStats::CheckHeroStatSources() const {
  const bool isPending = HasPendingPoints();
  std::string lines;
  int failed = 0;
  for (int index = 1; index < HeroStatCount; ++index) {
    const HeroStat stat{index};
    const bool isNoSum = stat == HeroStat::EquipLoad || stat == HeroStat::GearMass || stat == HeroStat::FloorModifiers;
    if (isNoSum) continue;
    const float shown = HeroStatValue(stat);
    failed += !Report(lines, RecordHeroStat(stat), shown, isPending ? shown : HeroStatValue(stat, true));
  }
  return fmt::format("hero stat sources: {}{}\n{}", failed == 0 ? "all match" : fmt::format("{} FAILED", failed),
                     isPending ? " (preview not checked: stat points pending)" : "", lines);
}
