// A character's own blood, which weapons and projectiles show in place of theirs.
#pragma once
#include "engine/assets/template.hpp"

class BloodSplashProvider : public Component {
 public:
  Ptr<Template> BloodSplashPrefab;

  void Describe(Fields& f) override { f("bloodSplashPrefab", BloodSplashPrefab); }
};
