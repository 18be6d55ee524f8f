// Puts one of a list of materials on a model's clothes.
#pragma once
#include "engine/render/skinned_renderer.hpp"

class SimpleClothingMaterialSelector : public Component {
 public:
  Ref<SkinnedRenderer> MyRenderer;
  std::vector<Ptr<Material>> UsableMaterials;
  int MaterialIndex = 0;
  int MeshIndex = 0;  // the material slot of the renderer

  void UpdateApp(int newIndex);
  void ChangeMaterial() const;  // does nothing if MaterialIndex is outside the list

  void Describe(Fields& f) override;
};
