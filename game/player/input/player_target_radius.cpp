// How far the hero looks for targets. It depends on what he holds, and on his skills.
#include "engine/physics/simple_colliders.hpp"
#include "game/masteries/defense/defense_mastery_data.hpp"
#include "game/masteries/hunting/hunting_mastery_data.hpp"
#include "game/masteries/rogue/rogue_mastery_data.hpp"
#include "game/masteries/warfare/dual_stance_family.hpp"
#include "game/masteries/warfare/warfare_mastery_data.hpp"
#include "game/player/equipment/player_hands.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

namespace {
MasterySkillsSlots& SlottedSkills() {
  return Facade::Storage->CurrentCharacterStorage().Progress.Player.Masteries.ActiveSkillSlots;
}

template <class Tree, class Node> Ref<MasterySkillData> NodeOf(Ptr<Node> Tree::* node) {
  const Ref<Tree> tree = Facade::GetMasteryData<Tree>();
  return tree ? (*tree).*node : nullptr;
}

bool IsSlotted(Ref<MasterySkillData> skill) {
  if (!IsLearned(skill)) return false;
  for (const auto& slot : SlottedSkills().Items())
    if (slot.Value() == skill->Guid()) return true;
  return false;
}
}  // namespace

void PlayerTargetFinder::WatchSkills() {
  auto update = [this](const auto&) { UpdateRadius(); };
  for (const auto skill : {NodeOf(&HuntingMasteryData::SpearThrow), NodeOf(&RogueMasteryData::KnifeThrow),
                           NodeOf(&WarfareMasteryData::LeapStrike)})
    if (skill) skill->StoreMasterySkill().Level.ValueChanged.Add(this, update);
  for (auto& slot : SlottedSkills().Items()) slot.ValueChanged.Add(this, update);
}

void PlayerTargetFinder::UpdateRadiusFor(const PlayerHands& hands) {
  _isRadiusStale = false;
  _radiusRight = hands.Right;
  _radiusLeft = hands.Left;
  const float radius = RadiusFor(hands, {.SpearThrow = IsLearned(NodeOf(&HuntingMasteryData::SpearThrow)),
                                         .KnifeThrow = IsSlotted(NodeOf(&RogueMasteryData::KnifeThrow)),
                                         .LeapStrike = IsSlotted(NodeOf(&WarfareMasteryData::LeapStrike)),
                                         .ShieldThrow = IsSlotted(NodeOf(&DefenseMasteryData::ShieldBash))});
  if (radius != _collider->Radius()) _collider->SetRadius(radius);
}

float PlayerTargetFinder::RadiusFor(const PlayerHands& hands, FarSkills skills) const {
  auto is = [](Ref<WeaponData> weapon, ItemCategory kind) { return weapon && weapon->ItemCategory().Is(kind); };
  auto holds = [&](ItemCategory kind) { return is(hands.Right, kind) || is(hands.Left, kind); };
  const bool canLeap = DualStanceFamilyOf(hands.Right.Get()) != DualStanceFamily::None ||
                       DualStanceFamilyOf(hands.Left.Get()) != DualStanceFamily::None;

  float radius = is(hands.Right, ItemCategory::Spear) ? _spearRadius : _swordRadius;
  if (hands.IsRanged() || (skills.SpearThrow && hands.IsSpear())) radius = _bowRadius;
  if (skills.KnifeThrow && holds(ItemCategory::Dagger)) radius = std::max(radius, _knifeThrowRadius);
  if (skills.LeapStrike && canLeap) radius = std::max(radius, _leapStrikeRadius);
  if (skills.ShieldThrow && holds(ItemCategory::Shield)) radius = std::max(radius, _bowRadius);
  return radius;
}
