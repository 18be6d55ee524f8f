// Components for a chest without a lid, such as a sealed jar.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "engine/scene/component.hpp"

class Health;
class LootChest;

// Swaps the closed model for the opened one.
class LootChestOpeningFx : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void Show(bool isOpened);

  Ref<LootChest> _lootChest;
  Ref<SceneObject> _toHide;
  AssetRef<Template> _toSpawn;  // in place of `_toHide`
};

// Opens the chest when its shell is smashed.
class BreakableLootChest : public Component {
 public:
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<LootChest> _chest;
  Ref<Health> _shell;
};
