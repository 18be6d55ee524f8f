// What a kind of character may hold and wear (one item is picked for each slot), and how he grows with his level.
#pragma once
#include "engine/assets/asset.hpp"
#include "engine/math/curve.hpp"
#include "game/core/random_collection.hpp"

class ArmourData;
class RingData;
class WeaponData;

class EquipmentPreset : public Asset {
 public:
  // Factors by level. AI::GiveExperience halves the one for experience, but multiplies by at least 1.
  Curve HealthScale = Curve::Constant(1), ExperienceScale = Curve::Constant(1);
  RandomCollection<Ptr<WeaponData>> RightArm_Items, LeftArm_Items;
  RandomCollection<Ptr<ArmourData>> Head_Items, Body_Items, Gloves_Items, Boots_Items;
  RandomCollection<Ptr<RingData>> Ring1;

  void Describe(Fields& f) override;
};
