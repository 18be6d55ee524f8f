// Deletes a hero, and puts the new one of the same slot on his stands.
#include "engine/core/log.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/app/menu/menu.hpp"
#include "game/app/menu/ui_character_info.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/save/schema/storage.hpp"
#include "game/save/slots/slot_deletion.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/kit/windows/window_handlers.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/windows/progression/delete_confirmations.hpp"

static constexpr double DeletionPause = 0.5;  // the dialog fades out meanwhile

UiGroup& Menu::Buttons() const { return UiCanvas::Of(_playHolder->Tf())->Object().FindOrAdd<UiGroup>(); }

Task<> Menu::AskToDelete(size_t slot) {
  if (!Buttons().Interactable()) co_return;
  {
    // Nothing else can be begun until the new hero stands there: no choice, no import, and no second deletion.
    Buttons().SetInteractable(false);
    const Finally usable{[buttons = Ref<UiGroup>(&Buttons())] { buttons->SetInteractable(true); }};
    const auto question = co_await WindowManager::OpenWindowAsync(WindowHandlers::DeleteCharacterSlotConfirmation);
    if (!co_await question->WaitForResult(*Facade::Storage->CharacterStorage[slot])) co_return;
    co_await Wait::Seconds(DeletionPause, this);
    co_await Replace(slot);
  }
  for (auto button : {_applySelect, _play})
    if (button && button->Object().ActiveInTree()) WindowFocus::Give(&button->Object());
}

// Removes the hero from his stands first: nothing may show, or follow, a save that is being emptied.
Task<> Menu::Replace(size_t slot) {
  const Ref<CharacterStorage> hero = Facade::Storage->CharacterStorage[slot].Get();
  const bool isSelected = hero.Get() == &Facade::Storage->CurrentCharacterStorage();
  const bool hasPreview = !_slotIndicators.empty();
  if (hasPreview) ClearStand(slot);
  if (isSelected) {
    _heroReady = false;
    _currentCharacterInfo->Forget();
    TransformExtensions::DestroyAllChild(*_playerPosition);
    _loading->SetActive(!IsSelecting());
  }

  try {
    co_await DeleteCharacter(Facade::StorageFacade, hero);
  } catch (const std::exception& error) { Log::Exception(error); }  // the hero still exists, and is shown again
  if (!Alive()) co_return;

  const Task<> preview = hasPreview ? SpawnCharacter(slot) : Task<>();
  if (isSelected) co_await SpawnMainCharacter();
  _loading->SetActive(false);
  if (hasPreview) co_await preview;
  if (_selectUI->ActiveSelf()) UpdateCheck();
}
