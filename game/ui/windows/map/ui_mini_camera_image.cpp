/*
 * Puts the mini camera's texture on a raw image while the component is enabled, and turns the
 * camera by horizontal drags. The image follows TextureChanged until it is disabled, and is
 * switched off while there is no texture.
 */
#include "game/ui/windows/map/ui_mini_camera_image.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/ui_raw_image.hpp"
#include "game/services/facade.hpp"
#include "game/world/views/mini_camera.hpp"

REGISTER_TYPE(UIMiniCameraImage);

void UIMiniCameraImage::Describe(Fields& f) { f("image", _image, Fill::Self); }

void UIMiniCameraImage::OnEnabled() {
  const auto camera = Facade::MiniCamera;
  Show(camera ? camera->Texture() : nullptr);
  if (camera) _following = camera->TextureChanged.Subscribe(this, &UIMiniCameraImage::Show);
}

void UIMiniCameraImage::OnDisabled() {
  _following.reset();
  if (_image) Show(nullptr);
}

void UIMiniCameraImage::OnDrag(PointerEvent& event) {
  if (Facade::MiniCamera) Facade::MiniCamera->Rotate(event.Delta.X);  // a degree for each pixel
}

void UIMiniCameraImage::Show(Ptr<Texture> picture) {
  // Checked before the move below, which may leave `picture` empty.
  _image->SetEnabled(bool(picture));
  _image->Show(std::move(picture));
}
