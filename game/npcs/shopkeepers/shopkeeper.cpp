#include "game/npcs/shopkeepers/shopkeeper.hpp"

#include "engine/assets/asset_ref.hpp"
#include "engine/core/wait.hpp"
#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/windows/dialogue/dialogue_overlay.hpp"

REGISTER_TYPE(Shopkeeper);

void Shopkeeper::Describe(Fields& f) {
  f("name", _name, Fill::Required);
  f("role", _role);
  f("enterDialogueLine", _enterDialogueLine.Entries);
  f("exitDialogueLine", _exitDialogueLine.Entries);
}

void Shopkeeper::Validate(Checker& check) const {
  if (!Object().InScene()) return;  // a template may leave the lines to those that extend it
  check.Expect(!_enterDialogueLine.Entries.empty(), "has no enterDialogueLine: he greets with an empty box");
  check.Expect(!_exitDialogueLine.Entries.empty(), "has no exitDialogueLine: he takes leave with an empty box");
}

Task<Ptr<Sprite>> Shopkeeper::IconProvider() { return AssetRef<Sprite>("function_icon_tag").LoadSafe(); }
Vec3 Shopkeeper::WorldPosition() const { return Tf().Position(); }

void Shopkeeper::OnDestroyed() {
  if (const auto line = DialogueToken::Of(this)) line->Hide();
  MapPins::Remove(this);
}

Ptr<DialogueToken> Shopkeeper::Say(DialogueEntry line, Ref<IInteraction> next) {
  return Facade::DialogueOverlay->Show(this, std::move(line), {.NextDialogueInteraction = next});
}

bool Shopkeeper::EndLine() {
  const auto line = DialogueToken::Of(this);
  return line && line->TryEnd();
}

void Shopkeeper::Detected(PlayerInteractor& playerInteractor) {
  if (const auto line = DialogueToken::Of(this); line && line->TryContinue()) return;
  InteractableDetected.RaiseGuarded(playerInteractor);
  if (ShowDialogOnDetected && !EnemyClass::IsHunted(playerInteractor.Player())) Say(Pick(_enterDialogueLine));
}

void Shopkeeper::Lost(PlayerInteractor& playerInteractor) {
  if (const auto line = DialogueToken::Of(this)) line->Hide();
  InteractableLost.RaiseGuarded(playerInteractor);
}

void Shopkeeper::Interact(IInteraction& interaction, PlayerInteractor& interactor) {
  if (_isBusy) return;
  RunAdditional(As<IAdditionalInteraction>(&interaction), &interactor).Detach();
}

Task<> Shopkeeper::RunAdditional(Ref<IAdditionalInteraction> interaction, Ref<PlayerInteractor> interactor) {
  constexpr double BusySeconds = 1;
  _isBusy = true;
  const Finally free{[&] { _isBusy = false; }};
  if (interaction) interaction->Interact(*interactor);
  co_await Wait::Seconds(BusySeconds, this);
}

bool Shopkeeper::Serves(Ref<PlayerInteractor> interactor, WindowBase& window) {
  const bool isNear = Alive() && interactor && Contains(interactor->DetectedInteractables(), Ref<IInteractable>(this));
  const bool isWanted = isNear && !_isAttending;
  if (!isWanted) window.Object().Destroy();
  return isWanted;
}

Task<> Shopkeeper::Attend(Ref<WindowBase> window) {
  _isAttending = true;
  const Finally done{[&] { _isAttending = false; }};
  window->Open();
  co_await window->WaitForClosed();
  if (Alive()) Say(Pick(_exitDialogueLine));
}
