// Shows the things in an offer on a stage far from the world. The stage has its own scene, and a camera that draws its
// picture.
#pragma once
#include "game/app/streaming/asset_reference_scene.hpp"

class Camera;
class DonatePack;
class ItemData;
class Texture;
class UiRawImage;

// The stage. Turns the table with the offered things, even while the game is paused.
class PackPreviewStage : public Component {
 public:
  static Ref<PackPreviewStage> In(const AssetReferenceScene& scene);  // null while it isn't loaded
  const Ptr<Texture>& Picture() const { return _picture; }
  void Show(const Ptr<DonatePack>& pack);  // hides all things on the table that aren't in the pack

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

// An object on the table that shows the model of an item.
class PackPreviewPiece : public Component {
 public:
  const Ptr<ItemData>& Item() const { return _item; }
  void OnCreated() override { ShowItem().Detach(); }
  void Describe(Fields& f) override { f("item", _item, Fill::Required); }

 private:
  Task<> ShowItem();
  Ptr<ItemData> _item;
};

// Shows the picture of a scene's stage while that scene is loaded. It doesn't load the scene itself.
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
