// Settings of the quests that lead to the next ascension: the people who guide the hero, what each ascension asks for,
// and the circles that mark missing resources on the map.
#pragma once
#include "game/core/ranged_float.hpp"
#include "game/quests/guides/ascension_guide.hpp"
#include "game/quests/guides/guide_circle_groups.hpp"
#include "game/ui/windows/progression/ascension/player_ascension_settings.hpp"

struct AscensionGuideSettings : Asset {
  static constexpr std::string_view Address = "AscensionGuideSettings";
  static Task<Ptr<AscensionGuideSettings>> LoadAsync();  // loaded only once; null if it is missing

  std::vector<Ptr<AscensionGuide>> Guides;
  std::vector<Ptr<PlayerAscensionSettings>> Ascensions;
  float CircleMinRadius = 20, CircleMaxRadius = 50, CircleMargin = 5;
  RangedFloat CircleOffset{0.3f, 0.75f};
  Color CircleColor{1, 0.78f, 0.25f, 1};

  Ptr<AscensionGuide> GuideFor(int target) const;  // the first guide for this ascension, or null
  Ptr<PlayerAscensionSettings> RequirementsFor(int target) const;
  GuideCircleLimits CircleLimits() const;

  void Describe(Fields& f) override;
};
