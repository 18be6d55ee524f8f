// Shows what the mini camera films. Dragging across it walks the camera round the hero.
#pragma once
#include "engine/core/event.hpp"
#include "engine/scene/component.hpp"
#include "engine/ui/pointer_event.hpp"

class Texture;
class UiRawImage;

class UIMiniCameraImage : public Component, public IDrag {
 public:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDrag(PointerEvent& event) override;
  void Describe(Fields& f) override;

 private:
  void Show(Ptr<Texture> picture);

  Ref<UiRawImage> _image;
  Subscription _following;
};
