// On an object that is staged for the picture of an item: in the game it only holds still.
#include "engine/data/types.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/scene/scene_object.hpp"

class EditorImageCapturer : public Component {
 public:
  void OnCreated() override {
    for (auto body : FindAllBelow<RigidBody>()) body->SetKinematic(true);
  }
};
REGISTER_TYPE(EditorImageCapturer);
