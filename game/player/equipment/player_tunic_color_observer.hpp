// Gives the hero's tunic the colour of the dye that his save names.
#pragma once
#include "engine/render/material.hpp"
#include "engine/scene/component.hpp"

class PlayerEquipment;
class SkinnedRenderer;

class PlayerTunicColorObserver : public Component {
 public:
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Task<> UpdateColor();

  Ref<PlayerEquipment> _equipment;
  Ref<SkinnedRenderer> _tunic;
  Ptr<Material> _defaultMaterial;
  int _updatesBegun = 0;  // an update that had to wait stops if a later one has begun
};
