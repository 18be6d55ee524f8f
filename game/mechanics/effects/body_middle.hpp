// Where to place a power's effect that covers a whole body.
#pragma once
#include "game/combat/character/character_base.hpp"

inline Vec3 MiddleOf(const CharacterBase& body) {
  const Ref<SceneObject> middle = body.RagdollCenter();
  return middle ? middle->Tf().Position() : body.Tf().Position() + Vec3::Up;
}
