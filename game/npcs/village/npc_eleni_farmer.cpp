// The farmer Eleni, whose harvest is still out on the field.
#include "game/animation/character_animator.hpp"
#include "game/npcs/quest_rewards.hpp"
#include "game/npcs/story_npc.hpp"

class Npc_Eleni_Farmer : public StoryNpc {
 public:
  Npc_Eleni_Farmer() : StoryNpc({.Name = "Eleni", .Role = "Farmer"}) {}

  bool CanInteract() const override {
    return StoryNpc::CanInteract() && !Quests().TheSavedHarvest.ReportToEleni.IsCompletedSuccessfully();
  }
  void OnFrame() override {
    if (Animator()->Is("idle")) return;
    if (Animator()->Play("Item-Idle")->EntranceSuccess()) TurnToWork();
  }
  void Describe(Fields& f) override {
    StoryNpc::Describe(f);
    f("rewards", _rewards);
  }

 private:
  // Her parent object is a place that faces her work.
  void TurnToWork() {
    if (const auto place = Tf().Parent()) RotateToTarget(place->Position() + place->Forward());
  }

  TalkList& NextList() override {
    return Quests().TheSavedHarvest.DefendTheHarvest.IsCompletedSuccessfully() ? _entries2 : _entries1;
  }
  void LineEnded(TalkList& said, LineEnd) override {
    if (&said == &_entries2)
      CompleteQuest();
    else if (_entries1.Heard() >= 3)
      BeginQuest();
  }
  void HeroLeaves(PlayerInteractor& interactor) override {
    StoryNpc::HeroLeaves(interactor);
    BeginQuest();
  }

  static void BeginQuest() { Begin(Quests().TheSavedHarvest.FieldOfDanger); }
  void CompleteQuest() {
    const bool isNews = Complete(Quests().TheSavedHarvest.ReportToEleni);
    Complete(Quests().TheSavedHarvest);
    if (isNews) GrantQuestRewardsAndAskForReview(_rewards, "Npc_Eleni_Farmer").Detach();
  }

  TalkList _entries1{_speech, "Eleni-{0}", 3, "{0}-initial"};
  TalkList _entries2{_speech, "Eleni-4", 1, "{0}-completed"};
  std::vector<Reward> _rewards;
};
REGISTER_TYPE(Npc_Eleni_Farmer);
