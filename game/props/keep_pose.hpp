// Components that put a part of their object's pose back late in every frame, whatever parents and animations did.
#pragma once
#include "engine/scene/scene_object.hpp"

class KeepRotation : public Component {
 public:
  void OnLateFrame() override { Tf().SetRotation(_rotation); }
  void Describe(Fields& f) override { f("rotation", _rotation); }

 private:
  Quat _rotation;  // in world space
};

// Keeps the object upright, but lets it turn about the vertical axis.
class KeepUpVector : public Component {
 public:
  void OnLateFrame() override { Tf().SetRotation(Quat::Look(Flat(Tf().Forward()))); }
};

class KeepScaleLateUpdate : public Component {
 public:
  void OnLateFrame() override { Tf().SetLocalScale(_localScale); }
  void Describe(Fields& f) override { f("localScale", _localScale); }

 private:
  Vec3 _localScale = Vec3::One;
};
