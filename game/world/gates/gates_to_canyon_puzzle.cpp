// The gates to the canyon open when all of their torches burn, which ends three quest steps on the way to the mountain
// city.
#include "engine/camera/virtual_camera.hpp"
#include "engine/data/types.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/services/facade.hpp"
#include "game/world/gates/gates.hpp"
#include "game/world/gates/gates_cut.hpp"
#include "game/world/mechanisms/env_torch.hpp"

class GatesToCanyonPuzzle : public Component {
 public:
  void OnCreated() override { _camera->Object().SetActive(false); }

  void OnEnabled() override {
    for (const auto torch : _torches)
      _watching.push_back(torch->Flag().ValueChanged.Subscribe(this, [this](const auto&) { return OpenIfAllBurn(); }));
  }

  void OnDisabled() override { _watching.clear(); }

  // The player may have left the game after the last torch: before the gates moved, or while they swung open.
  void OnFirstFrame() override {
    if (!_gates->IsOpened())
      OpenIfAllBurn().Detach();
    else if (AllBurn())
      CompleteSteps();
  }

  void Describe(Fields& f) override {
    f("gates", _gates, Fill::Required);
    f("torches", _torches);
    f("camera", _camera, Fill::Required);
  }

  void Validate(Checker& check) const override { check.Expect(!_torches.empty(), "has no torches"); }

 private:
  bool AllBurn() const {
    return std::ranges::all_of(_torches, [](Ref<EnvTorch> torch) { return torch->Flag().Value(); });
  }

  Task<> OpenIfAllBurn() {
    if (!AllBurn()) co_return;
    co_await ShowGatesOpening(_gates, _camera);
    CompleteSteps();
  }

  static void CompleteSteps() {
    TheMountainCity& quest = Facade::QuestsManager->Quests().TheMountainCity;
    for (Quest* step : {&quest.TheBypassingPath, &quest.TheBypassingPath2, &quest.TheClosedDoor})
      Facade::QuestsManager->UpdateQuest(*step, Quest::States::Completed);
  }

  Ref<Gates> _gates;
  std::vector<Ref<EnvTorch>> _torches;
  Ref<VirtualCamera> _camera;
  std::vector<Subscription> _watching;
};
REGISTER_TYPE(GatesToCanyonPuzzle);
