// Colours further meshes of a creature, such as its war paint, to go with its body.
#pragma once
#include "engine/render/skinned_renderer.hpp"
#include "game/animation/appearance/appearance_profiles.hpp"

// Belongs on the object of an AccessoryManager, and has to come before it in the list of components: otherwise it
// misses the first update, when the creature is created.
class ExtremityManager : public Component {
 public:
  void UpdateApperance(float index);

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  std::vector<Ref<SkinnedRenderer>> _meshRenderers;
  Ptr<ExtremityProfile> _profile;
};
