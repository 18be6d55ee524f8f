// Moves bones by parameters of the animator, for bodies without `Hips`, which poses can't move. The curves of a state,
// which set the parameters, take the place of its poses.
#include "engine/animation/animator.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"

class DrivenBones : public Component {
 public:
  void OnCreated() override {
    for (Drive& drive : _drives) drive.Rest = {drive.Bone->LocalPosition(), drive.Bone->LocalRotation()};
  }

  void OnLateFrame() override {
    for (const Drive& drive : _drives) drive.Bone->SetLocalPose(drive.Rest.Position, drive.Rest.Rotation);
    for (const Drive& drive : _drives) {
      const float amount = _animator->Float(drive.By);
      if (amount == 0) continue;
      drive.Bone->SetLocalPose(drive.Bone->LocalPosition() + drive.Shift * amount,
                               Quat::Euler(drive.Turn * amount) * drive.Bone->LocalRotation());
    }
  }

  void Describe(Fields& f) override {
    f("animator", _animator, Fill::Self);
    f("drives", _drives);
  }

 private:
  struct Drive {  // several on one bone add up, in their order
    Ref<Transform> Bone;
    Name By;
    Vec3 Turn, Shift;  // degrees and metres per unit of the parameter, in the space of the bone's parent
    Pose Rest;

    void Describe(Fields& f) {
      f("bone", Bone, Fill::Required);
      f("by", By);
      f("turn", Turn);
      f("shift", Shift);
    }
  };

  Ref<Animator> _animator;
  std::vector<Drive> _drives;
};
REGISTER_TYPE(DrivenBones);
