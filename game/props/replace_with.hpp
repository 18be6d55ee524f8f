// Replaces an object, such as a whole jar by a broken one.
#pragma once
#include "engine/core/ref.hpp"

class SceneObject;
class Template;

// Destroys the object. If `replacement` isn't null, a copy of it gets the object's pose, scale and parent.
void ReplaceWith(SceneObject& object, Ref<Template> replacement);
