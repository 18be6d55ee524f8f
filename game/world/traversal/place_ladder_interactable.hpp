// A place where a ladder is missing. The hero can put a carried ladder here, climb it, and take it away again.
#pragma once
#include "game/world/carrying/carry_overhead_intractable.hpp"
#include "game/world/saved_flag.hpp"

class Ladder;

class CarryableLadder : public Component {};  // on the object of a CarryOverheadIntractable

// The flag says whether a ladder stands here. The save also contains which ladder it is, so that this ladder can lie at
// its original place again after the hero has taken it away.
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
