// A piper carries a wand like any mage. These make it look like pan pipes.
#pragma once
#include "engine/scene/scene_object.hpp"

class Weapon;

namespace HewnCaveSyrinx {
Ref<Transform> HandOf(const SceneObject& character);  // the right one: a man's bone, or whatever is named so
Ref<Weapon> WandOf(const SceneObject& character, const Transform& hand);  // what is seen in the hand or close to it
int Hide(const Weapon& wand, const Transform& keep);  // all of it but `keep`; how many meshes that were
}  // namespace HewnCaveSyrinx
