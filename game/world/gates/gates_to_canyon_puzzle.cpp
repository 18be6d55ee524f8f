// The gates to the canyon open when all of their torches burn, which ends three steps on the way to the mountain city.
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

  // For who has left the game in the second between the last torch and the gates.
  void OnFirstFrame() override {
    if (!_gates->IsOpened()) OpenIfAllBurn().Detach();
  }

  void Describe(Fields& f) override {
    f("gates", _gates, Fill::Required);
    f("torches", _torches);
    f("camera", _camera, Fill::Required);
  }

  void Validate(Checker& check) const override { check.Expect(!_torches.empty(), "has no torches"); }

 private:
  Task<> OpenIfAllBurn() {
    if (!std::ranges::all_of(_torches, [](Ref<EnvTorch> torch) { return torch->Flag().Value(); })) co_return;
    co_await ShowGatesOpening(_gates, _camera);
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
