// A marker in the world that stays at the middle of another object, and is about as large as that.
#pragma once
#include "engine/math/bounds.hpp"
#include "engine/scene/transform.hpp"

// It never turns, and ends with what it follows.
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

// On an empty child that is scaled to the box which markers, popups and effects are to take for its object's.
class InteractableIndicatorBounds : public Component {
 public:
  ::Bounds Bounds() const;
};

// On a character over which the hero's target markers aren't shown.
class IHideTargetIndicator {
 public:
  virtual ~IHideTargetIndicator() = default;
};
