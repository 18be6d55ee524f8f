/*
 * Finds a character's right hand, picks the weapon nearest to it and switches that weapon's meshes
 * off. The calls build on each other: WandOf measures from the hand that HandOf returns, and Hide
 * takes the weapon that WandOf returns. The searches for components include inactive objects.
 */
#include "game/dungeons/revel/hewn_cave_syrinx.hpp"

#include "engine/animation/animator.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "game/combat/weapons/weapon.hpp"

namespace {
constexpr bool AlsoInactive = true;

bool IsNamedRightHand(std::string name) {
  std::ranges::transform(name, name.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
  return name.ends_with("righthand") || name.contains("hand_r") || name.contains("hand.r");
}

// Goes depth first and tests a parent before its children, so the hand is found before a finger
// below it with a name such as "hand_r_thumb".
Ref<Transform> FindRightHand(Transform& at) {
  if (IsNamedRightHand(at.Object().Name)) return &at;
  for (Transform* child : at.Children())
    if (const auto hand = FindRightHand(*child)) return hand;
  return nullptr;
}
}  // namespace

Ref<Transform> HewnCaveSyrinx::HandOf(const SceneObject& character) {
  const auto animator = character.FindBelow<Animator>(AlsoInactive);
  if (animator && animator->IsHumanoid())
    if (const auto bone = animator->Bone(HumanBone::RightHand)) return &bone->Tf();
  return FindRightHand(character.Tf());
}

Ref<Weapon> HewnCaveSyrinx::WandOf(const SceneObject& character, const Transform& hand) {
  constexpr float HandReach = 0.8f;
  Ref<Weapon> wand;
  // Starting at the reach lets one comparison do both jobs: a mesh at 0.9 m is rejected, one at
  // 0.5 m is taken, and after that only a closer one replaces it.
  float nearest = HandReach;
  for (const auto& weapon : character.FindAllBelow<Weapon>(AlsoInactive))
    for (const auto& mesh : weapon->FindAllBelow<MeshRenderer>(AlsoInactive)) {
      // Measures to the middle of the visible mesh, not to the weapon's own origin.
      const float distance = Distance(mesh->WorldBounds().Center(), hand.Position());
      if (!mesh->Enabled() || distance >= nearest) continue;
      nearest = distance;
      wand = weapon;
    }
  return wand;
}

int HewnCaveSyrinx::Hide(const Weapon& wand, const Transform& keep) {
  int hidden = 0;
  for (const auto& mesh : wand.FindAllBelow<MeshRenderer>(AlsoInactive)) {
    if (!mesh->Enabled() || mesh->Tf().IsUnder(keep)) continue;
    mesh->SetEnabled(false);
    ++hidden;
  }
  return hidden;
}
