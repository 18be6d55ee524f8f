/*
 * Looks up the replacement moves by attack type, as names for choosing an animation or as tags for
 * a chosen one.
 */
#include "game/combat/weapons/weapon_attack_set.hpp"

void WeaponAttackSet::Describe(Fields& f) {
  f("light", _light.Moves);
  f("heavy", _heavy.Moves);
  f("lightExitTime", _light.ExitTime);
  f("heavyExitTime", _heavy.ExitTime);
}

WeaponData::Names WeaponAttackSet::Animations(WeaponData::AttackType type) const {
  const Chain& chain = Of(type);
  // Names are copied from the moves once and then kept, so the moves mustn't change after that.
  if (chain.Names.empty())
    for (const AnimationTags& move : chain.Moves) chain.Names.push_back(move.AnimationName);
  return chain.Names;
}

std::optional<AnimationTags> WeaponAttackSet::TryGetTags(WeaponData::AttackType type, Name animation) const {
  const auto& moves = Of(type).Moves;
  auto found = std::ranges::find(moves, animation, &AnimationTags::AnimationName);
  return found == moves.end() ? std::nullopt : std::optional(*found);
}
