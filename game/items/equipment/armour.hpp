// The component on the model of a piece of armour, which binds the model to the wearer's bones.
#pragma once
#include <vector>

#include "game/combat/weapons/equipment.hpp"

class ArmourData;
class ArmourExtensionBase;
class BoneCloth;
class IEquipment;
class MeshRenderer;
class Renderer;
class SkinnedRenderer;

// The model brings bones of its own, named like the wearer's, which give it its shape while nobody wears it.
class Armour : public Equipment {
 public:
  void Initialize(Ref<EquipmentData> equipmentData, SceneObject& character, IEquipmentSlot* slot) override;
  void Describe(Fields& f) override;

 private:
  void BindBones(const IEquipment& wearer);
  void BindCloth(const IEquipment& wearer);
  Task<> UseWornMaterial(Ref<Renderer> renderer);

  std::vector<Ref<ArmourExtensionBase>> _extensions;
  std::vector<Ref<SkinnedRenderer>> _skinnedMeshRenderers;
  std::vector<Ref<MeshRenderer>> _meshRenderers;
  std::vector<Ref<BoneCloth>> _cloth;
  bool _setupClothColliders = false, _setupBones = true;
};
