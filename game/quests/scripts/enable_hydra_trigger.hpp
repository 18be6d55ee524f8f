// A place where the hydra comes out of the water soon after the hero has set foot on it.
#pragma once
#include "engine/scene/component.hpp"

class GenericPlayerTrigger;
class HydraAi;

class EnableHydraTrigger : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> CallHydra();

  Ref<GenericPlayerTrigger> _trigger;
  Ref<HydraAi> _hydra;
};
