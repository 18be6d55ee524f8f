// The fisherman Ion, who waits above the port until somebody takes it back.
#include "game/npcs/story_npc.hpp"

class Npc_Fisherman_Ion : public StoryNpc {
 public:
  Npc_Fisherman_Ion() : StoryNpc({.Name = "Ion", .Role = "Fisherman"}) {}

  void OnFrame() override {
    if (IsPortFree()) PlayIdle("Relax-Idle");
  }

 private:
  static bool IsPortFree() { return Quests().ClearThePort.ReclaimThePort.IsCompletedSuccessfully(); }

  TalkList& NextList() override { return IsPortFree() ? _entries2 : _entries1; }
  Task<> Converse() override {
    _speech.KeepsStill = !IsPortFree();  // he is too afraid to wave his arms
    return StoryNpc::Converse();
  }
  void LineEnded(TalkList&, LineEnd how) override {
    if (how != LineEnd::Skipped) UpdateQuests();
  }
  void HeroLeaves(PlayerInteractor& interactor) override {
    StoryNpc::HeroLeaves(interactor);
    UpdateQuests();
  }

  void UpdateQuests() {
    ClearThePort& quest = Quests().ClearThePort;
    if (_entries1.Heard() > 0) Begin(quest.ReclaimThePort);
    if (!IsPortFree() || _entries2.Heard() == 0) return;
    Begin(quest.SpeakWithTheVillageElder);
    Complete(quest.SpeakWithIon);
  }

  TalkList _entries1{_speech, "Ion-{0}", 3, "{0}-initial"};
  TalkList _entries2{_speech, "Ion-final-{0}", 4, "{0}-completed"};
};
REGISTER_TYPE(Npc_Fisherman_Ion);
