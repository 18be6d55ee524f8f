// The experience of the hero or of a piece of equipment, and the level that it gives.
#pragma once
#include "game/core/properties_container.hpp"

class ExperienceLevel : public PropertiesContainer {
 public:
  // The experience needed for levels 2, 3 and 4. Higher levels depend on Scaler: the smaller it is, the more they need.
  struct Curve {
    int First, Second, Third;
    float Scaler;
  };
  static constexpr Curve HeroCurve{10, 110, 240, 0.1f}, EquipmentCurve{275, 1225, 2580, 0.05f};

  ExperienceLevel(PropertiesContainer* parent, MemberKey key, const Curve& curve);

  ObservableProperty<float> Scaler;  // a hero's save keeps the curve that it was made with
  ObservableProperty<int> FirstLevelExp, SecondLevelExp, ThirdLevelExp;
  ObservableProperty<int> Experience{this, "Experience"};          // in total, not since the last level
  ObservableProperty<int> AscendingLevel{this, "AscendingLevel"};  // ascensions so far; each opens ten more levels

  int Level() const { return CalculateLevel(Experience); }
  int CurrentLevelExperience() const { return CalculateExperience(Level()); }
  int NextLevelExperience() const { return CalculateExperience(Level() + 1); }
  int MaxLevelInCurrentAscending() const { return AscendingLevel * 10 + 10; }
  bool ReadyForAscension() const { return Level() == MaxLevelInCurrentAscending(); }

  int CalculateLevel(int experience) const;  // at most 89
  int CalculateExperience(int level) const;  // the experience at which the level begins

  // Adds experience up to the highest level that is possible before the next ascension. The rest is lost.
  void AddExperience(int gained);

  void SetupScalersBasedOnItemRarityStars(int stars);
  void PrintLevelsAndExperience(int level) const;
};
