/*
 * Registers the profile assets and pairs their fields with the keys under which they are stored.
 * The little logic here splits a flat list of materials into groups, and decides whether the index
 * of a look belongs to an extremity material.
 */
#include "game/animation/appearance/appearance_profiles.hpp"

#include "engine/data/checker.hpp"
#include "game/core/collection_extensions.hpp"

REGISTER_TYPE(CreatureProfile);
REGISTER_TYPE(HairProfile);
REGISTER_TYPE(BeardProfile);
REGISTER_TYPE(EyebrowProfile);
REGISTER_TYPE(HairMaterialProfile);
REGISTER_TYPE(EyeMaterialProfile);
REGISTER_TYPE(ExtremityProfile);

void SimpleMaterialInformation::Describe(Fields& f) {
  f("name", Name);
  f("material", Material);
}

void CreatureMaterialInformation::Describe(Fields& f) {
  SimpleMaterialInformation::Describe(f);
  f("skinTone", SkinTone);
}

int CreatureProfile::GroupCount() const {
  // Rounds down to whole groups: 7 materials with 3 tones make 2 groups, and the seventh is left
  // out. The max keeps a SkinTones of 0 from dividing by zero.
  return int(UsableMaterials.size()) / (HandleSkinTonesSeperately ? 1 : std::max(SkinTones, 1));
}

void CreatureProfile::Describe(Fields& f) {
  f("creatureGender", CreatureGender);
  f("meshMaterialIndex", MeshMaterialIndex);
  f("eyeMaterialIndex", EyeMaterialIndex);
  f("handleSkinTonesSeperately", HandleSkinTonesSeperately);
  f("skinTones", SkinTones);
  f("usableMaterials", UsableMaterials);
}

void CreatureProfile::Validate(Checker& check) const {
  check.Expect(SkinTones > 0 && GroupCount() > 0, "has no whole group of materials");
}

bool ExtremityMaterialInformation::Matches(int index) const {
  // Both ends of the range count: 3 to 5 matches 3, 4 and 5.
  return IndexGroup.empty() ? LowIndex <= index && index <= HighIndex : Contains(IndexGroup, index);
}

void ExtremityMaterialInformation::Describe(Fields& f) {
  f("material", Material);
  f("lowIndex", LowIndex);
  f("highIndex", HighIndex);
  f("indexGroup", IndexGroup);
}

void ExtremityProfile::Describe(Fields& f) {
  f("meshMaterialIndex", MeshMaterialIndex);
  f("materialInformation", MaterialInformation);
}
