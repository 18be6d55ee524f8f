// Experience of the hero or of a piece of equipment, and the levels that come of it.
#pragma once
#include "game/core/properties_container.hpp"

class ExperienceLevel : public PropertiesContainer {
 public:
  // Experience that leads to the levels 2, 3 and 4. From there on the scaler counts: the smaller, the steeper.
  struct Curve {
    int First, Second, Third;
    float Scaler;
  };
  static constexpr Curve HeroCurve{10, 110, 240, 0.1f}, EquipmentCurve{275, 1225, 2580, 0.05f};

  ExperienceLevel(PropertiesContainer* parent, MemberKey key, const Curve& curve);

  ObservableProperty<float> Scaler;  // a save keeps the curve that it was made with
  ObservableProperty<int> FirstLevelExp, SecondLevelExp, ThirdLevelExp;
  ObservableProperty<int> Experience{this, "Experience"};          // all that was ever gathered
  ObservableProperty<int> AscendingLevel{this, "AscendingLevel"};  // ascensions so far; each opens ten more levels

  int Level() const { return CalculateLevel(Experience); }
  int CurrentLevelExperience() const { return CalculateExperience(Level()); }
  int NextLevelExperience() const { return CalculateExperience(Level() + 1); }
  int MaxLevelInCurrentAscending() const { return AscendingLevel * 10 + 10; }
  bool ReadyForAscension() const { return Level() == MaxLevelInCurrentAscending(); }

  int CalculateLevel(int experience) const;  // at most 89
  int CalculateExperience(int level) const;  // where the level begins

  // What is gained beyond the last level before the next ascension is lost.
  void AddExperience(int gained);

  void SetupScalersBasedOnItemRarityStars(int stars);
  void PrintLevelsAndExperience(int level) const;
};
