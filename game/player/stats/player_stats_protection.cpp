// What protects the hero, what increases the damage that he takes, and the damage that he returns (thorns).
#include "game/core/nearly_equal.hpp"
#include "game/dungeons/hooks/dungeon_stat_hooks.hpp"
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/masteries/defense/defense_mastery_data.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/mechanics/rings/passive_rings.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/explanation/hero_stat_sources_recording.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/services/facade.hpp"

namespace Record = HeroStatSourcesRecording;

namespace {
// Counted from AttributeStart, not from zero.
constexpr float DexterityForFullEfficiency = 400;

// The body is recognised by the address of its slot, so pass the slot itself and not a copy.
float HitChanceOf(const IEquipmentSlot& slot, PlayerEquipment& equipment) {
  return PlayerStats::ArmourHitChance(&slot == &equipment.Body(), int(equipment.ArmourSlots().size()));
}
}  // namespace

// The armour of each piece is multiplied by the average of an even share and the piece's chance of being hit. A shield
// adds all of its armour, but only against the damage types that some piece covers.
PlayerStats::ArmourMap PlayerStats::CalculateArmourByDamageType(DamageType explained, Sources sources) const {
  PlayerEquipment& equipment = _player->Equipment();
  ArmourMap armour;
  for (const IEquipmentSlot* slot : equipment.ArmourSlots()) {
    const auto piece = slot->Data().As<ArmourData>();
    if (!piece) continue;
    // Divides by all armour slots, empty ones included, so a missing piece lowers the total and
    // does not pass its weight to the others. With 4 slots and a hit chance of 0.4 the weight is
    // (0.25 + 0.4) / 2 = 0.325, and 40 armour counts as 13.
    const float weight = (1 / float(equipment.ArmourSlots().size()) + HitChanceOf(*slot, equipment)) / 2;
    for (const auto& [type, value] : piece->GetArmourReducedByDurability(slot->Item()))
      armour[type] +=
          Record::Equipment(type == explained ? sources : nullptr, *slot, weight * value,
                            HeroStatTerm::Times(value, HeroStatTerm::Number, weight, HeroStatTerm::Percent));
  }

  // Must follow the loop over the pieces: shields only add to entries that already exist in the
  // map, so without any armour a shield adds nothing here.
  for (const PlayerEquipment::Slot* slot : equipment.HeroWeaponSlots()) {
    const auto shield = slot->HeldWeaponData();
    if (!shield || !shield->IsShield() || !slot->IsActive()) continue;
    for (const auto& [against, value] : shield->GetArmourReducedByDurability(slot->Item()))
      for (auto& [type, total] : armour)
        if (type.Is(against))
          total += Record::Equipment(type == explained ? sources : nullptr, *slot, value, HeroStatTerm::Full(value));
  }
  return armour;
}

// An explanation needs the whole calculation again, because its lines are recorded along the way;
// otherwise the map from ArmourByDamageType is enough. A type that nothing covers gives 0.
float PlayerStats::ArmourOf(DamageType type, Sources sources) const {
  auto entryOf = [type](const ArmourMap& armour) { return armour.Has(type) ? *armour.Find(type) : 0; };
  return sources ? entryOf(CalculateArmourByDamageType(type, sources)) : entryOf(ArmourByDamageType());
}

float PlayerStats::AverageArmourOf(Sources sources) const {
  const ArmourMap& armour = ArmourByDamageType();
  float sum = 0;
  for (const auto& [type, value] : armour) {
    sum += value;
    if (!sources) continue;
    // Each type is explained separately and then scaled down, so that the lines add up to the
    // average: with 4 types, a line of 20 becomes 5.
    HeroStatSources ofType(sources->Stat);
    ArmourOf(type, &ofType);
    sources->AddScaled(ofType, 1 / float(armour.Count()));
  }
  // Avoids a division by zero when no armour is worn.
  return armour.IsEmpty() ? 0 : sum / float(armour.Count());
}

