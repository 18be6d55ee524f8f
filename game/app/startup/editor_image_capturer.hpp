// On an object that is staged for a picture: it holds still.
#pragma once
#include "engine/scene/component.hpp"

class EditorImageCapturer : public Component {
 public:
  void OnCreated() override;
};
