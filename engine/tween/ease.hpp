// How a movement speeds up and slows down.
#pragma once
#include <cstdint>

enum class Ease : uint8_t {
  Linear,
  InSine,
  OutSine,
  InOutSine,
  InQuad,
  OutQuad,
  InOutQuad,
  InCubic,
  OutCubic,
  InOutCubic,
  InQuart,
  OutQuart,
  InOutQuart,
  InCirc,
  OutCirc,
  InOutCirc,
  InBack,
  OutBack,
  InOutBack,
  InElastic,
  OutElastic,
  InOutElastic,
  InBounce,
  OutBounce,
  InOutBounce,
};

// Returns the progress of a movement, from 0 to 1, at time `t`, from 0 to 1. `overshoot` sets how far the Back curves
// go beyond the ends.
float Eased(Ease ease, float t, float overshoot = 1.70158f);
