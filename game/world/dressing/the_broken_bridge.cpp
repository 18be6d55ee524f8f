// The bridge east of the village. It is mended when the hero comes back after he has made its far side safe.
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/world/saved_flag.hpp"

class TheBrokenBridge : public Component, public SavedFlag {
 public:
  void RepairBridge() { SetRepaired(true); }
  void BreakBridge() { SetRepaired(false); }

  void OnFirstFrame() override {
    Show();
    _fixWhenActive->Activator.Activated.Add(this, &TheBrokenBridge::RepairIfSafe);
    if (_fixWhenActive->Activator.IsActive()) RepairIfSafe();  // the hero was there before the scene was loaded
  }
  void Describe(Fields& f) override {
    DescribeGuid(f);
    f("fullBridge", _fullBridge);
    f("brokenBridge", _brokenBridge);
    f("fixWhenActive", _fixWhenActive, Fill::Required);
  }

 private:
  void RepairIfSafe() {
    const Quests& quests = Facade::Storage->CurrentCharacterStorage().Progress.Quests;
    if (quests.Bridgeworks.ThreatFromTheOtherSide.IsCompletedSuccessfully()) RepairBridge();
  }
  void SetRepaired(bool isRepaired) {
    Flag() = isRepaired;
    Show();
  }
  void Show() {
    const bool isRepaired = Flag();
    for (auto object : _fullBridge)
      if (object) object->SetActive(isRepaired);
    for (auto object : _brokenBridge)
      if (object) object->SetActive(!isRepaired);
  }

  std::vector<Ref<SceneObject>> _fullBridge, _brokenBridge;
  Ref<GenericPlayerTrigger> _fixWhenActive;
};
REGISTER_TYPE(TheBrokenBridge);
