// Puts one of a list of materials on a model's clothes.
#pragma once
#include "engine/render/skinned_renderer.hpp"

class SimpleClothingMaterialSelector : public Component {
 public:
  Ref<SkinnedRenderer> MyRenderer;
  std::vector<Ptr<Material>> UsableMaterials;
  int MaterialIndex = 0;
  int MeshIndex = 0;  // the slot

  void UpdateApp(int newIndex);
  void ChangeMaterial() const;  // an index outside the list changes nothing

  void Describe(Fields& f) override;
};
