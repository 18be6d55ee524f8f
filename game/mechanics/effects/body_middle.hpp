// The middle of a character's body, where powers show their effects and aim their shots.
#pragma once
#include "game/combat/character/character_base.hpp"

inline Vec3 MiddleOf(const CharacterBase& body) {
  const Ref<SceneObject> middle = body.RagdollCenter();
  return middle ? middle->Tf().Position() : body.Tf().Position() + Vec3::Up;
}
