/*
 * Adds to the base view a preview of the experience that chosen material would bring. Initialize
 * must come before PreviewAddExp, which reads the followed level, and it clears the preview with
 * zeros.
 */
#include "game/ui/windows/hud/progress/ui_experience_level.hpp"

#include "engine/data/types.hpp"
#include "engine/localisation/number_format.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/ui_image.hpp"
#include "game/save/schema/hero/experience_level.hpp"

REGISTER_TYPE(UIExperienceLevel);

void UIExperienceLevel::Describe(Fields& f) {
  ExperienceView::Describe(f);
  f("previewSlider", _previewSlider);
  f("previewExpAdd", _previewExpAdd);
  f("previewAddLevel", _previewAddLevel);
}

void UIExperienceLevel::Initialize(ExperienceLevel& experienceLevel) {
  Follow(experienceLevel);
  PreviewAddExp(0, 0);
}

void UIExperienceLevel::ShowExperience() {
  ExperienceView::ShowExperience();
  ShowPair(Shown().Experience, Shown().NextLevelExperience());
  ShowAscendButtons(false, false);
}

void UIExperienceLevel::PreviewAddExp(int expToAdd, int clampedExpToAdd) {
  const int reached = Shown().Experience + clampedExpToAdd;
  if (_previewExpAdd) {
    _previewExpAdd->SetText("+" + NumberText(expToAdd, "n0"));
    _previewExpAdd->SetEnabled(expToAdd > 0);
  }
  // The bar includes what the item already has. In a level from 100 to 300, with 150 held and 50
  // added, it is filled to 0.5.
  if (_previewSlider) _previewSlider->SetFill(clampedExpToAdd > 0 ? ShareOfLevel(reached) : 0);
  if (_previewAddLevel) {
    _previewAddLevel->SetText("+" + NumberText(Shown().CalculateLevel(reached) - Shown().Level()));
    _previewAddLevel->SetEnabled(clampedExpToAdd > 0);
  }
}
