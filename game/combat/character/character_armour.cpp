// How armour reduces a hit, how the hit wears out armour and weapon, and the damage that thorns send back.
#include "engine/core/random.hpp"
#include "game/combat/character/character_base.hpp"
#include "game/combat/character/incoming_damage_scale.hpp"
#include "game/combat/damage/enemy_hit.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/feedback/damage_popup.hpp"
#include "game/combat/weapons/weapon.hpp"
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/player/equipment/player_equipment_slot.hpp"
#include "game/player/stats/player_stats.hpp"

namespace {
constexpr float MaxEfficiency = 0.9f;  // at least a tenth of every hit comes through any armour
constexpr float ArmourAgainstFatal = 0.2f;
constexpr float ShieldSparedChance = 0.3f;
constexpr int AbsorbedPerWear = 10, MostArmourWear = 3, MostWeaponWear = 5;

// The order of the list matters: the first entry whose kind covers the hit's type counts, and
// later ones are ignored. Without a match the armour is 0.
float FirstAgainst(DamageType type, const std::vector<ArmourValue>& values) {
  auto found = std::ranges::find_if(values, [type](const ArmourValue& value) { return type.Is(value.Type); });
  return found == values.end() ? 0 : found->Armour;
}

Ref<ArmourData> ArmourIn(const IEquipmentSlot* slot) { return slot ? slot->Data().As<ArmourData>() : nullptr; }

template <class F> void ForEachActiveShield(const IEquipment& equipment, F visit) {
  for (IEquipmentSlot* slot : equipment.WeaponSlots())
    if (auto data = slot->Data().As<WeaponData>(); data && data->IsShield() && slot->IsActive()) visit(*slot, *data);
}

IEquipmentSlot& ChooseHitSlot(IEquipment& worn, const Tags& hit) {
  if (hit.Has<HeadShotTag>()) return worn.Head();
  // The body is listed twice, so it is struck in two of five cases and each other piece in one.
  const std::array slots{&worn.Body(), &worn.Body(), &worn.Head(), &worn.Gloves(), &worn.Boots()};
  return *slots[size_t(Random::Int(0, int(slots.size())))];
}

// Integer division: 25 absorbed points give a wear of 2, and 90 are capped at 3 for armour and 5
// for a weapon. The lower limit of 1 means that armour wears even if it absorbed nothing.
int WearFor(int absorbed, int most) { return std::clamp(absorbed / AbsorbedPerWear, 1, most); }

// Only the hero's slots lose durability. For slots of another type this does nothing.
void Wear(IEquipmentSlot& slot, int wear) {
  if (auto* ofHero = As<PlayerEquipmentSlot>(&slot)) ofHero->ReduceDurability(float(wear));
}
}  // namespace

void CharacterBase::ArmourDamageValidation(DamageValidationEventArgs& args) {
  auto* type = args.CustomData.Get<DamageType>();
  if (!type || args.ModifiedDamage <= 0) return;
  // Returns before any wear or thorns, so an elemental hit on a petrified character costs neither
  // side anything here.
  if (IsPetrified() && type->Is(DamageType::Elemental)) {
    args.ModifiedDamage = 0;
    if (args.Damager)
      DamagePopup::Spawn(args.Damager->Tf().Position(), LocString("Master", "Ignored"), Color{0.5f, 0.5f, 0.5f, 1});
    return;
  }

  IEquipmentSlot* slot = _equipment ? &ChooseHitSlot(*_equipment, args.CustomData) : nullptr;
  // ArmouredDamage is evaluated before the exchange stores its result, so it still reads the
  // damage as it was before armour.
  const int before = std::exchange(args.ModifiedDamage, ArmouredDamage(args, *type, slot));
  const int absorbed = before - args.ModifiedDamage;

  if (slot) {
    const int wear = WearFor(absorbed, MostArmourWear);
    Wear(*slot, wear);
    ForEachActiveShield(*_equipment, [wear](IEquipmentSlot& shield, const WeaponData&) {
      // Rolled for each shield on its own: about 70% of the hits wear it, by as much as the struck
      // piece.
      if (Random::Value() > ShieldSparedChance) Wear(shield, wear);
    });
  }
  // The attacker's weapon wears only if the armour absorbed something, unlike the armour itself.
  if (auto weapon = absorbed > 0 && args.Damager ? args.Damager->Find<Weapon>() : nullptr)
    weapon->ReduceDurability(float(WearFor(absorbed, MostWeaponWear)));
  ApplyThorns(args, slot, before);
}

