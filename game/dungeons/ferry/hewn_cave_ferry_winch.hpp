// The winch on a ferry's raft. When the hero uses it, the raft moves to the next stop, as long as he stays beside the
// winch and no enemy is aboard.
#pragma once
#include "game/player/interaction/interactable.hpp"

class HewnCaveFerry;

class HewnCaveFerryWinch : public SingleInteractable {
 public:
  void Bind(HewnCaveFerry& ferry) { _ferry = &ferry; }
  void Spin(float metres);  // for the metres that the raft has moved; backwards if negative

  bool CanInteract() const override;
  LocString Name() const override { return {"Master", "Dungeon Ferry Pull"}; }
  void Interact(IInteraction&, PlayerInteractor&) override;
  void Describe(Fields& f) override;

 private:
  Ref<Transform> _wheel;
  Vec3 _turnAxis = Vec3::Forward;
  Ref<HewnCaveFerry> _ferry;
};
