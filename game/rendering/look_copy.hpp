// Shows a thing without what it would do: fall, be picked up, wait for the hero.
#pragma once
#include "engine/math/bounds.hpp"

class SceneObject;

// Puts the meshes of a model, or of a live object, below another object. What has bones, as a bow has, is shown at
// rest. Gives what room they take in the world: nothing if there were none.
Bounds CopyLook(const SceneObject& model, SceneObject& to);
