// Of an asset that takes long to make, such as a picture out of lines.
#pragma once

class PreparedAsset {
 public:
  virtual ~PreparedAsset() = default;
  // Comes right before OnLoaded, beside other assets and on any thread: it may use nothing but its own fields.
  virtual void Prepare() = 0;
};
