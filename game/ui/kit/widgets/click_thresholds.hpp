// Let pointers pass through the clear or the dark parts of a picture.
#pragma once
#include "engine/scene/component.hpp"
#include "engine/ui/pointer_event.hpp"

class Texture;
class UiImage;
class UiRawImage;

class ImageAlphaClickThreshold : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override {
    f("image", _image, Fill::Self);
    f("minAlphaForClick", _minAlphaForClick);
  }

 private:
  Ref<UiImage> _image;
  float _minAlphaForClick = 0.5f;
};

class ImageRChannelClickThreshold : public Component, public IHitFilter {
 public:
  Ptr<::Texture> Texture;  // lies over the whole image; its red counts. One that can't be read lets every hit happen

  bool LetsHit(Vec2 screen, const Camera* camera) const override;
  void Describe(Fields& f) override;

 private:
  Ref<UiRawImage> _image;
  float _minRForClick = 0.5f;
};
