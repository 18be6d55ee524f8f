// Holds the rope of a ferry at an islet, until the hero pulls its lever.
#pragma once
#include <optional>
#include <vector>

#include "engine/tween/tween.hpp"
#include "game/player/interaction/interactable.hpp"

class AudioEffect;
class HewnCaveFerry;
class Material;
class Renderer;

class HewnCaveFerryLock : public SingleInteractable {
 public:
  void Bind(HewnCaveFerry& ferry, int place, bool isFreed);
  void Show(bool isFreed);
  void SwingOver();  // animated, when the hero frees the rope

  bool CanInteract() const override;
  LocString Name() const override { return {"Master", "Dungeon Ferry Free"}; }
  void Interact(IInteraction&, PlayerInteractor&) override;
  void Describe(Fields& f) override;

 private:
  void Light(bool isFreed);
  Quat LeverAt(bool isFreed);

  Ref<Transform> _lever;
  Vec3 _leverAxis = Vec3::Right;
  float _leverAngle = 70;
  std::vector<Ref<Renderer>> _marks;  // glow while the rope is locked
  Ptr<Material> _markLit, _markDim;
  Ptr<AudioEffect> _freeSfx;

  Ref<HewnCaveFerry> _ferry;
  int _place = -1;
  std::optional<Quat> _rest;  // the lever's rotation while the rope is locked
  Tween _swing;
};
