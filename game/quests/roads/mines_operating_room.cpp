// The levers deep in the mines. While they are set to the right code, the miners' lift runs.
#include "game/quests/mark_quests.hpp"
#include "game/world/mechanisms/lever.hpp"
#include "game/world/saved_state.hpp"

class MinesOperatingRoom : public Component {
 public:
  void OnCreated() override {
    for (const auto lever : _lever) lever->Flag().ValueChanged.Add(this, [this](const auto&) { Look(); });
    Look();
  }
  void Describe(Fields& f) override {
    f("guid", _guid, Fill::Required);
    f("lever", _lever);
    f("code", _code);
  }
  void Validate(Checker& check) const override {
    check.Expect(_code.size() == _lever.size(), "needs one entry of its code for each lever");
  }

 private:
  bool IsCodeSet() const {
    if (_code.size() < _lever.size()) return false;
    for (size_t i = 0; i < _lever.size(); ++i)
      if (_lever[i]->IsOn() != _code[i]) return false;
    return true;
  }

  void Look() {
    const bool isSet = IsCodeSet();
    SavedStateOf(_guid).State = isSet;
    if (isSet) Advance(HeroQuests());
  }

  static void Advance(Quests& quests) {
    MarkCompleted(quests.HelpQuarryWorkerQuest.DarkDepths);
    MarkCompleted(quests.HelpQuarryWorkerQuest.ActivateTheElevator);
    MarkCompleted(quests.HelpQuarryWorkerQuest.SearchTheSouth);
    MarkCompleted(quests.HelpQuarryWorkerQuest);
    MarkCompleted(quests.RestoreTheLighthouse.SeekHelpInTheQuarry);
    MarkActive(quests.RestoreTheLighthouse.RebuildTheBeacon);
    MarkActive(quests.RoadToTheCity.TheWayUp);
  }

  Guid _guid;  // of the saved state that is true while the code is set
  std::vector<Ref<Lever>> _lever;
  std::vector<bool> _code;
};
REGISTER_TYPE(MinesOperatingRoom);
