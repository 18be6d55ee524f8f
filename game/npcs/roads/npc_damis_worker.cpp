// The quarry worker Damis, who has hidden in the lever room of the mines. He speaks up when the hero first comes in.
#include "game/enemies/framework/spawning/spawned_initializer.hpp"
#include "game/npcs/story_npc.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"

class Npc_Damis_Worker : public StoryNpc, public ISpawnedInitializer {
 public:
  Npc_Damis_Worker() : StoryNpc({.Name = "Damis", .Role = "Worker"}) {}

  void Initialize(const SpawnOverrides& overrides) override {
    const auto room = overrides.SceneObjectOf("trigger");
    _firstDialogueLineTrigger = room ? room->Find<GenericPlayerTrigger>() : nullptr;
    if (!_firstDialogueLineTrigger) return;
    _firstDialogueLineTrigger->Activator.Activated.Add(this, &Npc_Damis_Worker::NoticeHero);
    if (_firstDialogueLineTrigger->Activator.IsActive()) NoticeHero();  // the hero is in the room already
  }

  void OnFrame() override { PlayIdle(::Name(IsQuestCompleted() ? "Relax-Idle" : "Fear")); }

 private:
  static bool IsQuestCompleted() { return Quests().HelpQuarryWorkerQuest.IsCompletedSuccessfully(); }

  void NoticeHero() {
    Complete(Quests().HelpQuarryWorkerQuest.SearchTheSouth);
    SpeakFirst(Facade::Player->Interactor());
  }
  void HeroComes(PlayerInteractor& comer) override { SpeakFirst(comer); }

  TalkList& NextList() override { return IsQuestCompleted() ? _entries2 : _entries1; }
  void LineEnded(TalkList& said, LineEnd) override {
    if (&said == &_entries2) LeaveTheDepths();
  }
  void HeroLeaves(PlayerInteractor& interactor) override {
    StoryNpc::HeroLeaves(interactor);
    if (_entries1.Heard() < 2) return;
    LeaveTheDepths();
    Begin(Quests().HelpQuarryWorkerQuest.ActivateTheElevator);
  }
  static void LeaveTheDepths() {
    Complete(Quests().HelpQuarryWorkerQuest.DarkDepths);
    Complete(Quests().HelpQuarryWorkerQuest.SearchTheSouth);
  }

  TalkList _entries1{_speech, "Damis-{0}", 4, "{0}-initial"};
  TalkList _entries2{_speech, "Damis-final-{0}", 3, "{0}-completed"};
  Ref<GenericPlayerTrigger> _firstDialogueLineTrigger;
};
REGISTER_TYPE(Npc_Damis_Worker);
