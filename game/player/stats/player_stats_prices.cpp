// What the hero's actions cost in stamina, and how long his skills cool down.
#include "game/dungeons/hooks/dungeon_stat_hooks.hpp"
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/masteries/rogue/rogue_mastery_data.hpp"
#include "game/masteries/warfare/dual_stance_family.hpp"
#include "game/masteries/warfare/warfare_mastery_data.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/mechanics/rings/passive_rings.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/player/stats/root_shares.hpp"

namespace Record = HeroStatSourcesRecording;

// The order matters, because each stage works on the price that the one before it left: masteries,
// modifications, scales for the action, then scales tied to the weapon. The result is not rounded;
// callers that need whole points do it themselves.
float PlayerStats::StaminaPrice(StaminaAction action, float price, const WeaponData* weapon, Sources sources) const {
  if (const auto rogue = Facade::GetMasteryData<RogueMasteryData>(); rogue && rogue->ReducesStaminaPriceOf(action)) {
    // Captures the price before the reduction, which all roots share: 20 with two shares of -0.1
    // becomes 16, and each root is explained as a percentage of 20.
    auto termOf = [price](float share) { return HeroStatTerm::PercentOf(share, price); };
    price += RootShares<RogueMasteryData>(&RogueMastery::EvasionStaminaPrice, price, termOf, sources);
  }
  auto applies = [&](const StaminaCostModification& cost) { return cost.AppliesTo(action, weapon); };
  price = CalculateModified<StaminaCostModification>(price, {.Min = 0}, sources, applies);

  if (const MechanicScaler* scaler = _staminaPriceScalers.Find(action)) price = ApplyScaler(*scaler, price, sources);
  if (const MechanicScaler* scaler = _weaponStaminaPriceScalers.Find(action))
    price = ApplyWeaponScaler(*scaler, price, weapon, sources);
  return price;
}

// Comes after StaminaPrice, as the last step from a price to what is really taken. The explanation
// gets only the difference that the ring makes.
float PlayerStats::StaminaSpent(float price, Sources sources) const {
  const auto ring = _player->UniqueMechanics().TryGet<UM_GlassSun>();
  if (!ring) return price;
  const float spent = UM_GlassSun::StaminaSpent(price);
  MechanicSource(*ring, sources, spent - price, HeroStatTerm::PercentOf(UM_GlassSun::StaminaUsage, price));
  return spent;
}

bool PlayerStats::HasStaminaPriceScale(StaminaAction action) const {
  // A scaler can be present with no scales left in it, so finding one is not enough.
  auto hasOne = [](const MechanicScaler* scaler) { return scaler && scaler->Count() > 0; };
  return hasOne(_staminaPriceScalers.Find(action)) || hasOne(_weaponStaminaPriceScalers.Find(action));
}

// The right hand goes first, and shields are passed over: with a shield on the right and a sword
// on the left, the left slot is returned. Null if neither hand holds a weapon to attack with.
IEquipmentSlot* PlayerStats::AttackingWeaponSlot() const {
  PlayerEquipment& equipment = _player->Equipment();
  for (PlayerEquipment::Slot* slot : {equipment.ActiveRightArmSlot(), equipment.ActiveLeftArmSlot()})
    if (slot && slot->HeldWeaponData() && !slot->HeldWeaponData()->IsShield()) return slot;
  return nullptr;
}

// Expects one of the two active arm slots, since anything but the right one is taken for the left.
// Null if the hands do not form a dual stance pair.
IEquipmentSlot* PlayerStats::PairedWeaponSlot(const IEquipmentSlot& slot) const {
  PlayerEquipment& equipment = _player->Equipment();
  if (!IsDualStancePair(equipment.ActiveHands())) return nullptr;
  return &slot == equipment.ActiveRightArmSlot() ? equipment.ActiveLeftArmSlot() : equipment.ActiveRightArmSlot();
}

// The slot must hold a weapon, as its data is used without a check. The price is rounded after the
// weapon's masteries and again after StaminaPrice, with `scale` applied in between: a reduced
// price of 12.4 becomes 12, and a scale of 1.5 makes it 18 before the other modifiers. What the
// ring does in StaminaSpent is not rounded here.
float PlayerStats::AttackStaminaCostOf(const IEquipmentSlot& slot, float scale, Sources sources) const {
  const WeaponData& weapon = *slot.Data().As<WeaponData>();
  const float own = Record::Equipment(sources, slot, weapon.ModifiedStaminaPrice(slot.Item()));
  const int reduced = RoundToInt(weapon.MasteryStaminaPrice(own, sources));
  const int price = RoundToInt(StaminaPrice(StaminaAction::Attack, float(reduced) * scale, &weapon, sources));
  return StaminaSpent(float(price), sources);
}

