// The guard Zenon, who sits wounded in front of the mountain city and later stands in the camp. His spawner sets which.
#include "engine/animation/animator.hpp"
#include "game/animation/character_animator.hpp"
#include "game/enemies/framework/spawning/spawned_initializer.hpp"
#include "game/items/equipment/heal_potion_data.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/npcs/quest_rewards.hpp"
#include "game/npcs/story_npc.hpp"
#include "game/ui/windows/items/giving/window_give_item_selection.hpp"
#include "game/ui/windows/items/item_flags.hpp"

class Npc_Soldier_Zenon : public StoryNpc, public ISpawnedInitializer {
 public:
  Npc_Soldier_Zenon() : StoryNpc({.Name = "Zenon", .Role = "City Guard", .TalkIsFirst = true}) {}

  void Initialize(const SpawnOverrides& overrides) override;
  void Describe(Fields& f) override {
    StoryNpc::Describe(f);
    f("rewards", _rewards);
  }

 private:
  static constexpr int LinesBeforeThePotion = 2;
  static EchoesOfBattle& Quest() { return Quests().EchoesOfBattle; }

  // Whether he needs a potion before he can go on talking.
  bool IsBleeding() const {
    return _entries.Heard() >= LinesBeforeThePotion && !Quest().HelpTheWoundedSoldier.IsCompletedSuccessfully();
  }

  TalkList& NextList() override { return _inCamp ? _entryEnd : _entries; }
  Task<> Converse() override;
  bool RepeatsHimself() override { return _inCamp || IsBleeding() || StoryNpc::RepeatsHimself(); }
  bool WantsMoreThanTalk() override { return !_inCamp && IsBleeding(); }
  static bool IsHealPotion(IInventoryItem& item) { return bool(item.Data<HealPotionData>()); }
  static bool IsSpare(IInventoryItem& item) { return !ItemFlags::IsEquipped(item); }
  static Task<> AskForPotion();
  DialogueEntry NextEntry();
  void UpdateQuests();

  void HeroComes(PlayerInteractor& interactor) override {
    if (_inCamp)
      StoryNpc::HeroComes(interactor);
    else
      SpeakFirst(interactor);
  }

  std::vector<Reward> _rewards;
  TalkList _entries{_speech, "Zenon-{0}", 5};
  TalkList _entryEnd{_speech, "Zenon-final-1", 1};
  bool _inCamp = false;
};
REGISTER_TYPE(Npc_Soldier_Zenon);

void Npc_Soldier_Zenon::Initialize(const SpawnOverrides& overrides) {
  if (const auto* controller = overrides.Find("animator-controller"))
    if (const auto clips = controller->Object.As<AnimatorController>())
      Animator()->Animator().SetController(clips.Get());
  _inCamp = overrides.Has("camp");
  RotateToTargetOnInteract = _inCamp;
  Animator()->SetEnabled(_inCamp);
}

Task<> Npc_Soldier_Zenon::Converse() {
  if (!_inCamp && IsBleeding()) co_await AskForPotion();
  if (Alive()) {
    const Conversation::Line line(_speech, NextEntry());
    co_await line.Ended();
  }
  if (!_inCamp) UpdateQuests();
}

Task<> Npc_Soldier_Zenon::AskForPotion() {
  const auto given =
      co_await AskForItems({{.Filter = &IsHealPotion, .InteractionValidation = &IsSpare}}, "give-potion");
  if (!given.empty()) Complete(Quest().HelpTheWoundedSoldier);
}

DialogueEntry Npc_Soldier_Zenon::NextEntry() {
  if (_inCamp) return TalkList::Entry("Zenon-final-1");
  if (IsBleeding()) return TalkList::Entry("Zenon-2");
  return _entries.Next();
}

void Npc_Soldier_Zenon::UpdateQuests() {
  const int heard = _entries.Heard();
  if (heard >= 1) Begin(Quest().TalkToTheSurvivor);
  if (heard >= 2) Begin(Quest().HelpTheWoundedSoldier);
  if (heard >= 3) {
    Complete(Quest().HelpTheWoundedSoldier);
    const bool isNews = !Quest().HelpTheWoundedSoldier.Rewarded;
    Quest().HelpTheWoundedSoldier.Rewarded = true;
    if (isNews) GrantQuestRewards(_rewards, "Npc_Soldier_Zenon").Detach();
  }
  if (heard < 5) return;
  Complete(Quest().TalkToTheSurvivor);
  Begin(Quest().RepelTheAttackOnTheCity);
  if (!Quests().TheMountainCity.HelpDefendTheGates.IsCompletedSuccessfully()) return;
  Complete(Quest().RepelTheAttackOnTheCity);
  Complete(Quest());
}
