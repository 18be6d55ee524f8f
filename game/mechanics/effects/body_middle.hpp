// Where the effect of a power sits that befalls a whole body.
#pragma once
#include "game/combat/character/character_base.hpp"

inline Vec3 MiddleOf(const CharacterBase& body) {
  const Ref<SceneObject> middle = body.RagdollCenter();
  return middle ? middle->Tf().Position() : body.Tf().Position() + Vec3::Up;
}
