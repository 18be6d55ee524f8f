// A ray of light along its object's forward axis, which goes on from mirror to mirror.
#pragma once
#include "engine/assets/template.hpp"
#include "engine/math/curve.hpp"
#include "engine/physics/collider.hpp"

class Light;
class LineRenderer;
class ReflectingLightRay;

// Called in every frame in which a ray hits the object of this component, or an object below it. If what is hit belongs
// to a rigid body, only components on the body's object and above it are called.
class IReflectLightRayCallback {
 public:
  virtual ~IReflectLightRayCallback() = default;
  virtual void HitBy(ReflectingLightRay& ray, const CastHit& hit) = 0;
};

class ReflectingLightRay : public Component {
 public:
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  // Copies of a template that are reused in every frame, in the same order.
  template <class T> struct Pool {
    Ptr<Template> Model;
    std::vector<Ref<T>> Copies;
    size_t Taken = 0;

    T& Take(Transform& parent);
    void EndFrame();  // hides the copies that weren't taken in this frame
  };

  void Trace();
  void Tell(const CastHit& hit);

  Pool<LineRenderer> _lines;
  Pool<Light> _lights;
  float _initialIntensity = 2, _initialAlpha = 1;
  int _maxReflections = 4;
  Curve _intensityFalloff = Curve::Constant(1);  // from 0, the first segment of the ray, to 1, the last possible one
  float _maxRayDistance = 100;
  float _hitLightOffset = 0.5f;  // metres in front of what is hit
};
