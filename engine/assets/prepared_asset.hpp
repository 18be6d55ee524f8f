// A base of assets that take long to make, such as a picture that is drawn from lines.
#pragma once

class PreparedAsset {
 public:
  virtual ~PreparedAsset() = default;
  // Called right before OnLoaded, on any thread and while others are prepared: it may use nothing but its own fields.
  virtual void Prepare() = 0;
};
