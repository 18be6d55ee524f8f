// How elements of the interface come and go.
#pragma once
#include <initializer_list>
#include <span>
#include <vector>

#include "engine/core/task.hpp"

class SceneObject;
class UiCanvas;
class UiRect;

// The tasks end with the movement, or when a later call takes over.
class IPanelAnimation {
 public:
  virtual ~IPanelAnimation() = default;
  virtual Task<> Enter(bool instant = false) = 0;
  virtual Task<> Exit(bool instant = false) = 0;
};

class IPanelAnimationDelay {
 public:
  virtual ~IPanelAnimationDelay() = default;
  float Delay = 0;  // seconds before it enters; counts until the component wakes
};

// Those to be played: all on the active objects of one tree or of several, depth first, or just the given ones.
struct PanelAnimations {
  PanelAnimations(const SceneObject& root);
  PanelAnimations(const std::vector<Ref<SceneObject>>& roots);
  PanelAnimations(std::vector<Ref<IPanelAnimation>> animations) : All(std::move(animations)) {}

  std::vector<Ref<IPanelAnimation>> All;
};

namespace UITweenExtensions {
Task<> EnterAnimations(const PanelAnimations& animations, bool instant = false);  // all at once
Task<> ExitAnimations(const PanelAnimations& animations, bool instant = false);

// In pixels; a panel that slides is measured where it will rest.
float ScreenLeftAtRest(const UiRect& panel, const UiCanvas& canvas);
}  // namespace UITweenExtensions
