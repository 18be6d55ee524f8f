// The captain of a trade convoy, who holds the road into the swamp and would rather fight than talk.
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/npcs/story_npc.hpp"
#include "game/npcs/truce.hpp"

class Npc_TradeConvoyCaptain_Brachillos : public StoryNpc {
 public:
  Npc_TradeConvoyCaptain_Brachillos() : StoryNpc({.Name = "Brachillos", .Role = "Trade Convoy Captain"}) {}

  bool CanInteract() const override {
    const bool isAlive = _health->Value() >= 1;
    return StoryNpc::CanInteract() && isAlive && !_truce.Soldier->TargetFinder()->Target();
  }
  void Describe(Fields& f) override {
    StoryNpc::Describe(f);
    f("ai", _truce.Soldier, Fill::Self);
    f("health", _health, Fill::Self);
  }

 private:
  static bool IsQuestCompleted() { return Quests().LostInTheGreen.IsCompletedSuccessfully(); }

  TalkList& NextList() override { return IsQuestCompleted() ? _entriesCompleted : _entries; }

  Task<> Converse() override {
    const auto peace = _truce.Hold();
    co_await StoryNpc::Converse();
  }
  void LineEnded(TalkList& said) override {
    if (said.Heard() >= 4) StartQuest();
  }

  void HeroComes(PlayerInteractor&) override {
    if (!_speech.HeroComes() && _entries.Heard() == 0) Converse().Detach();
  }
  void HeroLeaves(PlayerInteractor& interactor) override {
    StoryNpc::HeroLeaves(interactor);
    StartQuest();
  }
  static void StartQuest() { Begin(Quests().LostInTheGreen.SearchTheWreckage); }

  TalkList _entries{_speech, "Brachillos-{0}", 4};
  TalkList _entriesCompleted{_speech, "Brachillos-end-{0}", 2, "{0}-end"};
  Truce _truce;
  Ref<::Health> _health;
};
REGISTER_TYPE(Npc_TradeConvoyCaptain_Brachillos);
