/*
 * Hangs an object on a bone and sets its pose there anew in each frame, so changes of Animator,
 * Bone or Placement take effect without a further call.
 */
#include "game/animation/appearance/simple_set_parent.hpp"

#include "engine/animation/bone_bending.hpp"

REGISTER_TYPE(SetParentSettings);
REGISTER_TYPE(SimpleSetParent);

void BonePlacement::Describe(Fields& f) {
  f("id", Id);
  f("offset", Offset);
  f("rotation", Rotation);
  f("scale", Scale);
}

void SimpleSetParent::SetAsParent() {
  Transform* bone = Animator ? BoneOf(*Animator, Bone).Get() : nullptr;
  if (Tf().Parent() != bone) Tf().SetParent(bone);
  if (!bone) return;

  const BonePlacement* placement = &Placement;
  // The first settings on the bone with the same id win; otherwise the object's own placement
  // stays.
  for (Component* component : bone->Object().Components())
    if (auto* settings = As<SetParentSettings>(component); settings && settings->Placement.Id == Placement.Id) {
      placement = &settings->Placement;
      break;
    }
  // From millimetres to metres: an offset of 250 becomes 0.25.
  Tf().SetLocalPose(placement->Offset / 1000, placement->Rotation);
  Tf().SetLocalScale(Vec3::One * placement->Scale);
}

void SimpleSetParent::Describe(Fields& f) {
  f("animator", Animator);
  f("bone", Bone);
  Placement.Describe(f);
}
