// The node of the leap strike: how far it goes, where it lands, and the leap of each family of weapons.
#pragma once
#include "game/combat/damage/animation_tags.hpp"
#include "game/masteries/mastery_active_skill_data.hpp"
#include "game/masteries/warfare/dual_stance_family.hpp"
#include "game/masteries/warfare/leap_move.hpp"

class Skill_LeapStrike;
class WeaponData;

class WarfareMastery_LeapStrike : public ActiveMasteryNodeOf<MasteryTree::Warfare, Skill_LeapStrike> {
 public:
  using Leap = LeapMove;
  struct FamilyLeaps {
    Leap Pair, OneWeapon;
    void Describe(Fields& f);
  };

  float TargetFrontDot = 0.5f;                            // cosine of half the angle of the cone in front of him
  float LandingGap = 0.7f;                                // between the target's body and the place where he lands
  float PathStep = 0.2f, MaxDrop = 1, EdgeMargin = 0.3f;  // he leaps only where he could walk
  float ImpactRadius = 1.5f;                              // to the surface of an enemy's body
  AnimationTags::Tag Tags = AnimationTags::Tag::HeavyAttack | AnimationTags::Tag::SlamDown;
  float CameraShake = 0.05f;
  FamilyLeaps Blades, Blunt, Spears, Shields;

  float Reach() const { return AtCurrentLevel(_reach); }
  const Leap& LeapOf(DualStanceFamily family, bool isPair) const;
  // For a pair, prefers the leap of the weapon in the right hand.
  const Leap& LeapOf(DualStanceFamily family, bool isPair, const WeaponData* right) const;

  int MaxLevel() const override { return int(_reach.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _reach;
};
