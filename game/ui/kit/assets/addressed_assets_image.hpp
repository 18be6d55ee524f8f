// An image whose sprite is loaded only when it is needed, as the tiles of the map are.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "engine/render/sprite.hpp"

class UiImage;

class AddressedAssetsImage : public Component {
 public:
  bool AutoLoad = true;                  // loads in the first frame; if false, the owner calls LoadImageAsync
  Callback<Task<Ptr<Sprite>>()> Source;  // replaces the address, for a picture that is generated when it is needed

  const AssetRef<Sprite>& SpriteRef() const { return _spriteRef; }
  bool IsLoaded() const { return _loaded; }
  bool IsLoadedOrLoading() const { return _loaded || _loading; }
  Task<> WhenLoaded();  // ends when a running load has ended, even if it failed

  Task<> LoadImageAsync();  // a failure is logged, and the next call tries again
  void UnloadImage();

  void OnFirstFrame() override;
  void OnDestroyed() override { UnloadImage(); }
  void Describe(Fields& f) override;

 private:
  Ref<UiImage> _image;
  AssetRef<Sprite> _spriteRef;
  AssetHandle<Sprite> _handle;
  bool _loading = false, _loaded = false;
};
