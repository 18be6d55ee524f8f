// A part of a window that handles Back before the window closes, such as a list of items. WindowBase::Back calls
// StepBack on each part in turn until one returns true.
#pragma once

struct IBackStep {
  virtual bool StepBack() = 0;  // returns false if there was nothing to go back from

 protected:
  ~IBackStep() = default;
};
