// What is left of a marble statue. Some of its pieces fall off later, and some crumble.
#pragma once
#include <vector>

#include "engine/assets/template.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/core/ranged_float.hpp"

class AudioEffect;
class RigidBody;

class MarbleStatueDebris : public Component {
 public:
  static inline Event<SceneObject&> Spawned;  // for the debris itself, and for all that its pieces crumble into
  static void Announce(SceneObject& piece) { Spawned.RaiseGuarded(piece); }

  // Returns a copy of the model with the place and size of the original, below `parent`. If `parent` is null, the copy
  // is put into the original's scene.
  static SceneObject& StandIn(const SceneObject& model, const SceneObject& original, Transform* parent);

  void BrokeDelayed();

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  Task<> EnableRagdoll(Ref<RigidBody> body);
  Task<> ReplaceDebris(Ref<SceneObject> piece, Ptr<Template> rubble);

  RangedFloat _ragdollDelay, _replaceDelay;
  Ptr<AudioEffect> _breakSfx;
  std::vector<Ref<RigidBody>> _randomRagdoll;
  std::vector<Ref<SceneObject>> _randomReplace;
  std::vector<Ptr<Template>> _randomDebris;  // what each of _randomReplace becomes
};
