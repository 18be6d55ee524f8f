// Dorion in the settlement, who keeps the storage of all heroes.
#pragma once
#include "game/npcs/shopkeepers/shopkeeper.hpp"

// He is his own first interaction, so the button of his dialogue box leads on to the storage.
class Npc_FreightMaster_Dorion_InSettle : public Shopkeeper, public IInteraction {
 public:
  Ref<IInteractable> Interactable() override { return this; }
  LocString Name() const override { return {"Master", "Store"}; }
  Task<Ptr<Sprite>> IconProvider() override { return Shopkeeper::IconProvider(); }
  void Interact(IInteraction& interaction, PlayerInteractor& interactor) override;

  void OnCreated() override;

 private:
  DialogueEntry Pick(SpokenLines& lines) const override { return lines.Any(); }
  Task<> OpenStorage(Ref<PlayerInteractor> interactor);
};
