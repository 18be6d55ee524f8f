// Stops the per-frame work of a parked enemy that nobody sees, so that a world full of them costs next to nothing.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "game/core/update_manager.hpp"

class AI;
class Animator;

class IFlier {  // implemented by controllers of kinds that rest in the air
 public:
  virtual ~IFlier() = default;
};

class IRestless {  // implemented by components that may have work to do even on a parked enemy
 public:
  virtual ~IRestless() = default;
  virtual bool IsRestless() const = 0;
};

// While an enemy rests, only its AI has per-frame callbacks, and no animator in its tree runs. Only an enemy that has
// nothing to do rests: unhurt, at home, on the ground, without a target. Slow ticks and events go on, and end the rest.
class EnemyRest : public Component, public IUpdate {
 public:
  bool IsResting() const { return _isResting; }

  float TickRate() const override { return 1; }
  void OnUpdate() override {
    if (MayRest())
      Begin();
    else
      End();
  }
  void OnCreated() override;
  void OnEnabled() override { UpdateManager::Register(this); }
  void OnDisabled() override;

 private:
  bool MayRest() const;
  void Begin();
  void End();

  Ref<AI> _ai;
  bool _isResting = false;
  std::vector<Ref<Component>> _resting;
  std::vector<Ref<Animator>> _stopped;
};
