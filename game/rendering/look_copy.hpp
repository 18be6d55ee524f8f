// Copies only the look of a thing: the copy doesn't fall and can't be picked up.
#pragma once
#include "engine/math/bounds.hpp"

class SceneObject;

// Copies the meshes of a model, or of a live object, below another object. Meshes with bones, such as a bow's, are
// shown at rest. Returns their bounds in the world, which are empty if there are no meshes.
Bounds CopyLook(const SceneObject& model, SceneObject& to);
