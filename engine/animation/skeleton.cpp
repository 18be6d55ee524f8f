#include "engine/animation/skeleton.hpp"

#include "engine/scene/scene.hpp"

namespace {
constexpr Bounds Nothing = Bounds::Nothing();
constexpr Bounds Box(float x, float y, float z, Vec3 center = {}) { return Bounds::Around(center, {x, y, z}); }

constexpr BoneShape human[] = {
    {"Hips", "", {0, 0.95f, 0}, Box(0.3f, 0.18f, 0.2f, {0, 0, 0})},
    {"Spine", "Hips", {0, 0.1f, 0}, Box(0.27f, 0.14f, 0.18f, {0, 0.05f, 0})},
    {"Chest", "Spine", {0, 0.12f, 0}, Box(0.3f, 0.14f, 0.2f, {0, 0.06f, 0})},
    {"UpperChest", "Chest", {0, 0.12f, 0}, Box(0.34f, 0.18f, 0.22f, {0, 0.07f, 0})},
    {"Neck", "UpperChest", {0, 0.17f, 0}, Box(0.1f, 0.1f, 0.1f, {0, 0.04f, 0})},
    {"Head", "Neck", {0, 0.09f, 0.01f}, Box(0.17f, 0.24f, 0.2f, {0, 0.11f, 0.01f})},
    {"LeftShoulder", "UpperChest", {-0.06f, 0.11f, 0}, Nothing},
    {"LeftUpperArm", "LeftShoulder", {-0.13f, 0, 0}, Box(0.1f, 0.28f, 0.1f, {0, -0.13f, 0})},
    {"LeftLowerArm", "LeftUpperArm", {0, -0.28f, -0.01f}, Box(0.08f, 0.25f, 0.08f, {0, -0.13f, 0})},
    {"LeftHand", "LeftLowerArm", {0, -0.26f, 0.02f}, Box(0.06f, 0.12f, 0.1f, {0, -0.04f, 0})},
    {"RightShoulder", "UpperChest", {0.06f, 0.11f, 0}, Nothing},
    {"RightUpperArm", "RightShoulder", {0.13f, 0, 0}, Box(0.1f, 0.28f, 0.1f, {0, -0.13f, 0})},
    {"RightLowerArm", "RightUpperArm", {0, -0.28f, -0.01f}, Box(0.08f, 0.25f, 0.08f, {0, -0.13f, 0})},
    {"RightHand", "RightLowerArm", {0, -0.26f, 0.02f}, Box(0.06f, 0.12f, 0.1f, {0, -0.04f, 0})},
    {"RightIndexIntermediate", "RightHand", {0, -0.09f, 0.03f}, Nothing},
    {"LeftUpperLeg", "Hips", {-0.1f, -0.03f, 0}, Box(0.15f, 0.42f, 0.16f, {0, -0.2f, 0})},
    {"LeftLowerLeg", "LeftUpperLeg", {0, -0.42f, 0.015f}, Box(0.11f, 0.41f, 0.12f, {0, -0.2f, 0})},
    {"LeftFoot", "LeftLowerLeg", {0, -0.42f, -0.015f}, Box(0.1f, 0.08f, 0.25f, {0, -0.04f, 0.07f})},
    {"LeftToes", "LeftFoot", {0, -0.06f, 0.14f}, Nothing},
    {"RightUpperLeg", "Hips", {0.1f, -0.03f, 0}, Box(0.15f, 0.42f, 0.16f, {0, -0.2f, 0})},
    {"RightLowerLeg", "RightUpperLeg", {0, -0.42f, 0.015f}, Box(0.11f, 0.41f, 0.12f, {0, -0.2f, 0})},
    {"RightFoot", "RightLowerLeg", {0, -0.42f, -0.015f}, Box(0.1f, 0.08f, 0.25f, {0, -0.04f, 0.07f})},
    {"RightToes", "RightFoot", {0, -0.06f, 0.14f}, Nothing},
};

// The hind feet are long: they stand on their toes, with the heel high above the ground.
constexpr BoneShape beast[] = {
    {"Hips", "", {0, 0.68f, -0.4f}, Box(0.24f, 0.27f, 0.3f, {0, -0.02f, 0.02f})},
    {"Spine", "Hips", {0, 0.02f, 0.2f}, Box(0.24f, 0.27f, 0.3f, {0, -0.04f, 0.08f})},
    {"Chest", "Spine", {0, 0.01f, 0.3f}, Box(0.28f, 0.36f, 0.34f, {0, -0.06f, 0.08f})},
    {"Neck", "Chest", {0, 0.06f, 0.22f}, Box(0.17f, 0.2f, 0.26f, {0, 0.04f, 0.08f})},
    {"Head", "Neck", {0, 0.12f, 0.19f}, Box(0.17f, 0.17f, 0.2f, {0, 0.02f, 0.05f})},
    {"Muzzle", "Head", {0, 0, 0.15f}, Box(0.09f, 0.07f, 0.18f, {0, 0, 0.06f})},
    {"Jaw", "Head", {0, -0.04f, 0.1f}, Box(0.08f, 0.035f, 0.2f, {0, -0.02f, 0.1f})},
    {"Tail", "Hips", {0, 0.06f, -0.14f}, Box(0.06f, 0.06f, 0.2f, {0, 0, -0.09f})},
    {"TailEnd", "Tail", {0, 0, -0.18f}, Box(0.05f, 0.05f, 0.2f, {0, 0, -0.09f})},
    {"FrontLeftUpper", "Chest", {-0.1f, -0.1f, 0.12f}, Box(0.09f, 0.24f, 0.13f, {0, -0.1f, -0.04f})},
    {"FrontLeftLower", "FrontLeftUpper", {0, -0.22f, -0.09f}, Box(0.07f, 0.3f, 0.08f, {0, -0.15f, 0.01f})},
    {"FrontLeftFoot", "FrontLeftLower", {0, -0.31f, 0.04f}, Box(0.08f, 0.08f, 0.13f, {0, -0.04f, 0.03f})},
    {"FrontLeftToes", "FrontLeftFoot", {0, -0.06f, 0.06f}, Nothing},
    {"FrontRightUpper", "Chest", {0.1f, -0.1f, 0.12f}, Box(0.09f, 0.24f, 0.13f, {0, -0.1f, -0.04f})},
    {"FrontRightLower", "FrontRightUpper", {0, -0.22f, -0.09f}, Box(0.07f, 0.3f, 0.08f, {0, -0.15f, 0.01f})},
    {"FrontRightFoot", "FrontRightLower", {0, -0.31f, 0.04f}, Box(0.08f, 0.08f, 0.13f, {0, -0.04f, 0.03f})},
    {"FrontRightToes", "FrontRightFoot", {0, -0.06f, 0.06f}, Nothing},
    {"HindLeftUpper", "Hips", {-0.09f, -0.05f, 0}, Box(0.11f, 0.28f, 0.17f, {0, -0.11f, 0.04f})},
    {"HindLeftLower", "HindLeftUpper", {0, -0.24f, 0.13f}, Box(0.08f, 0.25f, 0.09f, {0, -0.08f, -0.07f})},
    {"HindLeftFoot", "HindLeftLower", {0, -0.17f, -0.17f}, Box(0.07f, 0.22f, 0.08f, {0, -0.11f, 0.02f})},
    {"HindLeftToes", "HindLeftFoot", {0, -0.19f, 0.06f}, Nothing},
    {"HindRightUpper", "Hips", {0.09f, -0.05f, 0}, Box(0.11f, 0.28f, 0.17f, {0, -0.11f, 0.04f})},
    {"HindRightLower", "HindRightUpper", {0, -0.24f, 0.13f}, Box(0.08f, 0.25f, 0.09f, {0, -0.08f, -0.07f})},
    {"HindRightFoot", "HindRightLower", {0, -0.17f, -0.17f}, Box(0.07f, 0.22f, 0.08f, {0, -0.11f, 0.02f})},
    {"HindRightToes", "HindRightFoot", {0, -0.19f, 0.06f}, Nothing},
};

bool IsAmong(std::string_view name, std::initializer_list<std::string_view> ends) {
  return std::ranges::any_of(ends, [&](auto end) { return name.ends_with(end); });
}

std::vector<BoneShape> Shaped(std::span<const BoneShape> bones, const BodyShape& shape) {
  std::vector<BoneShape> all(bones.begin(), bones.end());
  float lower = 0;  // the hips come down with shorter legs
  for (auto& bone : all) {
    const bool isLeg = IsAmong(bone.Name, {"Upper", "Lower", "Foot", "UpperLeg", "LowerLeg"});
    const bool hangsOnLeg = IsAmong(bone.Above, {"Upper", "Lower", "Foot", "UpperLeg", "LowerLeg"});
    if (hangsOnLeg && (bone.Name.starts_with("HindLeft") || bone.Name.starts_with("LeftLowerLeg") ||
                       bone.Name.starts_with("LeftFoot")))
      lower -= bone.At.Y * (1 - shape.Legs);
    if (hangsOnLeg) bone.At *= shape.Legs;
    if (bone.Name == "Neck" || bone.Name == "Head") bone.At *= shape.Neck;
    bone.At *= shape.Size;
    if (bone.Flesh.IsEmpty()) continue;
    const Vec3 girth = isLeg ? Vec3{shape.Girth, shape.Legs, shape.Girth} : Vec3{shape.Girth, shape.Girth, 1};
    const Vec3 center = bone.Flesh.Center() * (isLeg ? Vec3{1, shape.Legs, 1} : Vec3::One);
    bone.Flesh = Bounds::Around(center * shape.Size, bone.Flesh.Size() * girth * shape.Size);
  }
  all[0].At.Y -= lower * shape.Size;
  return all;
}
}  // namespace

std::vector<BoneShape> Skeletons::Human(const BodyShape& shape) { return Shaped(human, shape); }
std::vector<BoneShape> Skeletons::Beast(const BodyShape& shape) { return Shaped(beast, shape); }

void Skeletons::Grow(SceneObject& body, std::span<const BoneShape> bones) {
  std::vector<SceneObject*> grown;
  for (auto& bone : bones) {
    auto above = std::ranges::find(bones, bone.Above, &BoneShape::Name);
    SceneObject& under = above == bones.end() ? body : *grown[size_t(above - bones.begin())];
    const std::string name(bone.Name);
    SceneObject& made =
        body.InScene() ? body.InScene()->Create(name, &under.Tf()) : SceneObject::MakeTemplate(name, &under);
    made.Tf().SetLocalPosition(bone.At);
    grown.push_back(&made);
  }
}
