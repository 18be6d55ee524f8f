// The captain of a trade convoy, who holds the road into the swamp and would rather fight than talk.
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/npcs/story_npc.hpp"

class Npc_TradeConvoyCaptain_Brachillos : public StoryNpc {
 public:
  Npc_TradeConvoyCaptain_Brachillos() : StoryNpc({.Name = "Brachillos", .Role = "Trade Convoy Captain"}) {}

  bool CanInteract() const override {
    const bool isAlive = _health->Value() >= 1;
    return StoryNpc::CanInteract() && isAlive && !_ai->TargetFinder()->Target();
  }
  void Describe(Fields& f) override {
    StoryNpc::Describe(f);
    f("ai", _ai, Fill::Self);
    f("health", _health, Fill::Self);
  }

 private:
  static bool IsQuestCompleted() { return Quests().LostInTheGreen.IsCompletedSuccessfully(); }

  TalkList& NextList() override { return IsQuestCompleted() ? _entriesCompleted : _entries; }

  // Lines may overlap. He is on his guard again after the last of them, however it ends.
  Task<> Converse() override {
    ++_linesSaid;
    if (_ai) _ai->SetEnabled(false);
    const Finally onGuard{[this] {
      if (--_linesSaid == 0 && _ai) _ai->SetEnabled(true);
    }};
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
  Ref<AI> _ai;
  Ref<::Health> _health;
  int _linesSaid = 0;
};
REGISTER_TYPE(Npc_TradeConvoyCaptain_Brachillos);
