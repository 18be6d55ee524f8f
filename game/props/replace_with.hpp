// A broken jar takes the place of the whole one.
#pragma once
#include "engine/core/ref.hpp"

class SceneObject;
class Template;

// Destroys the object. A copy of the template, if there is one, stands as it stood, beside it in the tree.
void ReplaceWith(SceneObject& object, Ref<Template> replacement);
