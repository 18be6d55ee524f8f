// For an object that is posed for a picture: makes its bodies kinematic, so that forces don't move them.
#pragma once
#include "engine/scene/component.hpp"

class EditorImageCapturer : public Component {
 public:
  void OnCreated() override;
};
