// Conditions that must be met before a random drop is possible.
#pragma once
#include <vector>

#include "engine/assets/asset.hpp"

class ItemData;

class DropCondition : public Asset {
 public:
  virtual bool IsMet() const = 0;
};

class DropCondition_EverReceivedAnyOf : public DropCondition {
 public:
  bool IsMet() const override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  std::vector<Ptr<ItemData>> _items;
};
