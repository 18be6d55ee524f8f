// Reflects rays of light. Its normal is its object's forward axis.
#pragma once
#include "engine/scene/scene_object.hpp"

class ReflectingSurface : public Component {
 public:
  static constexpr float LitWindow = 0.5f;  // seconds for which it counts as lit after a reflection

  Vec3 LastReflected;

  Vec3 Reflect(Vec3 inDirection);
  bool IsLit() const;
  bool ReflectFromCenter() const { return _reflectFromCenter; }

  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void LeadTheView();

  bool _reflectHorizontal = true;
  bool _reflectFromCenter = false;  // the reflected ray starts at the object's position, not where it was hit
  Ref<Transform> _lookTransform;
  double _lastReflectedAt = -Infinity;
};
