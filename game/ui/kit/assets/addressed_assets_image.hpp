// An image whose sprite is loaded only when it is needed, as the tiles of the map are.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "engine/render/sprite.hpp"

class UiImage;

class AddressedAssetsImage : public Component {
 public:
  bool AutoLoad = true;                  // in its first frame; else its owner chooses the moment
  Callback<Task<Ptr<Sprite>>()> Source;  // in place of an address: for a picture that is made when it is needed

  const AssetRef<Sprite>& SpriteRef() const { return _spriteRef; }
  bool IsLoaded() const { return _loaded; }
  bool IsLoadedOrLoading() const { return _loaded || _loading; }
  Task<> WhenLoaded();  // or has failed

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
