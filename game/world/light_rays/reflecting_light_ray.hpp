// A ray of light along its object's forward axis, which goes on from mirror to mirror.
#pragma once
#include "engine/assets/template.hpp"
#include "engine/math/curve.hpp"
#include "engine/physics/collider.hpp"

class Light;
class LineRenderer;
class ReflectingLightRay;

// On what is hit, or above it. It is told in every frame.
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
  // Copies of a template that are used again in every frame, in the same order.
  template <class T> struct Pool {
    Ptr<Template> Model;
    std::vector<Ref<T>> Copies;
    size_t Taken = 0;

    T& Take(Transform& parent);
    void EndFrame();  // hides those that weren't taken
  };

  void Trace();
  void Tell(const CastHit& hit);

  Pool<LineRenderer> _lines;
  Pool<Light> _lights;
  float _initialIntensity = 2, _initialAlpha = 1;
  int _maxReflections = 4;
  Curve _intensityFalloff = Curve::Constant(1);  // from the first stretch to the last that there may be
  float _maxRayDistance = 100;
  float _hitLightOffset = 0.5f;  // before what is hit
};