// Efficiency sets which part of the damage armour can absorb, and armour points are taken from
// that part alone. With 100 damage, an efficiency of 0.6 and 20 armour, 60 is absorbable, 40 of it
// comes through, and 40 + 40 = 80 is dealt. Armour of 60 or more would leave 40.
int CharacterBase::ArmouredDamage(const DamageValidationEventArgs& args, DamageType type,
                                  const IEquipmentSlot* armourSlot) const {
  float armour = ArmourOf(armourSlot, type);
  if (_equipment && !args.CustomData.Has<HeadShotTag>()) {
    // The struck piece counts for half and the average of all slots for the other half: 30 on the
    // piece and an average of 10 give 20. Active shields are added in full. A headshot skips all
    // this and meets only the head piece.
    armour = (AverageArmourOf(type) + armour) / 2;
    ForEachActiveShield(*_equipment, [&](const IEquipmentSlot& slot, const WeaponData& shield) {
      armour += FirstAgainst(type, shield.GetArmourReducedByDurability(slot.Item()));
    });
  }
  if (args.CustomData.Has<FatalAttackTag>()) armour *= ArmourAgainstFatal;
  armour *= 1 - ArmourBypassOf(args);

  const auto piece = ArmourIn(armourSlot);
  float efficiency = piece ? piece->ArmourEfficiency() : 0;
  // The hero's modifiers apply before the cap of MaxEfficiency, so they can't raise the efficiency
  // beyond it.
  if (auto stats = Find<PlayerStats>())
    efficiency = stats->CalculateModified<TotalArmourEfficiencyModification>(efficiency) + stats->AddArmourEfficiency();

  const float damage = float(args.ModifiedDamage);
  const float absorbable = damage * std::min(efficiency, MaxEfficiency);
  const int through = RoundToInt(std::max(absorbable - armour, 0.f));
  // Even a fully absorbed small hit deals 1.
  return RoundToInt(std::max(damage - absorbable + float(through), 1.f));
}

float CharacterBase::ArmourOf(const IEquipmentSlot* slot, DamageType type) {
  const auto piece = ArmourIn(slot);
  return piece ? FirstAgainst(type, piece->GetArmourReducedByDurability(slot->Item())) : 0;
}

// Divides by the number of all armour slots, empty ones included: a single piece of 40 in four
// slots averages 10. Unlike FirstAgainst, this adds up every entry that covers the type.
float CharacterBase::AverageArmourOf(DamageType type) const {
  if (!_equipment || _equipment->ArmourSlots().empty()) return 0;
  float sum = 0;
  for (const IEquipmentSlot* slot : _equipment->ArmourSlots())
    if (auto piece = ArmourIn(slot))
      for (const ArmourValue& value : piece->GetArmourReducedByDurability(slot->Item()))
        if (type.Is(value.Type)) sum += value.Armour;
  return sum / float(_equipment->ArmourSlots().size());
}

void CharacterBase::ApplyThorns(const DamageValidationEventArgs& args, IEquipmentSlot* hitSlot,
                                int damageBeforeArmour) {
  auto stats = Find<PlayerStats>();
  if (!stats || !args.Damager || !EnemyHit::IsEnemyHit(args, Object()) || EnemyHit::IsProjectile(args)) return;
  // Based on the damage before armour, so good armour doesn't weaken thorns. A share of 0.1 of a
  // 50 point hit plus 2 from armour sends back 7. Results below 1 are dropped.
  const int damage = RoundToInt(stats->Thorns(hitSlot) * float(damageBeforeArmour) + ThornsFromArmour(stats.Get()));
  if (auto attacker = args.Owner->Find<::Health>(); attacker && damage >= 1)
    attacker->TakeDamage(damage, {&Object(), &Object()}, {DamageType::Pierce, ThornsTag{}});
}

float CharacterBase::ThornsFromArmour(PlayerStats* stats) {
  const float share = stats ? stats->CalculateModified<ThornsFromArmourModification>(0) : 0;
  return share > 0 ? share * stats->AverageArmour() : 0;
}

// Overwrites args.ModifiedDamage on the way, since each step reads what the one before it left
// there. Pass a copy if the original is still needed.
int CharacterBase::EstimateDamageTaken(DamageValidationEventArgs& args) {
  auto* type = args.CustomData.Get<DamageType>();
  if (!type || args.ModifiedDamage <= 0) return std::max(args.ModifiedDamage, 0);
  for (auto scale : FindAll<IIncomingDamageScale>()) args.ModifiedDamage = scale->Scale(args);
  const int before = args.ModifiedDamage;
  if (before < 1) return 0;

  auto through = [&](const IEquipmentSlot& slot) { return ArmouredDamage(args, *type, &slot); };
  // Each piece is tried against the same damage, as the field is assigned only after the highest
  // result is known.
  args.ModifiedDamage = _equipment ? std::max({through(_equipment->Body()), through(_equipment->Head()),
                                               through(_equipment->Gloves()), through(_equipment->Boots())})
                                   : ArmouredDamage(args, *type, nullptr);
  args.ModifiedDamage = ModResistedDamage(args, *type);
  if (auto innate = _health->Find<BaseArmour>()) args.ModifiedDamage = innate->ResistedDamage(args, *type);
  // The bonus is a share of the damage before armour and resists, so neither reduces it.
  args.ModifiedDamage += DamageScaleAdderBonus(before, *type);
  // For a hit that IsCutBySickle accepts, all the reductions above are discarded and the damage
  // before armour counts.
  return IsCutBySickle(args) ? before : args.ModifiedDamage;
}
