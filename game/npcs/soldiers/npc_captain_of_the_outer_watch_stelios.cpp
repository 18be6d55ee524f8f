// The captain of the outpost by the broken bridge. His volunteers went after the cyclops, and he waits for word.
#include "game/npcs/armed_npc.hpp"

class Npc_CaptainOfTheOuterWatch_Stelios : public ArmedNpc {
 public:
  Npc_CaptainOfTheOuterWatch_Stelios() : ArmedNpc({.Name = "Stelios", .Role = "Captain of the Outer Watch"}) {}

 private:
  static constexpr int LinesBeforeTheSearch = 3;
  static Bridgeworks& Quest() { return Quests().Bridgeworks; }
  static bool IsThreatGone() { return Quest().ThreatFromTheOtherSide.IsCompletedSuccessfully(); }

  TalkList& NextList() override {
    return _entries.Heard() >= LinesBeforeTheSearch && IsThreatGone() ? _entriesCompleted : _entries;
  }
  void LineEnded(TalkList&, LineEnd) override {
    if (_entries.Heard() < LinesBeforeTheSearch) return;
    if (IsThreatGone()) {
      Complete(Quest().LookForSignsOfTheVolunteers);
      Complete(Quest().FellowFighters);
    } else {
      Begin(Quest().LookForSignsOfTheVolunteers);
    }
  }

  TalkList _entries{_speech, "Stelios-{0}", 3};
  TalkList _entriesCompleted{_speech, "Stelios-end-{0}", 2, "{0}-end"};
};
REGISTER_TYPE(Npc_CaptainOfTheOuterWatch_Stelios);
