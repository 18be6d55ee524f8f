// Components of one line each, with which scenes are dressed.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"

class Animator;

// Shows one of its children, another at each visit.
class EnableRandomChild : public Component {
 public:
  void OnFirstFrame() override;
};

// For a shape that only its author is to see.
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

// Holds a parameter of an animator at one value.
class AnimatorFloatSetter : public Component {
 public:
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<Animator> _animator;
  Name _name;
  float _value = 0;
};

// Turns its object about its own axes without end.
class Rotator : public Component {
 public:
  float Scale = 1;  // of the speed; below 0 it turns back

  void OnFrame() override;
  void Describe(Fields& f) override { f("degreesPerSecond", _degreesPerSecond); }

 private:
  Vec3 _degreesPerSecond;
};
