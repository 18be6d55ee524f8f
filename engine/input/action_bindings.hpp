// Which controls drive which actions, as a file of the content folder: `ActionSet set(bindings.Data)`.
#pragma once
#include "engine/assets/asset.hpp"
#include "engine/input/action_data.hpp"

class ActionBindings : public Asset {
 public:
  ActionSetData Data;

  void Validate(Checker& check) const override;
  void Describe(Fields& f) override { Data.Describe(f); }
};
