// Animations with which elements of the interface appear and disappear.
#pragma once
#include <initializer_list>
#include <span>
#include <vector>

#include "engine/core/task.hpp"

class SceneObject;
class UiCanvas;
class UiRect;

// The tasks end when the animation has ended, or when a later call replaces it.
class IPanelAnimation {
 public:
  virtual ~IPanelAnimation() = default;
  virtual Task<> Enter(bool instant = false) = 0;
  virtual Task<> Exit(bool instant = false) = 0;
};

class IPanelAnimationDelay {
 public:
  virtual ~IPanelAnimationDelay() = default;
  float Delay = 0;  // seconds before Enter begins to move; set it before OnCreated runs
};

// A list of animations to play: those of all active objects in one or several trees, depth first, or the given ones.
struct PanelAnimations {
  PanelAnimations(const SceneObject& root);
  PanelAnimations(const std::vector<Ref<SceneObject>>& roots);
  PanelAnimations(std::vector<Ref<IPanelAnimation>> animations) : All(std::move(animations)) {}

  std::vector<Ref<IPanelAnimation>> All;
};

namespace UITweenExtensions {
Task<> EnterAnimations(const PanelAnimations& animations, bool instant = false);  // plays all at the same time
Task<> ExitAnimations(const PanelAnimations& animations, bool instant = false);

// Returns the panel's left edge on the screen, in pixels. If the panel slides, its final position counts.
float ScreenLeftAtRest(const UiRect& panel, const UiCanvas& canvas);
}  // namespace UITweenExtensions
