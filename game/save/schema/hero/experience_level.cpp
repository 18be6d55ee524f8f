/*
 * Turns total experience into a level and back. CalculateExperience gives the threshold of a
 * level, and CalculateLevel walks those thresholds upward, so they must not fall as the level
 * rises. AddExperience uses both to stop at the cap of the current ascension.
 */
#include "game/save/schema/hero/experience_level.hpp"

#include <algorithm>

#include "engine/core/log.hpp"
#include "engine/math/scalar.hpp"

namespace {
constexpr int LastLevel = 90;
}

ExperienceLevel::ExperienceLevel(PropertiesContainer* parent, MemberKey key, const Curve& curve)
    : PropertiesContainer(parent, key),
      Scaler(this, "Scaler", curve.Scaler),
      FirstLevelExp(this, "FirstLevelExp", curve.First),
      SecondLevelExp(this, "SecondLevelExp", curve.Second),
      ThirdLevelExp(this, "ThirdLevelExp", curve.Third) {}

int ExperienceLevel::CalculateExperience(int level) const {
  if (level <= 1) return 0;
  if (level == 2) return FirstLevelExp;
  if (level == 3) return SecondLevelExp;
  if (level == 4) return ThirdLevelExp;
  const int step = std::min(level, LastLevel) - 2;
  // For level 5 on the hero's curve, step is 3, which gives 9 / (0.1 * 0.1) - 90 = 810.
  const float experience = float(step * step) / (Scaler * Scaler) - 90;
  return std::max(RoundToInt(experience), 0);
}

int ExperienceLevel::CalculateLevel(int experience) const {
  // Stops at the first level not yet reached. With 110 experience on the hero's curve, next ends
  // at 4, so the level is 3.
  int next = 1;
  while (next < LastLevel && experience >= CalculateExperience(next)) ++next;
  return next - 1;
}

void ExperienceLevel::AddExperience(int gained) {
  const int level = Level(), cap = MaxLevelInCurrentAscending();
  if (gained < 0 || level >= cap) return;
  // Added as double, since the sum of two ints may overflow.
  int total = ToWhole(double(gained) + Experience);
  if (CalculateLevel(total) >= cap) total = CalculateExperience(cap);
  Experience = total;
}

void ExperienceLevel::SetupScalersBasedOnItemRarityStars(int stars) {
  static constexpr Curve Others{275, 540, 725, 0.1f},
      ByStars[]{
          {275, 760, 1630, 0.06f}, {535, 1225, 2580, 0.05f}, {1245, 2580, 4120, 0.04f}, {2455, 5350, 7678, 0.03f}};
  const Curve& curve = stars >= 2 && stars <= 5 ? ByStars[stars - 2] : Others;
  Scaler = curve.Scaler;
  FirstLevelExp = curve.First;
  SecondLevelExp = curve.Second;
  ThirdLevelExp = curve.Third;
}

void ExperienceLevel::PrintLevelsAndExperience(int level) const {
  for (int i = 1; i <= std::min(level + 1, LastLevel); ++i) Log::Info("lv.: {:3}, exp:{:6}", i, CalculateExperience(i));
}
