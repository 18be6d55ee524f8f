// The steps of the damage pipeline before and after the armour: the attacker's changes, the resists, and the final
// damage.
#include "game/combat/character/character_base.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/weapons/weapon.hpp"
#include "game/combat/weapons/weapon_mechanic_traits.hpp"
#include "game/items/equipment/equipment_set_data.hpp"
#include "game/items/equipment/i_equipment.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/mechanics/unique_mechanic.hpp"
#include "game/player/stats/explanation/hero_stat_sources_recording.hpp"

namespace {
namespace Record = HeroStatSourcesRecording;

Ref<CharacterBase> AttackerOf(const DamageValidationEventArgs& args) {
  return args.Owner ? args.Owner->Find<CharacterBase>() : nullptr;
}

float SumOf(const CharacterBase::BypassProviders& providers, const DamageValidationEventArgs& args) {
  float sum = 0;
  for (auto& [mechanic, provider] : providers) sum += provider(args);
  return Clamp01(sum);
}

std::optional<float> ResistAgainst(DamageType type, const IModification& modification) {
  auto* resist = As<const ResistModificationBase>(&modification);
  return resist && type.Is(resist->DamageType()) ? std::optional(resist->Modification.Value) : std::nullopt;
}

float ResistOfSlot(const IEquipmentSlot& slot, DamageType type, HeroStatSources* sources) {
  if (!slot.IsActive() || !slot.Data()) return 0;
  std::optional<float> sum;
  const ModificationList modifications = slot.Data()->CollectModifications(slot.Item());
  for (const IModification& modification : modifications.Of())
    if (auto share = ResistAgainst(type, modification)) sum = sum.value_or(0) + *share;
  return sum ? Record::Equipment(sources, slot, *sum) : 0;
}

float ResistOfSets(const CharacterBase& wearer, DamageType type, HeroStatSources* sources) {
  ModificationList modifications;
  std::vector<Ref<EquipmentSetData>> sets;
  wearer.CollectSetBonuses(modifications, sources ? &sets : nullptr);
  float sum = 0;
  size_t index = 0;
  for (const IModification& modification : modifications.Of()) {
    if (auto share = ResistAgainst(type, modification))
      sum += sources ? Record::SetBonus(sources, *sets[index], *share) : *share;
    ++index;
  }
  return sum;
}
}  // namespace

void CharacterBase::AttackerOutgoingValidation(DamageValidationEventArgs& args) {
  auto attacker = AttackerOf(args);
  if (!attacker) return;
  attacker->ApplyOutgoingDamage(args);
  attacker->ValidateOutgoingDamage(args);
}

float CharacterBase::ResistBypassOf(const DamageValidationEventArgs& args) {
  auto attacker = AttackerOf(args);
  return attacker ? SumOf(attacker->ResistBypass, args) : 0;
}

float CharacterBase::ArmourBypassOf(const DamageValidationEventArgs& args) {
  auto attacker = AttackerOf(args);
  return attacker ? SumOf(attacker->ArmourBypass, args) : 0;
}

bool CharacterBase::IsCutBySickle(const DamageValidationEventArgs& args) const {
  return _isUndeadCreature && ISickleMechanic::IsOn(args.Damager);
}

void CharacterBase::SicklePreResist(DamageValidationEventArgs& args) const {
  if (IsCutBySickle(args)) args.CustomData.Add(UMSickleDamageMemory{args.ModifiedDamage});
}

void CharacterBase::SicklePostResist(DamageValidationEventArgs& args) {
  if (auto* memory = args.CustomData.Get<UMSickleDamageMemory>()) args.ModifiedDamage = memory->PreResistDamage;
}

void CharacterBase::ScorpionSpearPiercePreResist(DamageValidationEventArgs& args) const {
  if (!DamageScaleAdders.IsEmpty()) args.CustomData.Add(UMScorpionSpearPierceDamageMemory{args.ModifiedDamage});
}

void CharacterBase::ScorpionSpearPierceValidation(DamageValidationEventArgs& args) {
  auto* memory = args.CustomData.Get<UMScorpionSpearPierceDamageMemory>();
  if (auto* type = memory ? args.CustomData.Get<DamageType>() : nullptr)
    args.ModifiedDamage += DamageScaleAdderBonus(memory->PreResistDamage, *type);

  if (auto weapon = Weapon::DataOf(args.Damager))
    for (const auto& mechanic : weapon->UniqueMechanics())
      if (auto* stacking = As<IStackingMechanic>(mechanic.Get())) stacking->TryStack(*this, args);
}

int CharacterBase::DamageScaleAdderBonus(int preResistDamage, DamageType type) const {
  float share = 0;
  DamageScaleAdders.ForEachThatCovers(type, [&](const ExtraValuesCollection& shares) { share += shares.Adder(); });
  return share > 0 ? RoundToInt(share * float(preResistDamage)) : 0;
}

void CharacterBase::ModResistsValidation(DamageValidationEventArgs& args) const {
  if (auto* type = args.CustomData.Get<DamageType>(); type && args.ModifiedDamage > 0)
    args.ModifiedDamage = ModResistedDamage(args, *type);
}

int CharacterBase::ModResistedDamage(const DamageValidationEventArgs& args, DamageType type) const {
  const float resist = CalculateModResist(type);
  if (resist <= 0) return args.ModifiedDamage;
  return RoundToInt((1 - std::min(resist, MaxModResist) * (1 - ResistBypassOf(args))) * float(args.ModifiedDamage));
}

float CharacterBase::CalculateModResist(DamageType type, HeroStatSources* sources) const {
  float total = 0;
  if (_equipment)
    for (const IEquipmentSlot* slot : _equipment->Slots()) total += ResistOfSlot(*slot, type, sources);
  return total + ResistOfSets(*this, type, sources);
}

void CharacterBase::LethalValidation(DamageValidationEventArgs& args) {
  const Tags& tags = args.CustomData;
  if (tags.Has<LethalHitTag>() || LethalForTag::Raises(args))
    args.ModifiedDamage = std::max(args.ModifiedDamage, args.Sender->Value());
  else if (auto* fixed = tags.Get<FixedDamageTag>())
    args.ModifiedDamage = fixed->Damage;
  else if (auto* stage = tags.Get<FinisherStageTag>())
    args.ModifiedDamage = stage->DamageTo(args.ModifiedDamage, args.Sender->Value());
}

bool CharacterBase::IsFinisherOwnHit(const DamageValidationEventArgs& args) {
  const Tags& tags = args.CustomData;
  return tags.Has<FatalAttackTag>() || tags.Has<LethalHitTag>() || tags.Has<FinisherStageTag>() ||
         LethalForTag::IsLethalFor(args);
}

void CharacterBase::FinisherVictimValidation(DamageValidationEventArgs& args) const {
  if (FinisherHold.IsActive() && IsEnemy() && !IsFinisherOwnHit(args))
    args.ModifiedDamage = std::min(args.ModifiedDamage, std::max(_health->Value() - 1, 0));
}
