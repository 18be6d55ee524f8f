// Calls the lighthouse's hydra once something else is done: the beacon burns again.
#pragma once
#include "engine/core/guid.hpp"
#include "engine/scene/component.hpp"

class HydraAi;

class LighthouseHydraActivator : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> CallHydra();

  Guid _guid;  // of the object whose saved state is watched
  bool _sharesGuid = true;
  Ref<HydraAi> _hydra;
};
