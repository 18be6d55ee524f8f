// The sun's ray shines while a statue faces its target, and that takes the quest of the reflectors a step on.
#include "engine/data/types.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/services/facade.hpp"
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
  void ValidateRay() {
    const bool isOn = _enableRayValidator->State() == GatesValidationState::Unlocked;
    _sunRay->Object().SetActive(isOn);
    if (!isOn) return;
    QuestsManager& quests = *Facade::QuestsManager;
    quests.UpdateQuest(quests.Quests().EverlastingImpulse.ForgottenReflectors, Quest::States::Completed);
    quests.UpdateQuest(quests.Quests().EverlastingImpulse.TheAwakenedBeam, Quest::States::Active);
  }

  Ref<RotateStatueGatesLock> _enableRayValidator;
  Ref<ReflectingLightRay> _sunRay;
};
REGISTER_TYPE(EnableSunRayOnRotation);
