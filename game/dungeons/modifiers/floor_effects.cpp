/*
 * Folds the picked modifiers of a floor into one set of factors, sums and stat modifications. Of
 * starts from neutral values and hands each pick to Add, which turns its whole-number percentage
 * into a share and changes the fields that its effect concerns, so picks of the same effect stack.
 * ShowInStats then copies part of the result into the static DungeonStatHooks, replacing what an
 * earlier call put there.
 */
#include "game/dungeons/modifiers/floor_effects.hpp"

#include "game/dungeons/modifiers/dungeon_floor_modifier_pool.hpp"
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/ui/windows/dungeons/dungeon_ui_text.hpp"

namespace {
// Keeps one pick from bringing the cooldown to zero or below: a value of 95 would give 0.05 and
// counts as 0.1. The bound is per pick, so two such picks still multiply to 0.01.
constexpr float LeastCooldown = 0.1f;

template <class T> PlayerStats::RunModification OfHero(Modification change, const LocString& name) {
  auto modification = std::make_shared<T>();
  modification->Modification = change;
  return {std::move(modification), name};
}

// The stats window has room for one source per factor, so the first named pick keeps it.
void SetFirst(LocString& source, const LocString& name) {
  if (!source.IsSet()) source = name;
}
}  // namespace

FloorEffects FloorEffects::Of(std::span<const PickedModifier> picks, const DungeonFloorModifierPool* pool) {
  FloorEffects effects;
  for (const PickedModifier& pick : picks) {
    // Without a pool, or with an id that it lacks, the pick still takes effect; just its title and
    // description stay empty.
    const auto* definition = pool ? pool->Find(pick.Id) : nullptr;
    const LocString name = definition ? definition->Title : LocString();
    const LocString detail =
        definition ? DungeonUIText::ModifierDescription(definition->Description, pick) : LocString();
    effects.All.push_back({name, detail, pick.Polarity == ModifierPolarity::Positive});
    effects.Add(pick, name);
  }
  return effects;
}

void FloorEffects::Add(const PickedModifier& pick, const LocString& name) {
  // A value of 25 gives a share of 0.25, more = 1.25 and less = 0.75.
  const float share = float(pick.Value) / 100;
  const float more = 1 + share, less = 1 - share;
  switch (pick.Effect) {
    case ModifierEffect::ElementWeakness:
      if (pick.Element != DungeonElement::None) DamageTakenByElement.at(size_t(pick.Element)) *= more;
      break;
    case ModifierEffect::TrapMastery: TrapDamageToEnemies *= more; break;
    case ModifierEffect::GoldRush: EnemyGold *= more; break;
    case ModifierEffect::Vigour:
      HeroStats.push_back(OfHero<TotalHealthModification>(Modification::Percent(share), name));
      break;
    case ModifierEffect::Swiftness: HeroSpeed *= more; break;
    case ModifierEffect::Thorns:
      HeroStats.push_back(OfHero<ThornsModification>(Modification::Plain(share), name));
      break;
    case ModifierEffect::Regeneration:
      HeroStats.push_back(OfHero<HealthRegenerationModification>(Modification::Percent(share), name));
      break;
    case ModifierEffect::SkillHaste:
      SkillCooldown *= std::max(less, LeastCooldown);
      SetFirst(SkillCooldownSource, name);
      break;
    case ModifierEffect::PotentPotions: PotionHealing *= more; break;
    case ModifierEffect::Fortified: EnemyHealth *= more; break;
    case ModifierEffect::Savage:
      EnemyDamage *= more;
      EnemyDamageSources.push_back({more, name});
      break;
    case ModifierEffect::CursedBlades: ManaLoss += share; break;
    // A value above 100 would otherwise turn healing into damage.
    case ModifierEffect::FrailHealing: PotionHealing *= std::max(less, 0.f); break;
    case ModifierEffect::Plague:
      // Amounts add up while the rate is the highest one: 30 at 5 and 20 at 8 make 50 at 8.
      Poison += float(pick.Value);
      PoisonPerSecond = std::max(PoisonPerSecond, float(pick.SecondValue));
      break;
    case ModifierEffect::Frenzy: WoundedEnemyDamage *= more; break;
    case ModifierEffect::BloodPact:
      EnemyDamage *= more;
      EnemyDamageSources.push_back({more, name});
      HeroDamage *= more;
      SetFirst(HeroDamageSource, name);
      break;
    case ModifierEffect::VolatileTraps:
      TrapDamageToEnemies *= more;
      TrapDamageToHero *= more;
      break;
  }
}

void FloorEffects::ShowInStats() const {
  DungeonStatHooks::PotionHealScale = PotionHealing;
  DungeonStatHooks::SkillCooldownScale = SkillCooldown;
  DungeonStatHooks::SkillCooldownSource = SkillCooldownSource;
  DungeonStatHooks::PlayerDamageDealtScale = HeroDamage;
  DungeonStatHooks::PlayerDamageDealtSource = HeroDamageSource;
  DungeonStatHooks::EnemyDamageDealtScale = EnemyDamage;
  DungeonStatHooks::EnemyDamageDealtSources = EnemyDamageSources;
  DungeonStatHooks::FloorModifiers = All;
}
