/*
 * Builds the toast's animation as one sequence on the unscaled clock.
 */
#include "game/ui/windows/dungeons/parts/toast_animation.hpp"

#include "engine/tween/transform_tweens.hpp"
#include "engine/ui/ui_group.hpp"

static Tween FadeTo(UiGroup& group, float alpha, double seconds) {
  return Tweens::To(
      &group, [&group] { return group.Alpha(); }, alpha, seconds, [&group](float shown) { group.SetAlpha(shown); });
}

Tween ToastAnimation::Play(const Entity& owner, UiGroup& group, Transform& popped) const {
  constexpr double PopSeconds = 0.25, FadeOutSeconds = 0.3;
  // Starts slightly small, so that there is something to pop. The scaling runs beside the fade-in:
  // with the default times, 0.25 + 2 + 0.3 = 2.55 seconds in all.
  popped.SetLocalScale(Vec3::One * 0.85f);
  return Sequence(&owner)
      .Append(FadeTo(group, 1, FadeInSeconds))
      .Join(Tweens::Scale(popped, Vec3::One, PopSeconds).Ease(Ease::OutBack))
      .Pause(HoldSeconds)
      .Append(FadeTo(group, 0, FadeOutSeconds))
      .On(Clock::Unscaled);
}
