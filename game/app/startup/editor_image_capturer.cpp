#include "game/app/startup/editor_image_capturer.hpp"

#include "engine/data/types.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/scene/scene_object.hpp"

REGISTER_TYPE(EditorImageCapturer);

void EditorImageCapturer::OnCreated() {
  for (auto body : FindAllBelow<RigidBody>()) body->SetKinematic(true);
}
