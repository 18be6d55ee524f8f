// One of the wheels that drain the pool of a HewnCaveTide. The number of its prongs is its place in the right order.
#pragma once
#include <optional>

#include "engine/render/material.hpp"
#include "engine/tween/tween.hpp"
#include "game/player/interaction/interactable.hpp"

class HewnCaveTide;
class RingGauge;

class HewnCaveSluiceWheel : public SingleInteractable {
 public:
  void Bind(HewnCaveTide& tide, int index, int prongs, bool isTurned);
  void Show(bool isTurned, bool isAnimated);
  void ShowProgress(float share);  // of the time for which the hero must hold it
  void Spin(float share);          // 0: at rest, 1: like a turned wheel

  bool CanInteract() const override;
  LocString Name() const override { return {"Master", "Dungeon Tide Turn"}; }
  void Interact(IInteraction&, PlayerInteractor&) override;
  void Describe(Fields& f) override;

 private:
  Quat TurnedBy(float share) const;

  Ref<Transform> _wheel;
  std::vector<Ref<SceneObject>> _marks;  // [n - 1] shows n prongs
  Ptr<Material> _markLit, _markDim;
  Ref<RingGauge> _ring;
  Vec3 _turnAxis = Vec3::Forward;  // in the wheel's own space

  Ref<HewnCaveTide> _tide;
  int _index = -1;
  bool _isTurned = false;
  std::optional<Quat> _rest;
};
