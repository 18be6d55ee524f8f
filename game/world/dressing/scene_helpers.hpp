// Small components for scenery.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"

class Animator;

// Shows one of its children, chosen at random each time that the scene loads.
class EnableRandomChild : public Component {
 public:
  void OnFirstFrame() override;
};

// Hides a shape that only authors need to see.
class HideRendererOnEnable : public Component {
 public:
  void OnEnabled() override;
};

class IgnoreCollisionWith : public Component {
 public:
  void OnEnabled() override;
  void Describe(Fields& f) override;

 private:
  std::vector<Ref<Collider>> _self, _other;
};

// Keeps a parameter of an animator at one value.
class AnimatorFloatSetter : public Component {
 public:
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<Animator> _animator;
  Name _name;
  float _value = 0;
};

// Rotates its object about its own axes all the time.
class Rotator : public Component {
 public:
  float Scale = 1;  // of the speed; below 0, the object turns backwards

  void OnFrame() override;
  void Describe(Fields& f) override { f("degreesPerSecond", _degreesPerSecond); }

 private:
  Vec3 _degreesPerSecond;
};
