/*
 * Fits the model of a piece of armour to the character that wears it. Initialize runs the
 * extensions, then ties the skinned meshes to the wearer's bones, exchanges the material used on
 * the ground for the worn one, and gives the cloth the wearer's colliders. A character without
 * IEquipment gets the extensions and materials, but no bones or colliders.
 */
#include "game/items/equipment/armour.hpp"

#include "engine/cloth/bone_cloth.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/items/equipment/armour_data.hpp"
#include "game/items/equipment/armour_extension.hpp"
#include "game/items/equipment/i_equipment.hpp"

REGISTER_TYPE(Armour);

void Armour::Initialize(Ref<EquipmentData> equipmentData, SceneObject& character, IEquipmentSlot* slot) {
  Guarded(this, [&] {
    // The extensions go first because they may still need the model's own bones, which BindBones
    // destroys.
    for (auto extension : _extensions)
      if (extension) extension->Initialize(equipmentData.As<ArmourData>(), character, slot);

    const auto wearer = character.Find<IEquipment>();
    if (wearer && _setupBones) BindBones(*wearer);
    for (auto skin : _skinnedMeshRenderers) {
      skin->UpdatesOffScreen = true;
      // Detached, so Initialize does not wait for the material to load.
      UseWornMaterial(skin).Detach();
    }
    for (auto rigid : _meshRenderers) UseWornMaterial(rigid).Detach();
    if (wearer && _setupClothColliders) BindCloth(*wearer);
  });
}

void Armour::BindBones(const IEquipment& wearer) {
  for (auto skin : _skinnedMeshRenderers) {
    if (skin->Find<SkipSetupBonesTag>()) continue;
    // Bones are matched by name, so this has to happen before the model's skeleton is destroyed
    // below. A bone without a namesake in the armature becomes null.
    for (auto& bone : skin->Bones) bone = ArmourExtensionBase::TargetOf(bone, *wearer.Armature());
    if (skin->RootBone) skin->RootBone->Object().Destroy();
    skin->RootBone = wearer.SkinBase()->RootBone;
  }
}

void Armour::BindCloth(const IEquipment& wearer) {
  // AddUnique keeps a collider from being listed twice if the armour is initialized again.
  for (auto cloth : _cloth)
    for (auto collider : wearer.ClothColliders())
      if (cloth && collider) AddUnique(cloth->Colliders, collider);
}

Task<> Armour::UseWornMaterial(Ref<Renderer> renderer) {
  const MaterialList& materials = renderer->Materials();
  // The first material decides: a renderer that does not start with the drop atlas keeps what it
  // has.
  if (materials.empty() || !materials[0] || materials[0]->AssetName() != "mat-master-atlas-drop") co_return;
  const auto worn = co_await Assets::Load<Material>("mat-master-atlas").ReleaseWith(Object()).Wait();
  renderer->SetMaterial(worn);
}

void Armour::Describe(Fields& f) {
  Equipment::Describe(f);
  f("extensions", _extensions, Fill::Child);
  f("cloth", _cloth, Fill::Child);
  f("skinnedMeshRenderers", _skinnedMeshRenderers, Fill::Child);
  f("meshRenderers", _meshRenderers, Fill::Child);
  f("setupClothColliders", _setupClothColliders);
  f("setupBones", _setupBones);
}
