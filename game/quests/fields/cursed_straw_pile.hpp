// The place above Kostas's field where the straw is burnt. It shows one more bundle for each that the hero brings, and
// all burn when he lights one of them.
#pragma once
#include <vector>

#include "game/quests/fields/delivery_place.hpp"

class Burnable;
class GenericPlayerTrigger;
struct CursedStrawField;

class CursedStrawPile : public DeliveryPlace {
 public:
  bool CanInteract() const override;
  bool Takes(const CarryOverheadIntractable& carried) const override;

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  static CursedStrawField& Curse();
  Task<> Use(Ref<Player> hero) override;
  void UpdateStates() const;
  bool TryReopenCollecting() const;
  void TellToCollect() const;

  void SpreadFire(Ref<Burnable> from);
  Task<> IgniteDelayed(Ref<Burnable> bundle);
  void TryCompleteQuest();

  std::vector<Ref<Burnable>> _burnables;  // as many as there are bundles to bring
  Ref<GenericPlayerTrigger> _trigger;
};
