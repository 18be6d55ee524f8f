/*
 * Finds the bones of a body by name, measures them, and turns them to show a pose. The constructor
 * stores each joint's offset from its parent and the lengths of limbs. Show then works from the
 * hips outwards: each joint gets the Placed of the one above and hands on its own, so rotations
 * wanted in the body's space can be written as local ones. Chains bend before the head is posed,
 * because the head may sit on one, and named bones and the feet of the BodyPlan come last. LookAt
 * corrects the result in world space.
 */
#include "engine/animation/body_rig.hpp"

#include <map>

#include "engine/animation/body_plan.hpp"
#include "engine/core/enum_names.hpp"
#include "engine/scene/scene_object.hpp"

namespace {
// Rows are in the order of BodyPose::Limbs, columns in the order in which the constructor reads
// them: root, upper, lower, end, toes.
constexpr std::string_view humanLimbs[4][5] = {{"LeftShoulder", "LeftUpperArm", "LeftLowerArm", "LeftHand", ""},
                                               {"RightShoulder", "RightUpperArm", "RightLowerArm", "RightHand", ""},
                                               {"", "LeftUpperLeg", "LeftLowerLeg", "LeftFoot", "LeftToes"},
                                               {"", "RightUpperLeg", "RightLowerLeg", "RightFoot", "RightToes"}};
constexpr std::string_view beastLimbs[4][5] = {
    {"", "FrontLeftUpper", "FrontLeftLower", "FrontLeftFoot", "FrontLeftToes"},
    {"", "FrontRightUpper", "FrontRightLower", "FrontRightFoot", "FrontRightToes"},
    {"", "HindLeftUpper", "HindLeftLower", "HindLeftFoot", "HindLeftToes"},
    {"", "HindRightUpper", "HindRightLower", "HindRightFoot", "HindRightToes"}};

constexpr float MostHeadTurn = 80, MostWristTurn = 85;

// Returns the direction in which the elbow of a right arm sticks out: down and outwards if the hand reaches ahead, and
// otherwise turned along with the arm. So it flips only for a hand straight behind the shoulder, which no hand reaches.
Vec3 Elbow(const LimbPose& arm) {
  constexpr Vec3 Ahead{0.05f, -0.24f, 0.97f}, Below{0.2f, -0.95f, -0.25f}, Outwards{0.5f, 0, 0};
  constexpr float ToOutside = 50;
  // Below is almost at a right angle to Ahead, so after the turn it is almost at a right angle to
  // the arm. Outwards isn't turned and keeps pulling the elbow away from the chest.
  const Vec3 hanging = Quat::FromTo(Ahead, arm.At) * Below + Outwards;
  return Quat::AngleAxis(ToOutside * arm.Bend, Normalized(arm.At)) * hanging;
}

// Returns the rotation of a hand whose blade points along `aim`, as far as the wrist can bend. A blade that has to turn
// right round turns through the arm's direction instead of flipping.
Quat Grip(Quat lower, Vec3 arm, Vec3 aim) {
  const Vec3 blade = lower * Vec3::Forward;
  if (aim == Vec3::Zero) return lower;
  // Starts when the blade is more than about 107 degrees off (cosine -0.3). For a blade pointing
  // exactly the wrong way it is 0.7 * 3 = 2.1, so the arm's direction outweighs the aim and FromTo
  // isn't given two opposite directions.
  const float behind = std::max(-Dot(blade, Normalized(aim)) - 0.3f, 0.f) * 3;
  const Quat aimed = Quat::FromTo(blade, Normalized(aim) + lower * Normalized(arm) * behind) * lower;
  return RotateTowards(lower, aimed, MostWristTurn);
}
}  // namespace

