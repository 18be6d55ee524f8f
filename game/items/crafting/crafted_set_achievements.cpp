#include "game/items/crafting/crafted_set_achievements.hpp"

#include "game/core/collection_extensions.hpp"
#include "game/items/equipment/equipment_set_data.hpp"
#include "game/platform/achievements_provider.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/achievements/achievement_id_data.hpp"
#include "game/services/facade.hpp"

namespace {
// Returns how many of the set's requirements were crafted: each required piece counts once, and so does each choice.
int CraftedSteps(const EquipmentSetData& set, ObjectStates<>& crafted) {
  auto isCrafted = [&](const Ptr<EquipmentData>& piece) { return piece && crafted[piece->Guid()].State; };
  std::vector<Guid> required;
  for (auto& piece : set.RequiredEquipment())
    if (isCrafted(piece)) AddUnique(required, piece->Guid());
  auto isMet = [&](const EquipmentSetPieceChoice& choice) { return std::ranges::any_of(choice.AnyOf, isCrafted); };
  return int(std::ssize(required) + std::ranges::count_if(set.RequiredChoices(), isMet));
}
}  // namespace

void CraftedSetAchievements::Crafted(const ItemData& result) {
  Progress& progress = Facade::Storage->CurrentCharacterStorage().Progress;
  progress.CraftedItems[result.Guid()].State = true;

  auto isResult = [&](const Ptr<EquipmentData>& piece) { return piece.Get() == &result; };
  for (auto& set : Facade::EquipmentSets) {
    const auto achievement = set->CraftAllAchievement();
    if (!achievement || std::ranges::none_of(set->Pieces(), isResult)) continue;
    const int steps = CraftedSteps(*set, progress.CraftedItems);
    auto& saved = progress.Achievements[achievement->ApiId()].Steps;
    saved = std::max(saved.Value(), steps);
    if (Facade::AchievementsProvider)
      Facade::AchievementsProvider->SetStepsAtLeast(achievement->ApiId(), steps).Detach();
  }
}
