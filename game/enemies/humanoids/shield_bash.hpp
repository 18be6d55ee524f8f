// The blow with the shield that the hero's allies strike now and then in the place of one with the weapon.
#pragma once
#include <optional>
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "game/combat/damage/animation_tags.hpp"

class ITransitionResult;
class MeleeAttacker;
class NpcEquipment;
class Shield;

class ShieldBash {
 public:
  Ref<Shield> Roll(NpcEquipment& equipment) const;  // the shield to bash with, if it is to be a bash this time
  Name PickAnimation() const;
  // Once its animation has begun. At "hit" all that the shield deals physically lands as one Strike.
  void Begin(ITransitionResult& bash, Shield& shield, MeleeAttacker& volume, std::optional<LayerMask> layers) const;

  void Describe(Fields& f);

 private:
  float _shieldBashChance = 0.33f;
  std::vector<Name> _shieldBashAnimations{"Shield-Bash1", "Shield-Bash2"};
  AnimationTags::Tag _shieldBashTags = AnimationTags::Tag::HeavyAttack | AnimationTags::Tag::SlamDown;
};
