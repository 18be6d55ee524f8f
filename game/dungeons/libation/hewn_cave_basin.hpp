// A basin that the hero fills with water from the hydria. It stays full until the run ends.
#pragma once
#include <optional>

#include "engine/assets/template.hpp"
#include "game/world/carrying/carry_overhead_intractable.hpp"

class HewnCaveLibation;

class HewnCaveBasin : public SingleInteractable, public ICarriedReceiver {
 public:
  void Bind(HewnCaveLibation& rite, int index, bool isFilled);
  void Show(bool isFilled, bool isAnimated);

  bool Takes(const CarryOverheadIntractable& carried) const override;
  bool CanInteract() const override;
  LocString Name() const override { return {"Master", "Dungeon Libation Pour"}; }
  void Interact(IInteraction&, PlayerInteractor& interactor) override;
  void Describe(Fields& f) override;

 private:
  void Fill();

  Ref<Transform> _water;
  Ref<SceneObject> _glow;
  Ptr<Template> _splash;

  Ref<HewnCaveLibation> _rite;
  int _index = -1;
  std::optional<Vec3> _waterScale;
};
