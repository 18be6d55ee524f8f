/*
 * Gathers the panel animations below one or more objects and plays them together as a single task
 * that ends when all have ended. It also works out where a panel's left edge will be once its
 * slide is over.
 */
#include "game/ui/kit/animation/panel_animation.hpp"

#include "engine/core/task_groups.hpp"
#include "engine/data/types.hpp"
#include "engine/ui/screen_space.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "game/ui/kit/animation/move_animation.hpp"

REGISTER_TYPE(IPanelAnimation);

PanelAnimations::PanelAnimations(const SceneObject& root) : All(root.FindAllBelow<IPanelAnimation>()) {}

// Roots should not lie inside one another, or an animation below both is listed twice.
PanelAnimations::PanelAnimations(const std::vector<Ref<SceneObject>>& roots) {
  for (auto& root : roots) std::ranges::copy(root->FindAllBelow<IPanelAnimation>(), std::back_inserter(All));
}

static Task<> PlayAll(const PanelAnimations& animations, Task<> (IPanelAnimation::*play)(bool), bool instant) {
  std::vector<Task<>> all;
  for (auto& animation : animations.All) all.push_back(((*animation).*play)(instant));
  return WhenAll(std::move(all));
}

Task<> UITweenExtensions::EnterAnimations(const PanelAnimations& animations, bool instant) {
  return PlayAll(animations, &IPanelAnimation::Enter, instant);
}

Task<> UITweenExtensions::ExitAnimations(const PanelAnimations& animations, bool instant) {
  return PlayAll(animations, &IPanelAnimation::Exit, instant);
}

float UITweenExtensions::ScreenLeftAtRest(const UiRect& panel, const UiCanvas& canvas) {
  Vec3 corner = panel.WorldCorners()[0];
  if (auto move = panel.Find<MoveAnimation>()) {
    // The way still to go, zero for a panel at rest. Subtracting the parent's position below
    // leaves only its rotation and scale: 30 units under a scale of 2 move the corner by 60.
    const Vec2 way = move->RestPosition() - panel.AnchoredPosition();
    const Transform& parent = *panel.Parent();
    corner += parent.ToWorld({way.X, way.Y, 0}) - parent.Position();
  }
  return ScreenSpace::Of(corner, canvas.Root().ViewCamera()).X;
}
