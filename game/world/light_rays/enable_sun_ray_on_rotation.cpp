// The sun's ray shines while a statue faces its target.
#include "engine/data/types.hpp"
#include "game/world/light_rays/reflecting_light_ray.hpp"
#include "game/world/statues/statue_gates_locks.hpp"

class EnableSunRayOnRotation : public Component {
 public:
  void OnCreated() override {
    _enableRayValidator->Updated.Add(this, &EnableSunRayOnRotation::ValidateRay);
    ValidateRay();
  }

  void Describe(Fields& f) override {
    f("enableRayValidator", _enableRayValidator, Fill::Self);
    f("sunRay", _sunRay, Fill::Required);
  }

 private:
  void ValidateRay() { _sunRay->Object().SetActive(_enableRayValidator->State() == GatesValidationState::Unlocked); }

  Ref<RotateStatueGatesLock> _enableRayValidator;
  Ref<ReflectingLightRay> _sunRay;
};
REGISTER_TYPE(EnableSunRayOnRotation);
