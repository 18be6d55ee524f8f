// Old Melantha has a rumour, and doesn't wait to be asked for it.
#include "game/npcs/story_npc.hpp"

class Npc_Villager_Melantha : public StoryNpc {
 public:
  Npc_Villager_Melantha()
      : StoryNpc({.Name = "Melantha", .Role = "Elderly villager", .TurnsToHero = false, .Gestures = {.States = ""}}) {}

 private:
  TalkList& NextList() override { return _entries; }
  void LineEnded(TalkList&, LineEnd how) override {
    if (how != LineEnd::Skipped) UpdateQuests();
  }
  void HeroComes(PlayerInteractor& comer) override { SpeakFirst(comer); }
  void HeroLeaves(PlayerInteractor& interactor) override {
    StoryNpc::HeroLeaves(interactor);
    UpdateQuests();
  }

  void UpdateQuests() {
    if (_entries.Heard() < 2) return;
    Complete(Quests().SecretsOfTheLostCave.FollowTheRumors);
    Begin(Quests().SecretsOfTheLostCave.SearchForTheCave);
  }

  TalkList _entries{_speech, "Melantha-{0}", 3};
};
REGISTER_TYPE(Npc_Villager_Melantha);
