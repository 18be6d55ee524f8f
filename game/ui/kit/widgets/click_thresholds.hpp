// Components that let pointers pass through an image where it is transparent, or where a mask is dark.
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
  // Covers the whole image. Its red channel decides where the image can be hit. Until it has pixels, all hits count; if
  // it is null, none do. It must keep its pixels, so don't use a picture from a file, and don't call Finished().
  Ptr<::Texture> Texture;

  bool LetsHit(Vec2 screen, const Camera* camera) const override;
  void Describe(Fields& f) override;

 private:
  Ref<UiRawImage> _image;
  float _minRForClick = 0.5f;
  float _blur = 0;  // in pixels of the texture; for an image that shows the texture blurred
};
