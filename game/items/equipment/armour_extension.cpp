/*
 * Hangs the bones of a skirt into the wearer's skeleton. Initialize finds the armature, and Wear
 * attaches single bones through anchors and then the skirt's root to the hips. Targets are found
 * by the names of the model's reference bones. What has been moved no longer belongs to the
 * model's hierarchy, so OnDestroyed has to remove it separately.
 */
#include "game/items/equipment/armour_extension.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/scene.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/items/equipment/i_equipment.hpp"

REGISTER_TYPE(ArmourExtensionBase);
REGISTER_TYPE(ArmourExtension_Skirt);

Ref<Transform> ArmourExtensionBase::TargetOf(Ref<Transform> reference, const Transform& armature) {
  return reference ? TransformExtensions::FindDeepChildD(armature, reference->Object().Name) : nullptr;
}

void ArmourExtension_Skirt::Initialize(Ref<ArmourData>, SceneObject& character, IEquipmentSlot*) {
  if (auto wearer = character.Find<IEquipment>()) Wear(*wearer->Armature());
}

void ArmourExtension_Skirt::Wear(const Transform& armature) {
  for (auto& attachment : _boneAttachments) AttachThroughAnchor(attachment, armature);
  if (auto hips = TargetOf(_referenceHips, armature); hips && _skirtRoot) Move(*_skirtRoot, *_referenceHips, *hips);
}

// The anchor stands in for the bone's parent, so that the bone keeps its local pose.
void ArmourExtension_Skirt::AttachThroughAnchor(const BoneAttachment& attachment, const Transform& armature) {
  const auto [bone, reference] = attachment;
  const auto target = TargetOf(reference, armature);
  // An attachment that lacks its bone, the bone's parent or a namesake in the armature is skipped;
  // the others are still made.
  if (!target || !bone || !bone->Parent()) return;
  Transform& anchor = Object().InScene()->Create(bone->Object().Name + "-anchor", bone->Parent()).Tf();
  Move(anchor, *reference, *target);
  bone->SetParent(&anchor, Keep::Local);
  _anchors.push_back(&anchor);
}

// The first step turns the present world pose into an offset from the reference, and the second
// applies the same offset to the target. Something 0.1 above the model's hips ends up 0.1 above
// the wearer's, wherever he stands. With the two Keep values exchanged, that offset would be lost.
void ArmourExtension_Skirt::Move(Transform& moved, Transform& reference, Transform& target) {
  moved.SetParent(&reference, Keep::World);
  moved.SetParent(&target, Keep::Local);
}

void ArmourExtension_Skirt::OnDestroyed() {
  // An anchor may already be gone together with the wearer's skeleton, hence the test.
  for (auto anchor : _anchors)
    if (anchor) anchor->Object().Destroy();
  if (_skirtRoot) _skirtRoot->Object().Destroy();
}

void ArmourExtension_Skirt::Describe(Fields& f) {
  f("referenceHips", _referenceHips);
  f("skirtRoot", _skirtRoot);
  f("boneAttachments", _boneAttachments);
}
