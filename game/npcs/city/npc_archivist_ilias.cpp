// The archivist Ilias, who has read of the mirrors that once lit the whole city.
#include "engine/data/types.hpp"
#include "game/npcs/story_npc.hpp"

class Npc_Archivist_Ilias : public StoryNpc {
 public:
  Npc_Archivist_Ilias()
      : StoryNpc({.Name = "Ilias", .Role = "Archivist", .TurnsToHero = false, .Idle = "None", .IdleLayer = 1}) {}

 private:
  TalkList& NextList() override { return _lines; }
  void LineEnded(TalkList&, LineEnd) override {
    constexpr int HasTold = 4;
    if (_lines.Heard() < HasTold) return;
    Complete(Quests().EverlastingImpulse.EchoOfALegend);
    Begin(Quests().EverlastingImpulse.ForgottenReflectors);
  }

  TalkList _lines{_speech, "Ilias-{0}", 5};
};
REGISTER_TYPE(Npc_Archivist_Ilias);
