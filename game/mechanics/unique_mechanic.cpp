/*
 * Builds the texts that powers share for their tooltips, from the table "Master", and reports each
 * key of a power that has no text there.
 */
#include "game/mechanics/unique_mechanic.hpp"

#include "engine/localisation/localisation.hpp"
#include "engine/localisation/upper_case.hpp"
#include "game/combat/damage/damage_pair.hpp"

REGISTER_TYPE(UniqueMechanic);

void UniqueMechanic::Validate(Checker& check) const {
  for (const Name key : LocalizationKeys())
    check.Expect(Localisation::Text("Master", key).has_value(), fmt::format("lacks the text Master/{}", key.Text()));
}

LocalizedStatEntry UniqueMechanic::Row(const LocString& text) { return LocString("Master", "color-unique-mod", text); }

LocString UniqueMechanic::KindOfDamage(DamageType type) {
  // The key holds the type's GUID, so each damage type needs a text of its own under it.
  return Text(Name(fmt::format("damage-type-{}", type.Guid())));
}
LocString UniqueMechanic::AmountOfDamage(const DamagePair& pair) {
  return Text("damage-amount", pair.Value, WithinSentence(KindOfDamage(pair.Type)));
}