BodyRig::BodyRig(SceneObject& body) : _body(&body.Tf()) {
  std::map<std::string_view, SceneObject*> byName;
  // Of several objects with the same name, the first one met is used. The body itself is left out,
  // whatever it is called.
  body.Walk([&](SceneObject& object) {
    if (&object != &body) byName.emplace(object.Name, &object);
  });
  if (auto plan = body.FindBelow<BodyPlan>(true)) {
    _appendages = Appendages(*plan);
    for (auto& bone : plan->Bones)
      if (bone) _bones.push_back(&bone->Object());
  }
  // Takes the present local position as the rest position, so the rig must be made before the
  // bones are moved. A missing bone gives an empty joint without offset, which sums and Put pass
  // over.
  auto joint = [&](std::string_view name) -> Joint {
    auto found = byName.find(name);
    if (found == byName.end()) return {};
    if (std::ranges::find(_bones, Ref<SceneObject>(found->second)) == _bones.end()) _bones.push_back(found->second);
    return {&found->second->Tf(), found->second->Tf().LocalPosition()};
  };
  for (size_t i = 0; i < _human.size(); ++i)
    if (auto found = joint(EnumName(HumanBone(i))); found.Object) _human[i] = &found.Object->Object();
  auto has = [&](HumanBone bone) { return bool(_human[size_t(bone)]); };
  _isHumanoid = has(HumanBone::Hips) && has(HumanBone::LeftHand) && has(HumanBone::RightHand);
  _isUpright = has(HumanBone::LeftFoot);

  _hips = joint("Hips");
  // Without hips the limbs stay empty, so Show skips them, and both lengths stay 1.
  if (!HasBones()) return;
  for (auto* name : {"Spine", "Chest", "UpperChest"})
    if (auto found = joint(name); found.Object) _back.push_back(found);
  _neck = joint("Neck");
  _head = joint("Head");
  _jaw = joint("Jaw");
  _tail = joint("Tail");
  _tailEnd = joint("TailEnd");
  if (const Joint& lowest = _neck.Object ? _neck : _head; lowest.Object)
    _headIsOnChest = lowest.Object->Parent() == (_back.empty() ? _hips : _back.back()).Object.Get();

  // Offsets are added up without any rotation, which is right only for bones that are unrotated at
  // rest.
  Vec3 chest = _hips.Rest;
  for (auto& part : _back) chest += part.Rest;
  for (size_t i = 0; i < 4; ++i) {
    // Arms and legs are chosen separately, so a body with human hands may stand on the hind legs
    // of a beast.
    auto& names = (i < 2 ? _isHumanoid : _isUpright) ? humanLimbs[i] : beastLimbs[i];
    Limb& limb = _limbs[i];
    limb.Root = joint(names[0]);
    limb.Upper = joint(names[1]);
    limb.Lower = joint(names[2]);
    limb.End = joint(names[3]);
    // Such a limb keeps its default Bones, by which IsThere tells that it can't be posed.
    if (!limb.Upper.Object || !limb.Lower.Object || !limb.End.Object) continue;
    limb.FootLength = joint(names[4]).Rest.Z;
    limb.Bones = {limb.Lower.Rest, limb.End.Rest};
    limb.RestEnd = (i < 2 ? chest : _hips.Rest) + limb.Root.Rest + limb.Upper.Rest + limb.Lower.Rest + limb.End.Rest;
  }
  // The right limbs are measured for both sides. Without them, legs of the BodyPlan give the leg
  // length.
  _armLength = _limbs[1].Bones.Length();
  if (_limbs[3].IsThere())
    _legLength = _limbs[3].Bones.Length();
  else if (_appendages.LegLength() > 0)
    _legLength = _appendages.LegLength();
  // Has to come after the last call of joint, which still adds to _bones.
  for (auto& bone : _bones)
    _bonesBelow.push_back(size_t(std::ranges::count_if(bone->Tf().Children(), [&](Transform* child) {
      return std::ranges::find(_bones, Ref<SceneObject>(&child->Object())) != _bones.end();
    })));
}

Ref<SceneObject> BodyRig::Bone(HumanBone bone) const { return _isHumanoid ? _human[size_t(bone)] : nullptr; }

bool BodyRig::CarriesAnything() const {
  // One component is allowed for each bone, and as many children as were bones at the start. A
  // child that isn't in _bones counts even if it was there from the beginning.
  for (size_t i = 0; i < _bones.size(); ++i)
    if (SceneObject* bone = _bones[i].Get())
      if (bone->Components().size() > 1 || bone->Tf().Children().size() > _bonesBelow[i]) return true;
  return false;
}

// Turns a joint and returns where it is. `turn` is relative to the body, not to the bone above.
BodyRig::Placed BodyRig::Put(const Joint& joint, const Placed& above, Quat turn) {
  // `above` must hold the rotation that the parent really has, or the local rotation is wrong. If
  // the object is missing, the place is still returned, so joints further out can go on from it.
  if (Transform* object = joint.Object.Get()) object->SetLocalRotation(Normalized(Inverse(above.Turn) * turn));
  return {above.At + above.Turn * joint.Rest, turn};
}