// Returns the cost of an attack with one weapon; what two cost together is only in the explanation.
float PlayerStats::AttackStaminaCostOf(Sources sources) const {
  const IEquipmentSlot* slot = AttackingWeaponSlot();
  if (!slot) return 0;
  const float cost = AttackStaminaCostOf(*slot, 1, sources);
  if (sources && IsDoubleStrikeCostShown()) {
    auto priceOf = [&](const IEquipmentSlot& one) {
      // No sources are passed, or the lines of each weapon would enter the explanation again.
      return RoundToInt(AttackStaminaCostOf(one, DoubleStrikePriceScale(), nullptr));
    };
    // The paired slot can be dereferenced because IsDoubleStrikeCostShown has found it for this
    // same weapon.
    DoubleStrikeStaminaPrice(priceOf(*slot), priceOf(*PairedWeaponSlot(*slot)), sources);
  }
  return cost;
}

// With the mastery BladeDance light attacks strike twice, with DualStance alone only heavy attacks do.
float PlayerStats::DoubleStrikePriceScale() const {
  const auto warfare = Facade::GetMasteryData<WarfareMasteryData>();
  if (!warfare || !IsLearned(warfare->TwinRhythm)) return 0;
  if (IsLearned(warfare->BladeDance)) return 1;
  return IsLearned(warfare->DualStance) ? PlayerAttacker::HeavyStaminaScale : 0;
}

// With TwinRhythm the pair costs the dearer weapon plus a surcharge. At an extra price of 0.5,
// weapons of 10 and 8 cost 15 instead of 18.
int PlayerStats::DoubleStrikeStaminaPrice(int first, int second, Sources sources) const {
  const auto warfare = Facade::GetMasteryData<WarfareMasteryData>();
  if (!warfare || !IsLearned(warfare->TwinRhythm)) return first + second;
  const float dearer = float(std::max(first, second)), factor = 1 + warfare->TwinRhythm->ExtraPrice();
  const int inRhythm = RoundToInt(dearer * factor);
  // The mastery never makes the pair dearer than two separate strikes: 10 and 4 would cost 15 in
  // rhythm, so the plain sum of 14 stays and no line is recorded.
  if (inRhythm >= first + second) return first + second;
  Record::Mastery(sources, warfare->TwinRhythm.Get(), dearer * factor,
                  HeroStatTerm::Times(dearer, HeroStatTerm::Number, factor, HeroStatTerm::Number),
                  HeroStatSourceOp::Info);
  return inRhythm;
}

bool PlayerStats::IsDoubleStrikeCostShown() const {
  const IEquipmentSlot* slot = AttackingWeaponSlot();
  return DoubleStrikePriceScale() > 0 && slot && PairedWeaponSlot(*slot);
}

bool PlayerStats::IsAttackStaminaReducedByMasteries() const {
  const IEquipmentSlot* slot = AttackingWeaponSlot();
  return slot && slot->Data().As<WeaponData>()->IsStaminaPriceReducedByMasteries();
}

// Sprinting takes stamina one point at a time. The ring changes the price of each point, which is rounded.
float PlayerStats::SprintStaminaCostOf(Sources sources) const {
  const float cost = _player->Mover().SprintStaminaPerSecond(sources);
  const auto ring = _player->UniqueMechanics().TryGet<UM_GlassSun>();
  // A cost of 10 per second becomes 20 when each point costs 2.
  return ring ? ApplyScale(*ring, cost, float(SprintStaminaPerPoint()), sources) : cost;
}

float PlayerStats::BlockStaminaCostOf(Sources sources) const {
  const PlayerBlocker& blocker = _player->Blocker();
  return StaminaSpent(float(blocker.BlockStaminaPrice(blocker.ActiveShieldSlot(), false, sources)), sources);
}

float PlayerStats::SkillCooldownScale(Sources sources) const {
  // Modifications are limited at zero first, and the dungeon's scale is applied to what they
  // leave.
  const float scale = CalculateModified<SkillCooldownModification>(Record::Base(sources, 1.f), {.Min = 0}, sources);
  return Record::ScaledByEffect(sources, DungeonStatHooks::SkillCooldownSource, scale,
                                DungeonStatHooks::SkillCooldownScale);
}
