#include "game/dungeons/tablets/dungeon_tablet_reading.hpp"

#include "engine/assets/asset_ref.hpp"
#include "engine/render/sprite.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/dialogue/dialogue_overlay.hpp"

bool DungeonTabletReading::IsOpen() const { return _token && _token->IsActive(); }

void DungeonTabletReading::Close() {
  if (auto token = std::exchange(_token, nullptr); token && token->IsActive()) token->Cancel();
}

Task<Ptr<Sprite>> DungeonTabletReading::IconProvider() {
  return AssetRef<Sprite>(IsOpen() ? "function_icon_gesture_tap" : "function_icon_exclamation").LoadSafe();
}

void DungeonTabletReading::Interact(IInteraction&, PlayerInteractor&) {
  if (IsOpen())
    Close();
  else if (CanRead())
    Begin();
}

Task<> DungeonTabletReading::Read() {
  if (!Facade::DialogueOverlay) co_return;
  const Ptr<DialogueToken> token = Facade::DialogueOverlay->ShowText(Title(), Text());
  _token = token;
  OnRead();
  InteractionsChanges.Raise(*this);     // its label is "Close" now
  co_await token->WaitForCompletion();  // the player may also close the box
  if (Alive()) InteractionsChanges.Raise(*this);
}
