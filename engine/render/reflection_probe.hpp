// What is seen from one point in all directions, as a panorama for polished things to reflect.
#pragma once
#include "engine/core/task.hpp"
#include "engine/math/bounds.hpp"
#include "engine/render/texture.hpp"
#include "engine/scene/component.hpp"

// It is drawn once, when the player's camera first comes near: one side of a cube in each of six frames.
class ReflectionProbe : public Component {
 public:
  Vec3 Size{10, 10, 10};  // of the box around it in which its picture is a fair likeness
  int Resolution = 64;    // of a side of the cube
  float Intensity = 1;
  Ptr<Texture> Custom;  // a painted panorama, in place of a drawn one

  Bounds Box() const;
  Ptr<Texture> Picture();
  Vec4 DecodeValues() const { return {Intensity, 1, 0, 0}; }  // what a shader needs to make light of the picture

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> DrawWhenNear();
  bool IsNearTheView() const;

  Ptr<Texture> _panorama;
};
