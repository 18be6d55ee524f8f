// A scout of the missing squad, in the sanctuary and later in the camp. His men are surrounded.
#include "game/enemies/framework/spawning/spawned_initializer.hpp"
#include "game/npcs/quest_rewards.hpp"
#include "game/npcs/story_npc.hpp"

class Npc_Soldier_Theron_Scout : public StoryNpc, public ISpawnedInitializer {
 public:
  Npc_Soldier_Theron_Scout() : StoryNpc({.Name = "Theron", .Role = "Scout", .TalkIsFirst = true}) {}

  void Initialize(const SpawnOverrides& overrides) override { _isInCamp = overrides.Has("camp"); }
  void Describe(Fields& f) override {
    StoryNpc::Describe(f);
    f("rewards", _rewards);
  }

 private:
  static TheMissingSquad& Squad() { return Quests().TheMissingSquad; }

  bool Completed() const {
    const bool areScoutsSafe =
        Squad().AidTheScouts1.IsCompletedSuccessfully() && Squad().AidTheScouts2.IsCompletedSuccessfully();
    return areScoutsSafe && _entries.Heard() > 2;
  }

  TalkList& NextList() override {
    if (!Completed()) return _entries;
    return _isInCamp ? _entriesEndInCamp : _entriesEnd;
  }

  void LineEnded(TalkList&, LineEnd) override {
    if (_entries.Heard() >= 2) {
      Begin(Quests().TheMountainCity.TheClosedDoor);
      Complete(Quests().TheMountainCity.TheBypassingPath);
      Complete(Quests().TheMountainCity.TheBypassingPath2);
    }
    if (_entries.Heard() >= 3) {
      Begin(Squad().AidTheScouts1);
      Begin(Squad().AidTheScouts2);
      Complete(Squad().ContactTheScouts);
      Complete(Squad().FootstepsOfTheScouts);
    }
    if (!Completed()) return;
    Begin(Squad().ReportToArkas);
    if (Complete(Squad().SpeakWithTheScouts)) GrantQuestRewards(_rewards, "Npc_Soldier_Theron_Scout").Detach();
  }

  void HeroComes(PlayerInteractor& interactor) override { SpeakFirst(interactor); }

  std::vector<Reward> _rewards;
  TalkList _entries{_speech, "TheronScout-{0}", 3, "{0}-start"};
  TalkList _entriesEnd{_speech, "TheronScout-end-1", 1, "{0}-end"};
  TalkList _entriesEndInCamp{_speech, "TheronScout-end-2", 1, "{0}-end"};
  bool _isInCamp = false;
};
REGISTER_TYPE(Npc_Soldier_Theron_Scout);
