#include "game/ui/kit/animation/scale_animation.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"
#include "engine/tween/tweens.hpp"

REGISTER_TYPE(ScaleAnimation);
REGISTER_TYPE(ScaleYAnimation);

static constexpr double Duration = 0.2;

Tween ScaleAnimation::MakeTween() {
  auto scale = [this](Vec3 to) { Tf().SetLocalScale(to); };
  return Tweens::Value(this, Vec3::One * _fromScale, Tf().LocalScale(), Duration, scale)
      .Ease(Ease::InOutBack)
      .Delay(_delay);
}

Tween ScaleYAnimation::MakeTween() {
  auto scale = [this](float y) { Tf().SetLocalScale({Tf().LocalScale().X, y, Tf().LocalScale().Z}); };
  return Tweens::Value(this, 0.f, Tf().LocalScale().Y, Duration, scale).On(ClockOf(_unscaledTime));
}
