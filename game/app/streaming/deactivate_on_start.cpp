// Hides an object that only authors need to see.
#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"

class DeactivateOnStart : public Component {
 public:
  void OnFirstFrame() override {
    Object().SetActive(false);
    if (_destroy) Object().Destroy();
  }
  void Describe(Fields& f) override { f("destroy", _destroy); }

 private:
  bool _destroy = false;
};
REGISTER_TYPE(DeactivateOnStart);
