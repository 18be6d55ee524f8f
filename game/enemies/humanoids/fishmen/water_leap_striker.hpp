// Whoever attacks while he leaps out of the water.
#pragma once

class IWaterLeapStriker {
 public:
  virtual ~IWaterLeapStriker() = default;
  virtual void LeapTakeOff(float airTime) = 0;  // he will be in the air for about so many seconds
  virtual void LeapSwing() = 0;
  virtual void LeapStrike() = 0;  // as he lands
};
