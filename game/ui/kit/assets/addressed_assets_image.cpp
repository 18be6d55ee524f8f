#include "game/ui/kit/assets/addressed_assets_image.hpp"

#include "engine/ui/ui_image.hpp"

REGISTER_TYPE(AddressedAssetsImage);

void AddressedAssetsImage::Describe(Fields& f) {
  f("autoLoad", AutoLoad);
  f("image", _image, Fill::Self);
  f("spriteRef", _spriteRef);
}

void AddressedAssetsImage::OnFirstFrame() {
  if (_image) _image->SetEnabled(_loaded);  // the owner may have loaded the image already
  if (AutoLoad) LoadImageAsync().Detach();
}

Task<> AddressedAssetsImage::WhenLoaded() {
  co_await Wait::Until(this, [&] { return !_loading; });
}

Task<> AddressedAssetsImage::LoadImageAsync() {
  if (_loaded) co_return;
  if (_loading) {
    co_await WhenLoaded();
    co_return;
  }
  _loading = true;
  const Finally ended{[&] { _loading = false; }};
  if (_image) _image->SetEnabled(false);
  try {
    const auto handle = Source ? AssetHandle<Sprite>() : _spriteRef.Load();
    const Task<Ptr<Sprite>> coming = Source ? Source() : handle.Wait();
    const Ptr<Sprite> sprite = co_await coming;
    if (!Alive()) co_return;
    if (_image) {
      _image->Show(sprite);
      _image->SetEnabled(true);
    }
    _handle = handle;
    _loaded = true;
  } catch (const std::exception& error) { Log::Exception(error, this); }
}

void AddressedAssetsImage::UnloadImage() {
  if (!std::exchange(_loaded, false)) return;
  if (_image) {
    _image->Show(nullptr);
    _image->SetEnabled(false);
  }
  _handle.Release();
}
