// Craftsmen at their work. The blacksmith also mends the hero's equipment.
#pragma once
#include "game/npcs/shopkeepers/shopkeeper.hpp"

class AnimatorEvents;
class AudioEffect;

// Added to the object of a shopkeeper: puts the repair of equipment on his list.
class Blacksmith : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  struct RepairEquipmentInteraction : Entity, IAdditionalInteraction {
    explicit RepairEquipmentInteraction(Blacksmith& smith) : Entity(&smith), Smith(smith) {}
    Ref<IInteractable> Interactable() override { return Smith._merchant; }
    LocString Name() const override { return {"Master", "Repair Equipment"}; }
    Task<Ptr<Sprite>> IconProvider() override;
    void Interact(PlayerInteractor&) override { Smith.OfferRepair().Detach(); }
    Blacksmith& Smith;
  };
  Task<> OfferRepair();

  Ref<Shopkeeper> _merchant;
  Ref<AnimatorEvents> _events;
  Ptr<AudioEffect> _hammerHit;
  SpokenLines _repairEnter{{{LocString("NPC Talks", "blacksmith repair - enter")}}};
  SpokenLines _repairExit{{{LocString("NPC Talks", "blacksmith repair - exit")}}};

  RepairEquipmentInteraction _repair{*this};
  bool _isOffering = false;
};

class Stonemason : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<AnimatorEvents> _events;
  Ptr<AudioEffect> _hammerHit, _hammerHitChisel;
};
