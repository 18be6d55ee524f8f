// Quests as data: stages, each with its conditions. No code reads them: scripts move the quests of the story on.
#pragma once
#include <vector>

#include "engine/assets/asset.hpp"
#include "engine/core/guid.hpp"
#include "game/items/definitions/stackable_item.hpp"

class QuestCondition : public Asset {};

class QuestBase : public Asset {
 public:
  struct Stage {
    std::vector<Ptr<QuestCondition>> Conditions;
    void Describe(Fields& f) { f("conditions", Conditions); }
  };
  const ::Guid& Guid() const { return _guid; }
  void Describe(Fields& f) override {
    f("guid", _guid, Fill::Required);
    f("stages", _stages);
  }

 private:
  ::Guid _guid;
  std::vector<Stage> _stages;
};

// A flower that somebody has asked for.
class QuestFlowerItem : public StackableItem {
 public:
  StatLines GetLocalizedStats(IInventoryItem& item) const override;
};
