// Steps that run once on every new item of a definition. On some items, such as merchants' wares, they don't run until
// the gameplay scene is loaded again.
#pragma once
#include <string>

#include "engine/assets/asset.hpp"

class IInventoryItem;

class ItemDataDropInitializerBase : public Asset {
 public:
  virtual void InitializeDrop(IInventoryItem& randomizedItem) = 0;
};

// Marks the item as one of a quest.
class ItemDataDropInitializer_QuestTag : public ItemDataDropInitializerBase {
 public:
  void InitializeDrop(IInventoryItem& randomizedItem) override;
  void Describe(Fields& f) override;

 private:
  std::string _questGuid;
};
