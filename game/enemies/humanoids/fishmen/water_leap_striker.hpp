// Implemented by controllers that attack while they leap out of the water.
#pragma once

class IWaterLeapStriker {
 public:
  virtual ~IWaterLeapStriker() = default;
  virtual void LeapTakeOff(float airTime) = 0;  // `airTime`: for about how many seconds he will be in the air
  virtual void LeapSwing() = 0;
  virtual void LeapStrike() = 0;  // as he lands
};
