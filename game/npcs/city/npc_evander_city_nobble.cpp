// The noble who gives the hero a permit for the city's gates, once the hero has spoken with the Oracle.
#include "engine/data/types.hpp"
#include "game/npcs/quest_rewards.hpp"
#include "game/npcs/story_npc.hpp"

class Npc_Evander_CityNobble : public StoryNpc {
 public:
  Npc_Evander_CityNobble()
      : StoryNpc({.Name = "Evander",
                  .Role = "Archon",
                  .TurnsToHero = false,
                  .Idle = "None",
                  .IdleLayer = 1,
                  .Gestures = {.Layer = 1},
                  .GesticulatesForOthers = true}) {}

  void Describe(Fields& f) override {
    StoryNpc::Describe(f);
    f("exitCityPermitRewards", _exitCityPermitRewards);
  }

 private:
  TalkList& NextList() override {
    return Quests().MainQuest.TalkToTheOracle.IsCompletedSuccessfully() ? _afterOracle : _beforeOracle;
  }

  // Runs after each line, so the steps below are asked for again on later lines. At a count of 4
  // the search for the mountain city begins and the method stops before the letter; at 5 it goes
  // on to the letter and the permit.
  void LineEnded(TalkList& said, LineEnd) override {
    constexpr int HasToldOfMountain = 4, HasGivenLetter = 5;
    if (&said == &_beforeOracle || _afterOracle.Heard() < HasToldOfMountain) return;
    Begin(Quests().AcropolisOfGods.InquireAtMountainCity);
    Complete(Quests().AcropolisOfGods.LocateTheAcropolis);

    if (_afterOracle.Heard() < HasGivenLetter) return;
    Begin(Quests().TheMountainCity.ReachMountainCity);
    Begin(Quests().TheMountainCity.DeliverEvanderLetter);
    // The rewards hang on the result of Complete, not on the count alone, which would pass again
    // if a line were repeated. The grant is detached because this method can't wait for it.
    if (Complete(Quests().AcropolisOfGods.ObtainExitPermit))
      GrantQuestRewards(_exitCityPermitRewards, "Npc_Evander_CityNobble").Detach();
  }

  std::vector<Reward> _exitCityPermitRewards;
  TalkList _afterOracle{_speech, "Evander-{0}", 5};
  // A counter of its own keeps this line out of the count that `_afterOracle` checks.
  TalkList _beforeOracle{_speech, "Evander-cant-talk-1", 1, "{0}-cant-talk"};
};
REGISTER_TYPE(Npc_Evander_CityNobble);
