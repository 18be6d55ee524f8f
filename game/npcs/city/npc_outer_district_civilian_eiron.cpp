// Eiron asks for the ring of his dead Myrto, and takes any that he is given. He is grateful only for hers.
#include "engine/data/types.hpp"
#include "game/items/equipment/ring_data.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/npcs/quest_rewards.hpp"
#include "game/npcs/story_npc.hpp"
#include "game/ui/windows/items/giving/window_give_item_selection.hpp"
#include "game/ui/windows/items/item_flags.hpp"

class Npc_OuterDistrictCivilian_Eiron : public StoryNpc {
 public:
  Npc_OuterDistrictCivilian_Eiron()
      : StoryNpc({.Name = "Eiron",
                  .Role = "Outer District Civilian",
                  .TurnsToHero = false,
                  .Idle = "Chair_Sit_Idle_12",
                  .Gestures = {.Layer = 1}}) {}

  void Describe(Fields& f) override {
    StoryNpc::Describe(f);
    f("ringData", _ringData, Fill::Required);
    f("rewards", _rewards);
  }

 private:
  using Items = std::vector<Ptr<IInventoryItem>>;
  static WhatRemains& WhatRemains() { return Quests().WhatRemains; }

  static bool IsRing(IInventoryItem& item) { return item.Data()->ItemCategory().Is(ItemCategory::Ring); }
  static bool CanBeGiven(IInventoryItem& item) {  // a ring that the hero wears must be marked for this quest
    const auto quest = item.TryGetTag(InventoryItemTags::QuestGuid);
    return !ItemFlags::IsEquipped(item) || (quest && quest->Value() == WhatRemains().Key());
  }

  TalkList& NextList() override {
    if (!WhatRemains().ReturnTheRing.IsCompletedSuccessfully()) return _opening;
    return WhatRemains().RingReturned ? _grateful : _disappointed;
  }

  bool WantsMoreThanTalk() override { return WhatRemains().ReturnTheRing.IsActive(); }
  // The hero gets the reward for the ring at once, so that nothing that happens to the line can take it from him.
  Task<> Converse() override {
    Items received;
    if (WhatRemains().ReturnTheRing.IsActive()) received = co_await AskForTheRing();
    if (Alive()) {
      const Conversation::Line line(_speech, NextList().Next());
      co_await line.Ended();
    }
    Begin(WhatRemains().FindTheRing);
    co_await ShowReceivedItems(received);
  }

  Task<Items> AskForTheRing() {
    const Items given = co_await AskForItems({{.Filter = &IsRing, .InteractionValidation = &CanBeGiven}}, "give-ring");
    if (given.empty()) co_return Items();
    const bool isChanged = Complete(WhatRemains().ReturnTheRing);
    Complete(WhatRemains());
    const auto ring = given.front()->Data<RingData>();
    const bool isHis = ring && ring->Guid() == _ringData->Guid();
    WhatRemains().RingReturned = isHis;
    if (!isChanged || !isHis) co_return Items();
    co_return ReceiveQuestRewards(_rewards, "Npc_OuterDistrictCivilian_Eiron");
  }

  Ptr<RingData> _ringData;
  std::vector<Reward> _rewards;
  TalkList _opening{_speech, "Eiron-{0}", 3, "{0}-s"};
  TalkList _grateful{_speech, "Eiron-end-p-{0}", 2, "{0}-p"};
  TalkList _disappointed{_speech, "Eiron-end-n-{0}", 2, "{0}-n"};
};
REGISTER_TYPE(Npc_OuterDistrictCivilian_Eiron);
