// A panorama of the surroundings of one point, which mirrors reflect.
#pragma once
#include "engine/core/task.hpp"
#include "engine/math/bounds.hpp"
#include "engine/render/texture.hpp"
#include "engine/scene/component.hpp"

// It is drawn once, when the player's camera first comes near: one side of a cube in each of six frames.
class ReflectionProbe : public Component {
 public:
  Vec3 Size{10, 10, 10};  // of the box around it in which mirrors use its picture
  int Resolution = 64;    // of a side of the cube
  float Intensity = 1;
  Ptr<Texture> Custom;  // a ready-made panorama; if set, none is drawn

  Bounds Box() const;
  Ptr<Texture> Picture();
  Vec4 DecodeValues() const { return {Intensity, 1, 0, 0}; }  // for shaders: x multiplies the picture's light

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> DrawWhenNear();
  bool IsNearTheView() const;

  Ptr<Texture> _panorama;
};
