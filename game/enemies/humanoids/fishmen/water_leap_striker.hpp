// Implemented by controllers that attack while they leap out of the water.
#pragma once

class IWaterLeapStriker {
 public:
  virtual ~IWaterLeapStriker() = default;
  virtual void LeapTakeOff(float airTime) = 0;  // `airTime`: about how many seconds later he lands
  virtual void LeapSwing() = 0;
  virtual void LeapStrike() = 0;  // as he lands
};
