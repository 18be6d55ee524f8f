// Takes a parked enemy that nobody sees out of the frame altogether, so that a world full of them costs next to
// nothing.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "game/core/update_manager.hpp"

class AI;
class Animator;

class IFlier {  // on the controller of a kind that rests in the air
 public:
  virtual ~IFlier() = default;
};

class IRestless {  // on a part that may have something to do even then
 public:
  virtual ~IRestless() = default;
  virtual bool IsRestless() const = 0;
};

// While it rests, nothing in its tree but the AI has per-frame callbacks, and no animator runs. Only one that has
// nothing to do rests: whole, at home, on the ground, without a target. Slow ticks and events go on, and end the rest.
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
