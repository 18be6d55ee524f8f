// A marker in the world that stays at the middle of another object. It is larger for larger objects, up to a limit.
#pragma once
#include "engine/math/bounds.hpp"
#include "engine/scene/transform.hpp"

// It never turns, and is destroyed with the object that it follows.
class InteractableIndicator : public Component {
 public:
  float ScaleMultiplier = 1;

  void Initialize(Transform& trackTransform);

  void OnLateFrame() override;
  void Describe(Fields& f) override { f("scaleMultiplier", ScaleMultiplier); }

 private:
  Bounds TrackedBounds() const;
  Ref<Transform> _trackTransform;
};

// Belongs on an empty child. Markers, popups and effects use its place and scale as the bounds of the object above it.
class InteractableIndicatorBounds : public Component {
 public:
  ::Bounds Bounds() const;
};

// Belongs on a character over which the hero's target markers aren't shown.
class IHideTargetIndicator {
 public:
  virtual ~IHideTargetIndicator() = default;
};
