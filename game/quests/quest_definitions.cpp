#include "game/quests/quest_definitions.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(QuestBase);
REGISTER_TYPE(QuestCondition);
REGISTER_TYPE(QuestFlowerItem);

StatLines QuestFlowerItem::GetLocalizedStats(IInventoryItem& item) const {
  return CountAnd(item, {{LocString("Master", "QuestFlowerItem purpose")}});
}
