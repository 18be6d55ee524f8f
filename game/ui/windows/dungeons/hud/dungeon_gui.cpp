/*
 * Sets up the bar of stages once, on the first frame, from the selected stage. The icon at its end
 * is provisional at first: the final challenge is shown at once, and ShowPlannedEnd corrects it
 * when the day's plan has arrived. Nothing here follows later changes of the stage.
 */
#include "game/ui/windows/dungeons/hud/dungeon_gui.hpp"

#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "engine/ui/widgets/ui_slider.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_plans.hpp"
#include "game/dungeons/launcher/dungeon_mode_launcher.hpp"
#include "game/dungeons/logic/run/dungeon_hud.hpp"
#include "game/dungeons/meta/dungeon_plans.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(DungeonGUI);

void DungeonGUI::Describe(Fields& f) {
  f("stagesSlider", _stagesSlider, Fill::Required);
  f("levelNumber", _levelNumber, Fill::Required);
  f("sliderStageScrolls", _sliderStageScrolls);
  f("endIcon", _endIcon);
  f("bossEndIcon", _bossEndIcon);
  f("finalChallengeEndIcon", _finalChallengeEndIcon);
}

void DungeonGUI::OnFirstFrame() {
  constexpr int UsualStages = 3;
  const auto stage = Facade::DungeonMode->SelectedDungeonLevelStage();
  const Ref<DungeonLevelSettings> floor = stage ? stage->Level : nullptr;
  if (stage && stage->IsEndless()) {  // without a last stage there is no progress to show
    Object().SetActive(false);
    return;
  }
  // Without a selected stage the bar still gets sensible contents: stage 1 of 3, with an empty
  // floor number.
  const int number = stage ? stage->Stage : 1;
  _levelNumber->SetText(floor ? std::to_string(floor->Level) : "");
  _stagesSlider->SetRange(0, float(floor ? int(floor->Stages.size()) : UsualStages));
  // The value counts the stages already behind the hero: on stage 3 of 5 it is 2, and the mark at
  // index 2 is shown. The bar therefore isn't full even on the last stage.
  _stagesSlider->SetValue(float(number - 1));
  for (size_t i = 0; i < _sliderStageScrolls.size(); ++i) _sliderStageScrolls[i]->SetActive(int(i) == number - 1);

  ShowEndIcon(StageBarEndIcon::FinalChallenge);
  if (floor && DungeonServices::Plans) ShowPlannedEnd(stage).Detach();
}

// Shows a boss at the end of the bar if the current plan has one in the floor's last stage.
Task<> DungeonGUI::ShowPlannedEnd(Ref<DungeonLevelStageSettings> stage) {
  const Ref<DungeonLevelSettings> floor = stage->Level;
  // Takes the last stage's own number, not the count of stages. The test for an empty list is
  // needed because back() requires an element.
  const StageKey last{floor->Level, floor->Stages.empty() ? 3 : floor->Stages.back()->Stage};
  const auto day = co_await DungeonServices::Plans->GetDayPlanAsync(floor->Dungeon, DungeonPlans::CurrentDate());
  // The bar may be destroyed while the plan is awaited.
  if (Alive()) ShowEndIcon(StageBarEnd::For(day.get(), last));
}

void DungeonGUI::ShowEndIcon(StageBarEndIcon icon) {
  const auto& sprite = icon == StageBarEndIcon::Boss ? _bossEndIcon : _finalChallengeEndIcon;
  // Without a sprite the present icon stays, so a missing boss icon leaves the final challenge's
  // in place.
  if (_endIcon && sprite) _endIcon->Show(sprite);
}
