#include "game/mechanics/pair_weapon/pair_weapon_mechanic.hpp"

#include "engine/data/checker.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/items/equipment/equipment_set_data.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/attack/attack_outcomes.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

void PairWeaponMechanic::Initialize(SceneObject& owner) {
  if (const auto hero = owner.Find<Player>()) PairWeaponTracker::Retain(*this, *hero);
}

void PairWeaponMechanic::Dispose(SceneObject& owner) { PairWeaponTracker::Release(*this, owner); }

bool PairWeaponMechanic::Carries(Ref<EquipmentData> weapon) const {
  return weapon && (Contains(weapon->UniqueMechanics(), Ref<const UniqueMechanic>(this)) || IsSetPiece(weapon));
}

bool PairWeaponMechanic::IsSetPiece(Ref<EquipmentData> piece) const {
  const auto* sets = piece ? Facade::EquipmentSetsByEquipment.Find(piece) : nullptr;
  return sets && std::ranges::any_of(*sets, [&](const Ptr<EquipmentSetData>& set) {
           return set && Contains(set->Mechanics(), Ref<const UniqueMechanic>(this));
         });
}

bool PairWeaponMechanic::IsDealtBy(Ref<const Weapon> weapon) const { return weapon && Carries(weapon->Data()); }

bool PairWeaponMechanic::IsDealtBy(const DamageValidationEventArgs& hit) const {
  return IsDealtBy(Weapon::Striking(hit)) || IsDealtBy(Weapon::OtherStriking(hit));
}

Ref<Weapon> PairWeaponMechanic::BladeOf(const EnemyKill& kill) const {
  if (IsDealtBy(kill.Weapon)) return kill.Weapon;
  return IsDealtBy(kill.OtherWeapon) ? kill.OtherWeapon : nullptr;
}

bool PairWeaponMechanic::Swings(const PlayerAttackStart& start) const {
  return IsDealtBy(start.Weapon) || IsDealtBy(start.ChosenWeapon) ||
         (start.IsDoubleStrike && start.Player && IsWielded(*start.Player));
}

PairWeaponMechanic::Hands PairWeaponMechanic::ActiveHands(const Player& player) const {
  PlayerEquipment& equipment = player.Equipment();
  if (!equipment.IsInitialized()) return {};
  return {equipment.ActiveRightArmSlot(), equipment.ActiveLeftArmSlot()};
}

bool PairWeaponMechanic::Holds(const IEquipmentSlot* slot) const {
  return slot && slot->Data().As<WeaponData>() && Carries(slot->Data());
}

int PairWeaponMechanic::CountHands(Hands hands) const {
  const bool isSameItem = hands.Right && hands.Left && hands.Right->Item() == hands.Left->Item();
  return Holds(hands.Right) + (!isSameItem && Holds(hands.Left));
}

Color PairWeaponMechanic::MarkColor() const {
  const Ref<EnemyMark> look = _markTemplate ? _markTemplate->Get<EnemyMark>() : nullptr;
  return look ? look->ColorOf(_markGain) : EnemyMark::DefaultColor;
}

void PairWeaponMechanic::Describe(Fields& f) {
  f("popupInterval", _popupInterval);
  f("mark", _mark);
  f("markGain", _markGain);
  f("markTemplate", _markTemplate);
}

void PairWeaponMechanic::Validate(Checker& check) const {
  UniqueMechanic::Validate(check);
  check.Expect(_mark != MechanicMark::Sparkle || _markTemplate, "marks enemies with nothing: it has no markTemplate");
}
