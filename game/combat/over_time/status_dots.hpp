// The effects that only hinder. What they do is up to their carrier.
#pragma once
#include "game/combat/over_time/dot.hpp"

class Stunable : public ADot {
 public:
  using ADot::ADot;
  std::string_view DotTypeGuid() const override { return DamageType::Stun.Guid(); }
};

class Fatigueable : public ADot {
 public:
  using ADot::ADot;
  std::string_view DotTypeGuid() const override { return DamageType::Fatigue.Guid(); }
};