// Returns how far wide steps pull the hips down, so that both feet reach the ground.
float BodyRig::LoweredForFeet(const BodyPose& pose, const Placed& hips) const {
  float lower = 0;
  for (int i = 2; i < 4; ++i) {
    const Limb& leg = _limbs[i];
    // Points from the standing ankle up to the top of the leg.
    const Vec3 way = hips.At + hips.Turn * leg.Upper.Rest - Standing(leg, pose.Limbs[i], i == 3 ? 1.f : -1.f);
    const float reach = leg.Bones.Length() * 0.995f;
    // With a reach of 1 and a foot 0.6 to the side, the leg spans a height of 0.8. A hip joint
    // 0.95 above the ankle is then 0.15 too high. The 0.995 in the reach keeps the knee slightly
    // bent.
    const float tooHigh = way.Y - std::sqrt(std::max(reach * reach - LengthSquared(Flat(way)), 0.f));
    // A lifted foot needs no ground: at 0.025 leg lengths it counts half, from 0.05 on not at all.
    // As `lower` starts at 0, the hips are never raised.
    lower = std::max(lower, tooHigh * (1 - Clamp01(pose.Limbs[i].At.Y / 0.05f)));
  }
  return lower * (1 - pose.Loose);
}

void BodyRig::Show(const BodyPose& pose, const PoseSet& poses) {
  _appendages.Begin(poses);
  Placed hips{_hips.Rest + pose.Hips * _legLength, Quat::Euler(pose.Turn)};
  if (_isUpright && pose.Loose < 1) hips.At.Y -= LoweredForFeet(pose, hips);
  if (Transform* object = _hips.Object.Get()) object->SetLocalPose(hips.At, hips.Turn);

  Placed chest = hips;
  // Shares the bend among the parts that were found: 30 degrees over three parts is 10 for each.
  // The 1 avoids dividing by zero for a body without a back.
  const Quat bend = Quat::Euler(pose.Back / float(std::max<size_t>(_back.size(), 1)));
  for (auto& part : _back) chest = Put(part, chest, chest.Turn * bend);
  _appendages.BendChains(pose, _legLength);
  ShowHead(pose, chest);
  if (_tail.Object) {
    const Placed tail = Put(_tail, hips, hips.Turn * Quat::Euler(pose.Tail));
    // The end bends on by 60% of the tail's own turn: at 30 degrees for the tail, another 18.
    Put(_tailEnd, tail, tail.Turn * Quat::Euler(pose.Tail * 0.6f));
  }

  for (int i = 0; i < 4; ++i) {
    const float side = i % 2 ? 1.f : -1.f;
    if (!_limbs[i].IsThere()) continue;
    // The front legs of a beast are posed as legs, but hang from the chest.
    if (_isHumanoid && i < 2)
      ShowArm(_limbs[i], pose.Limbs[i], chest, side);
    else
      ShowLeg(_limbs[i], pose.Limbs[i], i < 2 ? chest : hips, hips, pose.Loose, side);
  }
  _appendages.MoveNamedBones(pose);
  // Maps a point of the resting body to where the hips carry it: turned about the hips' rest
  // position, then moved along with them.
  _appendages.PlaceFeet(pose, {hips.At - hips.Turn * _hips.Rest, hips.Turn});
}

// A head on a chest turns at most MostHeadTurn degrees against it. A head at the end of a chain may turn further, to
// stay horizontal however the chain bends.
void BodyRig::ShowHead(const BodyPose& pose, const Placed& chest) const {
  if (!_head.Object) return;
  Placed below = chest;
  // Reads the rotation back from the parent, which BendChains has just set. The position may stay
  // that of the chest, since Put writes rotations only.
  if (!_headIsOnChest) below.Turn = PoseInBody((_neck.Object ? _neck : _head).Object->Parent(), *_body).Rotation;
  const Quat head = Quat::Euler(pose.Head);
  // At Loose 0 the head's rotation is relative to the body, so a bent chest doesn't tilt it. At 1
  // it is carried along with what is below.
  const Quat wanted =
      RotateTowards(below.Turn, Slerp(head, below.Turn * head, pose.Loose), _headIsOnChest ? MostHeadTurn : 180);
  if (_neck.Object) below = Put(_neck, below, Slerp(below.Turn, wanted, 0.5f));
  const Placed skull = Put(_head, below, wanted);
  if (_jaw.Object) Put(_jaw, skull, wanted * Quat::AngleAxis(35 * pose.Jaw, Vec3::Right));
}

