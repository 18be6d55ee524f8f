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

// How far it has come, from 0 to 1, after the part `t` of its time. Back eases go beyond the ends by `overshoot`.
float Eased(Ease ease, float t, float overshoot = 1.70158f);
