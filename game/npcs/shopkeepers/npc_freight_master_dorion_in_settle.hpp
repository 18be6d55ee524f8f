// Dorion in the village and the great city, where he keeps the storage that all heroes share.
#pragma once
#include "game/npcs/shopkeepers/shopkeeper.hpp"

// The object is also the first entry in his list of interactions, so the button of his dialogue box opens the storage.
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