float PlayerStats::AddArmourEfficiencyFormula(int dexterity, Sources sources) const {
  constexpr float Span = MaxArmourEfficiency - BaseArmourEfficiency;
  // Dexterity below the start counts as none, and points past 400 add nothing: 100 points give a
  // quarter of the span.
  const float points = std::clamp(float(dexterity - AttributeStart), 0.f, DexterityForFullEfficiency);
  // The term takes the attribute's full value and its start, so the start is added back.
  const auto term = HeroStatTerm::PerPoint(points + AttributeStart, Span / DexterityForFullEfficiency,
                                           HeroStatTerm::Percent, AttributeStart);
  float bonus =
      Record::Attribute(sources, HeroAttribute::Dexterity, Span * (points / DexterityForFullEfficiency), term);
  // Here the percentages apply to the dexterity bonus; ArmourEfficiencyFormula applies them to the
  // gear's average. The mastery's flat bonus is added afterwards and is not scaled.
  bonus = CalculateModified<TotalArmourEfficiencyModification>(bonus, {}, sources);
  if (const auto defense = Facade::GetMasteryData<DefenseMasteryData>())
    bonus += Record::Mastery(sources, defense->ArmourEfficiency.Get(), defense->ArmourEfficiency->FlatArmourEff());
  return bonus;
}

// Averages over the worn pieces only, so an empty slot does not lower the efficiency as it lowers
// the armour: pieces of 0.6 and 0.4 give 0.3 + 0.2 = 0.5. With nothing worn the loop does not run,
// and there is no division by zero.
float PlayerStats::ArmourEfficiencyFormula(bool preview, Sources sources) const {
  auto worn = _player->Equipment().ArmourSlots() |
              std::views::filter([](const IEquipmentSlot* slot) { return bool(slot->Data().As<ArmourData>()); });
  const float count = float(std::ranges::distance(worn));
  float efficiency = 0;
  for (const IEquipmentSlot* slot : worn) {
    const float own = slot->Data().As<ArmourData>()->ArmourEfficiency();
    efficiency +=
        Record::Equipment(sources, *slot, own / count, HeroStatTerm::Ratio(own, HeroStatTerm::Percent, count));
  }
  efficiency = CalculateModified<TotalArmourEfficiencyModification>(efficiency, {}, sources);
  // An explanation ignores the preview and uses the hero's current dexterity.
  efficiency += AddArmourEfficiencyFormula(AttributeOf(HeroAttribute::Dexterity, preview && !sources), sources);
  return Record::Clamp(sources, efficiency, {}, MaxArmourEfficiency);
}

// The first mechanic that makes the hero immune settles the result at 1, past the limit that
// MaxModResist sets for ordinary resistance.
float PlayerStats::ResistOf(DamageType type, Sources sources) const {
  for (const auto& mechanic : _player->UniqueMechanics().All())
    if (const auto immunity = mechanic.As<IDamageImmunity>(); immunity && immunity->IsImmune(*_player, type))
      return MechanicSource(*mechanic, sources, 1, {}, HeroStatSourceOp::Set);
  return Record::Clamp(sources, _player->CalculateModResist(type, sources), {}, CharacterBase::MaxModResist);
}

void PlayerStats::ResistStun(DamageValidationEventArgs& hit) const {
  const float resist = std::min(_player->CalculateModResist(DamageType::Stun), CharacterBase::MaxModResist);
  // A negative resistance is ignored and does not strengthen the stun. A resistance of 0.3 turns
  // 50 into 35.
  if (resist > 0) hit.ModifiedDamage = RoundToInt((1 - resist) * float(hit.ModifiedDamage));
}

void PlayerStats::ValidateDamageTaken(DamageValidationEventArgs& hit) const {
  // Negations go first, so the validation handlers see the hit as the negations left it.
  DamageNegations.RaiseGuarded(hit);
  DamageTakenValidation.RaiseGuarded(hit);
}

float PlayerStats::GlassSunDamageTakenScale() const {
  return _player->UniqueMechanics().Has<UM_GlassSun>() ? 1 + UM_GlassSun::ExtraDamage : 1;
}

