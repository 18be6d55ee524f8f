// Shows how many of the stage's keys the hero has found. In a stage without keys it counts the fragments
// of the stage's seal.
#pragma once
#include "engine/scene/component.hpp"

class UILocalizedLabel;

class UIDungeonKeyCounter : public Component {
 public:
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  struct Count {
    bool AreFragments = false;
    int Found = 0, Required = 0;
    friend bool operator==(const Count&, const Count&) = default;
  };
  static Count Now();

  Ref<UILocalizedLabel> _label;  // hidden where there is nothing to find
  Count _shown{.Found = -1, .Required = -1};
};
