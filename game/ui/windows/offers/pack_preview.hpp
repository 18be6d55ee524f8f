// How the things of an offer are seen: a stage far from the world, in a scene of its own, whose camera draws a picture.
#pragma once
#include "game/app/streaming/asset_reference_scene.hpp"

class Camera;
class DonatePack;
class ItemData;
class Texture;
class UiRawImage;

// On the root of such a scene. The table turns, also while the game is paused.
class PackPreviewStage : public Component {
 public:
  static Ref<PackPreviewStage> In(const AssetReferenceScene& scene);  // none while it isn't loaded
  const Ptr<Texture>& Picture() const { return _picture; }
  void Show(const Ptr<DonatePack>& pack);  // of all that lies there only what is in it

  void OnCreated() override;
  void OnFrame() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 private:
  Ref<Camera> _camera;
  Ref<Transform> _table;
  int _pictureSize = 768;  // in pixels
  float _degreesPerSecond = 20;
  Ptr<Texture> _picture;
  Ptr<DonatePack> _pack;
};

// On the table: the look of an item.
class PackPreviewPiece : public Component {
 public:
  const Ptr<ItemData>& Item() const { return _item; }
  void OnCreated() override { ShowItem().Detach(); }
  void Describe(Fields& f) override { f("item", _item, Fill::Required); }

 private:
  Task<> ShowItem();
  Ptr<ItemData> _item;
};

// Shows the stage of a scene whenever that is loaded. Others load it.
class PackPreviewImage : public Component {
 public:
  void Show(AssetReferenceScene scene, Ptr<DonatePack> pack);
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<UiRawImage> _image;
  AssetReferenceScene _scene;
  Ptr<DonatePack> _pack;
};
