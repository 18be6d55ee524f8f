/*
 * Follows the current character's level from creation on, and shows one of the two ascend buttons,
 * depending on whether the level cap is reached.
 */
#include "game/ui/windows/hud/progress/ui_player_level.hpp"

#include "engine/data/types.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(UIPlayerLevel);

void UIPlayerLevel::OnCreated() {
  ExperienceView::OnCreated();
  Follow(Facade::Storage->CurrentCharacterStorage().Progress.Player.Level);
}

void UIPlayerLevel::ShowExperience() {
  ExperienceView::ShowExperience();
  const ExperienceLevel& level = Shown();
  const int start = level.CurrentLevelExperience();
  // In a level from 100 to 300, an experience of 150 reads 50/200.
  ShowPair(level.Experience - start, level.NextLevelExperience() - start);
  const bool isAtCap = level.Level() >= level.MaxLevelInCurrentAscending();
  ShowAscendButtons(isAtCap, !isAtCap);
}
