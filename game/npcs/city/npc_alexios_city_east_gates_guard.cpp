// Alexios keeps the great city's gates to the valley, and lets nobody out without a permit. They stand in its north
// wall, although his class is named after the east.
#include "engine/data/types.hpp"
#include "game/npcs/story_npc.hpp"

class Npc_Alexios_CityEastGatesGuard : public StoryNpc {
 public:
  Npc_Alexios_CityEastGatesGuard() : StoryNpc({.Name = "Alexios", .Role = "City Guard", .TalkIsFirst = true}) {}

 private:
  static SubQuest& Permit() { return Quests().AcropolisOfGods.ObtainExitPermit; }

  TalkList& NextList() override { return Permit().IsCompletedSuccessfully() ? _withPermit : _withoutPermit; }
  void LineEnded(TalkList&, LineEnd) override {
    constexpr int HasAskedForPermit = 3;
    if (!Quests().MainQuest.TalkToTheOracle.IsCompletedSuccessfully()) return;
    if (Permit().IsCompletedSuccessfully()) return;
    if (_withoutPermit.Heard() >= HasAskedForPermit) Begin(Permit());
  }

  // The two lists have each other's counters, "-end" and "-start", which existing saves rely on.
  TalkList _withoutPermit{_speech, "Alexios-{0}", 4, "{0}-end"};
  TalkList _withPermit{_speech, "Alexios-end-1", 1, "{0}-start"};
};
REGISTER_TYPE(Npc_Alexios_CityEastGatesGuard);
