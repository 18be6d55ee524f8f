// A part of a window that Back leaves before the window itself: `Back` asks all below the window.
#pragma once

struct IBackStep {
  virtual bool StepBack() = 0;  // false if there was nothing to leave

 protected:
  ~IBackStep() = default;
};
