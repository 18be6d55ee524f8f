// In the hero's hands the string follows his fingers, and the limbs bend further while he overdraws.
#include "engine/animation/animator.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/ranged/weapon_bow.hpp"

void WeaponBow::HoldStringWith(const Animator& hero) {
  auto skin = FindBelow<SkinnedRenderer>(true);
  auto hand = hero.Bone(HumanBone::RightHand), finger = hero.Bone(HumanBone::RightIndexIntermediate);
  // Leaves before _hand is set, so HoldsString stays false and the string is left alone.
  if (!skin || !skin->Shape() || !hand) return;
  _hand = &hand->Tf();
  _indexFinger = finger ? &finger->Tf() : _hand;
  _grip = skin->RootBone ? skin->RootBone : &skin->Tf();

  const Transform& string = *SpawnPoint()->Parent();
  const auto& bones = skin->Bones;
  const auto& bindPoses = skin->Shape()->BindPoses;
  _bendBones.clear();
  _restRotations.clear();
  for (size_t i = 0; i < bones.size() && i < bindPoses.size(); ++i) {
    const size_t parent = size_t(std::ranges::find(bones, Ref<Transform>(bones[i]->Parent())) - bones.begin());
    // A parent that isn't among the bones gives an index past the end, which leaves out root
    // bones. Bones under the string are left out because HoldString moves them.
    if (parent >= std::min(bones.size(), bindPoses.size()) || bones[i]->IsUnder(string)) continue;
    // Bind poses lead from the mesh to each bone, so this product is the bone's rest pose relative
    // to its parent, whatever pose it has now.
    const Mat4 rest = bindPoses[parent] * Inverse(bindPoses[i]);
    _bendBones.push_back(bones[i]);
    _restRotations.push_back(Quat::Look(rest.Direction(Vec3::Forward), rest.Direction(Vec3::Up)));
  }
}

// Keeps only the finger's distance along the hand's y axis: a finger at (0.02, 0.09, 0.01) gives
// (0, 0.09, 0). Without a finger bone this is the hand itself.
Vec3 WeaponBow::Fingers() const { return _hand->ToWorld(Vec3::Up * _hand->ToLocal(_indexFinger->Position()).Y); }

float WeaponBow::HoldOf(float draw, bool nocked) const {
  const float t = nocked ? Clamp01(draw / _stringGrabDraw) : 0;
  // Eases in and out: with the default grab of 0.25, a draw of 0.125 gives 0.5, and from 0.25 on
  // the string is held fully.
  return t * t * (3 - 2 * t);
}

void WeaponBow::Pose(float hold, float overdraw) {
  Bend(overdraw);
  HoldString(hold);
}

void WeaponBow::Bend(float overdraw) {
  if (overdraw <= 0) return;
  for (size_t i = 0; i < _bendBones.size(); ++i) {
    // The extra bend goes on top of the current rotation, so the bones must be posed anew each
    // frame or it would pile up.
    const Quat drawn = _bendBones[i]->LocalRotation(), bend = Inverse(_restRotations[i]) * drawn;
    const Vec3 axis = Normalized(Vec3{bend.X, bend.Y, bend.Z}) * Sign(bend.W);  // of the shorter rotation
    // At an overdraw of 0.5 and default settings, a bone bent by 12 degrees gets 6 more, and one
    // bent by 30 is capped at 20 and gets 10.
    const float extra = std::min(Angle(_restRotations[i], drawn) * _overdrawBend, _overdrawBendMax) * overdraw;
    _bendBones[i]->SetLocalRotation(drawn * Quat::AngleAxis(extra, axis));
  }
}

void WeaponBow::HoldString(float hold) {
  Transform* arrow = IsNocked() ? &NockedProjectile()->Tf() : nullptr;
  // Starts from the template's rotation each time, as the turn below would otherwise add up from
  // frame to frame.
  if (arrow) arrow->SetLocalRotation(ProjectileTemplate()->Tf().LocalRotation());
  if (hold <= 0 || !HoldsString()) return;

  Transform& string = *SpawnPoint()->Parent();
  // The string goes first: it carries the spawn point and the nocked arrow, whose new position the
  // turn towards the grip needs.
  string.SetPosition(Lerp(string.Position(), Fingers(), hold));
  if (!arrow) return;
  const Quat turn = Quat::FromTo(arrow->Forward(), _grip->Position() - arrow->Position());
  arrow->SetRotation(Slerp(Quat::Identity, turn, hold) * arrow->Rotation());
}
