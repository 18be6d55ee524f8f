// A piper carries a wand like any mage. These functions make it look like pan pipes.
#pragma once
#include "engine/scene/scene_object.hpp"

class Weapon;

namespace HewnCaveSyrinx {
Ref<Transform> HandOf(const SceneObject& character);  // the right hand: a humanoid's bone, otherwise found by name
Ref<Weapon> WandOf(const SceneObject& character, const Transform& hand);  // the nearest visible wand within 0.8 m
int Hide(const Weapon& wand, const Transform& keep);  // hides the meshes outside `keep`; returns how many
}  // namespace HewnCaveSyrinx
