// Flat things that face the player's view.
#include "engine/camera/camera.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"

class Billboard : public Component {
 public:
  void OnLateFrame() override {
    if (const auto view = Camera::Main()) Tf().SetRotation(view->Tf().Rotation());
  }
};
REGISTER_TYPE(Billboard);

// Like Billboard, but stays upright.
class BillboardY : public Component {
 public:
  void OnLateFrame() override {
    if (const auto view = Camera::Main()) Tf().SetRotation(Quat::Look(Flat(view->Tf().Forward())));
  }
};
REGISTER_TYPE(BillboardY);