// Returns how much more damage the hero takes: 0.2 for a fifth more.
float PlayerStats::DamageTakenOf(Sources sources) const {
  // Factors multiply, and the 1 is taken off only at the end: 1.2 and 1.5 make 1.8, which is
  // returned as 0.8.
  float scale = 1;
  if (const auto ring = _player->UniqueMechanics().TryGet<UM_GlassSun>())
    scale = ApplyScale(*ring, scale, GlassSunDamageTakenScale(), sources);
  for (const auto& [factor, name] : DungeonStatHooks::EnemyDamageDealtSources) {
    // Recorded before `scale` changes, since the line shows the step from the old value.
    Record::Effect(sources, name, scale * factor - scale, HeroStatTerm::Multiplier(scale, factor),
                   LocString("Master", "hero-stats-enemy-hits"));
    scale *= factor;
  }
  for (const auto& source : _player->FindAll<IDamageTakenScale>())
    if (const float factor = source->DamageTakenScale(*_player); !NearlyEqual(factor, 1))
      scale = ApplyScale(source->Mechanic(), scale, factor, sources);
  return scale - 1;
}

float PlayerStats::BlockOf(Sources sources) const {
  PlayerEquipment::Slot* slot = _player->Blocker().ActiveShieldSlot();
  return slot && slot->HeldWeaponData() ? slot->HeldWeaponData()->BlockDamageReduction(*slot, sources) : 0;
}

float PlayerStats::ShieldReflectOf(Sources sources) const {
  const PlayerEquipment::Slot* slot = _player->Blocker().ActiveShieldSlot();
  return ShieldThornsShare(slot ? slot->HeldWeaponData().Get() : nullptr, sources);
}

// Shares of several mechanics add up. Without a shield the result is 0.
float PlayerStats::ShieldThornsShare(const WeaponData* shield, Sources sources) const {
  if (!shield) return 0;
  float share = 0;
  _player->UniqueMechanics().ForEach<IShieldThorns>([&](UniqueMechanic& mechanic, IShieldThorns& thorns) {
    share += MechanicSource(mechanic, sources, thorns.BlockedShare(*shield));
  });
  return share;
}

// Counts only the mechanics of this piece, and gives 0 for a null or empty slot.
float PlayerStats::SelfThorns(const IEquipmentSlot* slot) {
  float share = 0;
  if (slot && slot->Data())
    for (const auto& mechanic : slot->Data()->UniqueMechanics())
      if (const auto thorns = mechanic.As<ISelfThorns>()) share += thorns->SelfThorns();
  return share;
}

// For a real hit, where the piece is known; ThornsFormula weighs every piece by its chance
// instead.
float PlayerStats::Thorns(const IEquipmentSlot* hitSlot) const {
  return CalculateModified<ThornsModification>(0) + SelfThorns(hitSlot);
}

// The thorns to expect when a random piece is hit.
float PlayerStats::ThornsFormula(Sources sources) const {
  float thorns = CalculateModified<ThornsModification>(0, {}, sources);
  for (const IEquipmentSlot* slot : _player->Equipment().ArmourSlots()) {
    // The chance is used alone, without the even share that armour gets: 0.5 thorns on a piece hit
    // 40% of the time add 0.2.
    const float own = SelfThorns(slot), chance = HitChanceOf(*slot, _player->Equipment());
    if (!NearlyEqual(own, 0))
      thorns += Record::Equipment(sources, *slot, own * chance,
                                  HeroStatTerm::Times(own, HeroStatTerm::Percent, chance, HeroStatTerm::Percent));
  }
  return thorns;
}

int PlayerStats::FloorModifiersOf(Sources sources) {
  const auto& modifiers = DungeonStatHooks::FloorModifiers;
  for (const auto& [name, detail, isPositive] : modifiers) Record::Note(sources, name, detail, isPositive);
  // The trap minimum is an extra note: it appears only beside floor modifiers and is not part of
  // the returned count.
  if (sources && !modifiers.empty() && DungeonStatHooks::TrapMinimumDamage > 0)
    Record::Note(sources, LocString("Master", "hero-stats-trap-minimum", DungeonStatHooks::TrapMinimumDamage));
  return int(modifiers.size());
}
