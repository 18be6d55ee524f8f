#include "game/npcs/shopkeepers/npc_freight_master_dorion_in_settle.hpp"

#include "engine/data/types.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/items/storage/window_storage.hpp"

REGISTER_TYPE(Npc_FreightMaster_Dorion_InSettle);

void Npc_FreightMaster_Dorion_InSettle::OnCreated() {
  AllInteractions.insert(AllInteractions.begin(), this);
  Shopkeeper::OnCreated();
}

void Npc_FreightMaster_Dorion_InSettle::Interact(IInteraction& interaction, PlayerInteractor& interactor) {
  if (&interaction == this)
    OpenStorage(&interactor).Detach();
  else
    Shopkeeper::Interact(interaction, interactor);
}

Task<> Npc_FreightMaster_Dorion_InSettle::OpenStorage(Ref<PlayerInteractor> interactor) {
  _canInteract = false;
  const Finally free{[&] { _canInteract = true; }};
  const auto window = co_await WindowManager::CreateWindowAsync(WindowOf<Window_Storage>);
  if (Serves(interactor, *window)) co_await Attend(window);
}
