/*
 * Loads the pictures of a power one after the other, and keeps each image disabled until its own
 * picture has arrived.
 */
#include "game/ui/windows/hud/mechanics/ui_mechanic_icon.hpp"

#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "engine/ui/ui_image.hpp"

REGISTER_TYPE(UIMechanicIcon);

void UIMechanicIcon::Describe(Fields& f) {
  f("image", _image, Fill::Required);
  f("overlay", _overlay, Fill::Required);
}

Task<> UIMechanicIcon::Show(MechanicIcon icon) {
  _image->SetEnabled(false);
  _overlay->SetEnabled(false);
  _overlay->Tf().SetLocalScale({icon.IsOverlayMirrored ? -1.f : 1.f, 1, 1});
  co_await ShowOn(_image, icon.Item);
  if (icon.Item) co_await ShowOn(_overlay, icon.Overlay);
}

Task<> UIMechanicIcon::ShowOn(Ref<UiImage> image, Ref<const ItemData> item) {
  if (!item) co_return;
  const Ptr<Sprite> picture = co_await item->Icon().LoadSafe(&Object());
  // Both are checked after the wait, since the load may bring nothing and the image may be gone by
  // then.
  if (!picture || !image) co_return;
  image->Show(picture);
  image->SetEnabled(true);
}