// Turns both bones of a limb so that its end reaches `end`, and returns the rotation of the lower bone.
Quat BodyRig::Bend(const Limb& limb, const Placed& above, Vec3 end, Vec3 pole) {
  const TwoBones::Turns turns = limb.Bones.Reach(end - (above.At + above.Turn * limb.Upper.Rest), pole);
  // The inner Put places the upper bone first, because the lower one's local rotation depends on
  // it.
  Put(limb.Lower, Put(limb.Upper, above, turns.Upper), turns.Lower);
  return turns.Lower;
}

void BodyRig::ShowArm(const Limb& limb, const LimbPose& pose, const Placed& chest, float side) const {
  auto outwards = [&](Vec3 v) { return Vec3{v.X * side, v.Y, v.Z}; };
  const float raised = std::max(pose.At.Y, 0.f);
  // A hand one arm length above the shoulder lifts it by 25 degrees. A hand below it leaves the
  // shoulder alone.
  const Quat lift = Quat::AngleAxis(25 * raised * side, Vec3::Forward);
  const Placed shoulder = limb.Root.Object ? Put(limb.Root, chest, chest.Turn * lift) : chest;
  // Measured after the lift, so that the hand's target moves along with the shoulder.
  const Vec3 joint = shoulder.At + shoulder.Turn * limb.Upper.Rest;
  const Quat lower =
      Bend(limb, shoulder, joint + chest.Turn * outwards(pose.At) * _armLength, chest.Turn * outwards(Elbow(pose)));
  if (Transform* hand = limb.End.Object.Get())
    hand->SetLocalRotation(Normalized(Inverse(lower) * Grip(lower, limb.End.Rest, chest.Turn * outwards(pose.Aim))));
}

// Returns where the ankle is if the pose's Loose is 0. A lifted heel turns about the toes.
Vec3 BodyRig::Standing(const Limb& limb, const LimbPose& pose, float side) const {
  const float lifted = ToRadians(std::clamp(pose.Aim.X, 0.f, 80.f));
  // With the heel lifted by 30 degrees and a foot length of 0.2, the ankle rises by 0.1 and moves
  // forwards by about 0.027. A negative Aim.X tilts the foot but leaves the ankle where it is.
  const Vec3 heel = Vec3{0, std::sin(lifted), 1 - std::cos(lifted)} * limb.FootLength;
  return limb.RestEnd + Vec3{pose.At.X * side, pose.At.Y, pose.At.Z} * _legLength + heel;
}

void BodyRig::ShowLeg(const Limb& limb, const LimbPose& pose, const Placed& above, const Placed& hips, float loose,
                      float side) const {
  const Vec3 standing = Standing(limb, pose, side), hanging = hips.At + hips.Turn * (standing - _hips.Rest);
  const Quat turned = Quat::Euler(pose.Aim.X, pose.Aim.Y * side, 0);
  // The knee follows half of the hips' turn while the foot stands, and all of it at Loose 1. The
  // 0.12 turns it slightly outwards even without Bend.
  const Vec3 pole =
      Slerp(Quat::Identity, hips.Turn, 0.5f + loose / 2) * (limb.Bones.Pole() + Vec3{(0.12f + pose.Bend) * side, 0, 0});
  const Quat lower = Bend(limb, above, Lerp(standing, hanging, loose), pole);
  const Quat foot = Slerp(turned, hips.Turn * turned, loose);
  if (Transform* object = limb.End.Object.Get()) object->SetLocalRotation(Normalized(Inverse(lower) * foot));
}

void BodyRig::LookAt(Vec3 point, float weight) {
  Transform* head = _head.Object.Get();
  Transform* chest = _back.empty() ? nullptr : _back.back().Object.Get();
  if (!head || !chest || weight <= 0) return;
  const Vec3 way = point - head->Position();
  if (way == Vec3::Zero) return;
  auto turn = [&](Transform& bone, float share) {
    // Limited against the chest, not the present head, so repeated calls can't turn the head
    // further and further.
    const Quat wanted = RotateTowards(chest->Rotation(), Quat::Look(way, Vec3::Up), MostHeadTurn);
    bone.SetRotation(Slerp(bone.Rotation(), wanted, share));
  };
  // The neck goes first, because turning it takes the head along. The head is then turned from
  // there, and at weight 1 reaches the wanted rotation.
  if (Transform* neck = _neck.Object.Get()) turn(*neck, weight / 2);
  turn(*head, weight);
}
