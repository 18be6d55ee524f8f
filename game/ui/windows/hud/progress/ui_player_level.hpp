// The hero's level, and how far he is on the way to the next.
#pragma once
#include "game/ui/windows/hud/progress/experience_view.hpp"

class UIPlayerLevel : public ExperienceView {
 public:
  static constexpr int Ascensions = 2;

  UIPlayerLevel() : ExperienceView(Ascensions) {}
  void OnCreated() override;

 private:
  void ShowExperience() override;
};
