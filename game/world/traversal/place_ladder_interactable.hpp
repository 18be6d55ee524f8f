// A place where a ladder is missing. The one that the hero carries here becomes one that he can climb, and back.
#pragma once
#include "game/world/carrying/carry_overhead_intractable.hpp"
#include "game/world/saved_flag.hpp"

class Ladder;

class CarryableLadder : public Component {};  // beside a CarryOverheadIntractable that is a ladder

// Its flag says that a ladder stands here. It also remembers which, so that this one doesn't lie at its first place
// too.
class PlaceLadderInteractable : public Mechanism, public SavedFlag, public ICarriedReceiver {
 public:
  PlaceLadderInteractable() : Mechanism({.FromStart = 1}) {}

  Task<> PutDown(Ref<Player> hero);
  Task<> PickUp(Ref<Player> hero);

  bool Takes(const CarryOverheadIntractable& carried) const override;
  bool CanInteract() const override;
  LocString Name() const override;
  Task<Ptr<Sprite>> IconProvider() override;

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Task<> Use(Ref<Player> hero) override { return Flag() ? PickUp(hero) : PutDown(hero); }
  ObservableProperty<::Guid>& CurrentLadderGuid() const;

  Ref<Ladder> _ladder;
};
