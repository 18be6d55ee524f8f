// Hides the thing in an objective's slot and shows its reflection in a pool, until the hero comes to where it really
// lies.
#pragma once
#include "engine/scene/scene_object.hpp"

class AudioEffect;
class DungeonObjectiveSlot;

class EchoesReflection : public Component {
 public:
  bool IsRevealed() const { return _isRevealed; }
  Ref<SceneObject> Reflection() const { return _reflection; }

  void OnCreated() override;
  void OnFrame() override;
  void OnDisabled() override { Clear(); }
  void Describe(Fields& f) override;

 private:
  void Mirror(SceneObject& content);
  void AddReflectionOf(const SceneObject& part, Vec3 surface);
  void Hide(Component& part);
  void Reveal();
  void Clear();

  Ref<DungeonObjectiveSlot> _slot;
  Ref<Transform> _water;   // at the height of the pool's surface
  Ref<Transform> _anchor;  // where the reflection is seen; null: below the thing itself
  float _squash = 0.35f, _lift = -0.02f;
  Ptr<Material> _ghost;
  Ref<SceneObject> _glint;
  Ptr<AudioEffect> _revealSfx;
  float _fadeSeconds = 0.6f;

  Ref<SceneObject> _content, _reflection;
  std::vector<Ref<Component>> _hidden;  // renderers and colliders of the thing, disabled until the hero comes
  bool _isRevealed = false;
};
