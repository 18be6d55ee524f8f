// Colours further meshes of a creature, such as hands and feet, to go with its body.
#pragma once
#include "engine/render/skinned_renderer.hpp"
#include "game/animation/appearance/appearance_profiles.hpp"

// Beside an AccessoryManager, and before it in the list: else it misses the look that the creature wakes with.
class ExtremityManager : public Component {
 public:
  void UpdateApperance(float index);

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  std::vector<Ref<SkinnedRenderer>> _meshRenderers;
  Ptr<ExtremityProfile> _profile;
};
