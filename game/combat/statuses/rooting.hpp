// Being held in place: by the vines that earth and water grow, or by whoever has netted or snared the character.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "game/core/activation_stack.hpp"

class ADot;

class Rooting : public Entity {
 public:
  Rooting(SceneObject& body, const Entity* whole) : Entity(whole), _body(body) {}

  ActivationStack RootHold{this, &Rooting::HoldRoot};  // each holder uses a key of its own
  bool IsInVines() const { return _rooted; }
  bool IsRooted() const { return _rooted || RootHold.IsActive(); }

  // If both statuses run, ends them and deals one hit. Then vines hold the character for the sum of their remaining
  // times. Bosses are never rooted.
  void TryRoot(ADot& rootable, ADot& wet);
  void ClearRoot();  // the hold ends at once, the vines let go in the next frame

 private:
  void HoldRoot(bool isHeld);
  Task<> HoldWithVines(float seconds);
  void BlockByVines(bool isBlocked);
  Task<Ref<SceneObject>> GrowVines(float seconds);

  SceneObject& _body;
  CancelSource _rootedCanceller;
  bool _rooted = false;
};
