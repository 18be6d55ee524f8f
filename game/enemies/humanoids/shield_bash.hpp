// The shield bash that the hero's soldiers and summoned skeletons make now and then instead of a blow with the weapon.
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
  Ref<Shield> Roll(NpcEquipment& equipment) const;  // the shield to bash with, or null for no bash this time
  Name PickAnimation() const;
  // To be called once the animation has begun. At its "hit" all physical damage of the shield is dealt as one Strike.
  void Begin(ITransitionResult& bash, Shield& shield, MeleeAttacker& volume, std::optional<LayerMask> layers) const;

  void Describe(Fields& f);

 private:
  float _shieldBashChance = 0.33f;
  std::vector<Name> _shieldBashAnimations{"Shield-Bash1", "Shield-Bash2"};
  AnimationTags::Tag _shieldBashTags = AnimationTags::Tag::HeavyAttack | AnimationTags::Tag::SlamDown;
};
