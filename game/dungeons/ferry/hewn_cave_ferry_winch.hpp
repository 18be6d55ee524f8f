// The winch on a ferry's raft: it goes on as long as the hero stays beside it.
#pragma once
#include "game/player/interaction/interactable.hpp"

class HewnCaveFerry;

class HewnCaveFerryWinch : public SingleInteractable {
 public:
  void Bind(HewnCaveFerry& ferry) { _ferry = &ferry; }
  void Spin(float metres);  // as far as the raft has come; back if it is less than nothing

  bool CanInteract() const override;
  LocString Name() const override { return {"Master", "Dungeon Ferry Pull"}; }
  void Interact(IInteraction&, PlayerInteractor&) override;
  void Describe(Fields& f) override;

 private:
  Ref<Transform> _wheel;
  Vec3 _turnAxis = Vec3::Forward;
  Ref<HewnCaveFerry> _ferry;
};
