// The walking mushroom, which butts with its cap.
#pragma once
#include "engine/render/renderer.hpp"
#include "game/enemies/beasts/sprout_controller.hpp"

class MushroomMonsterAi : public SproutController {
 public:
  MushroomMonsterAi();
  void SetUpStates(StateMachine& stateMachine) override;

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  static const Moves OwnMoves;
  Ref<AudioEffect> CryOf(Name attack) const override;

  Ptr<AudioEffect> _attack2;  // of all attacks except the first
  Ref<Renderer> _skin;
  std::vector<Ptr<Material>> _materials;
};
