// A piper carries a wand. These functions find and hide it, so that pan pipes can be shown in its place.
#pragma once
#include "engine/scene/scene_object.hpp"

class Weapon;

namespace HewnCaveSyrinx {
Ref<Transform> HandOf(const SceneObject& character);  // the right hand: a humanoid's bone, otherwise found by name
Ref<Weapon> WandOf(const SceneObject& character, const Transform& hand);  // the nearest weapon within 0.8 m
int Hide(const Weapon& wand, const Transform& keep);  // hides the meshes outside `keep`; returns how many
}  // namespace HewnCaveSyrinx
