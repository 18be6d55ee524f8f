// The level of an item that is being enhanced, and what the chosen material would add to it.
#pragma once
#include "game/ui/windows/hud/progress/experience_view.hpp"

class UiText;

class UIExperienceLevel : public ExperienceView {
 public:
  static constexpr int Ascensions = 1;

  UIExperienceLevel() : ExperienceView(Ascensions) {}
  void Initialize(ExperienceLevel& experienceLevel);
  void PreviewAddExp(int expToAdd, int clampedExpToAdd);  // what the material is worth, and how much fits under the cap

  void Describe(Fields& f) override;

 private:
  void ShowExperience() override;

  Ref<UiImage> _previewSlider;
  Ref<UiText> _previewExpAdd, _previewAddLevel;
};
