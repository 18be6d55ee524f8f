// Raiders sit on the quay until the hero drives them off.
#include "game/quests/scripts/encounter_quest.hpp"

struct ClearPortQuest : EncounterQuest {
  void Won(Quests& quests) override {
    MarkCompleted(quests.ClearThePort.ReclaimThePort);
    MarkActive(quests.ClearThePort.SpeakWithIon);
  }
};
REGISTER_TYPE(ClearPortQuest);

// Scenery of the occupied port, or of the free one.
struct PortClearedState : ShownByQuest {
  PortClearedState() : ShownByQuest("showIfCleared", true) {}
  bool IsSo(const Quests& quests) const override {
    return quests.ClearThePort.ReclaimThePort.IsCompletedSuccessfully();
  }
};
REGISTER_TYPE(PortClearedState);
