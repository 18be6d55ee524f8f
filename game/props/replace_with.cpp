/*
 * Clones the replacement into the object's place, then destroys the object. The order matters,
 * since pose, parent, scale and scene are all read from the old object.
 */
#include "game/props/replace_with.hpp"

#include "engine/assets/template.hpp"
#include "engine/scene/clone.hpp"
#include "engine/scene/scene.hpp"

void ReplaceWith(SceneObject& object, Ref<Template> replacement) {
  const Transform& place = object.Tf();
  if (replacement) {
    SceneObject& copy = Clone(replacement->Root(), Place::At(place.Position(), place.Rotation(), place.Parent()));
    copy.Tf().SetLocalScale(place.LocalScale());
    if (!place.Parent()) copy.MoveTo(*object.InScene());  // unloaded with its area, not with the gameplay scene
  }
  object.Destroy();
}
