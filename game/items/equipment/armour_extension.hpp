// What the model of a piece of armour does besides following the wearer's bones.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"

class ArmourData;
class IEquipmentSlot;

class ArmourExtensionBase : public Component {
 public:
  virtual void Initialize(Ref<ArmourData> data, SceneObject& character, IEquipmentSlot* slot) = 0;

  // Returns the bone of `armature` that has the same name as `reference`, or null.
  static Ref<Transform> TargetOf(Ref<Transform> reference, const Transform& armature);
};

// A skirt with bones of its own. They move into the wearer's skeleton, and keep the offsets they had in the model's.
class ArmourExtension_Skirt : public ArmourExtensionBase {
 public:
  struct BoneAttachment {
    // A bone of the skirt, and the model's bone that is named like the wearer's bone that it follows.
    Ref<Transform> Bone, Reference;
    void Describe(Fields& f) {
      f("bone", Bone);
      f("reference", Reference);
    }
  };

  void Initialize(Ref<ArmourData> data, SceneObject& character, IEquipmentSlot* slot) override;
  void Wear(const Transform& armature);

  void OnDestroyed() override;
  void Describe(Fields& f) override;

 private:
  void AttachThroughAnchor(const BoneAttachment& attachment, const Transform& armature);
  static void Move(Transform& moved, Transform& reference, Transform& target);

  Ref<Transform> _referenceHips, _skirtRoot;
  std::vector<BoneAttachment> _boneAttachments;
  std::vector<Ref<Transform>> _anchors;
};
