/*
 * Fills a hero's card from his save and keeps it over his model on the screen. Initialize stores
 * the hero and his collider, Follow subscribes to his experience and two balances, and a change of
 * one of these runs Refresh, which rewrites the card. OnLateFrame moves the card independently of
 * that. The buttons open the options and report the wish to delete through a callback; the card
 * deletes nothing itself.
 */
#include "game/app/menu/ui_character_info.hpp"

#include "engine/camera/camera.hpp"
#include "engine/data/types.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/save/schema/storage.hpp"
#include "game/save/slots/slot_deletion.hpp"
#include "game/save/slots/storage_facade.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(UICharacterInfo);

// A balance of 0 hides the whole line. A card without the line is skipped, but one that has the
// line must have the label too, because the label isn't tested.
static void ShowMoney(Ref<SceneObject> line, Ref<UILocalizedLabel> label, const CurrencyAccount& account) {
  if (!line) return;
  std::string amount;
  AppendNumber(amount, account.Amount.Value().ToDouble(), "n0");
  label->SetText(amount);
  line->SetActive(account.Amount.Value() > 0);
}

void UICharacterInfo::Initialize(CharacterStorage& character, Ref<SceneObject> characterInstance,
                                 Callback<void()> onDeletionWanted) {
  _character = &character;
  _characterCollider = characterInstance ? characterInstance->Find<SphereCollider>() : nullptr;
  _onDeletionWanted = std::move(onDeletionWanted);
  // Options left open for the previous hero are closed at once, without the animation.
  if (_manageOptions) _manageOptions->SetActive(false);
  Object().SetActive(true);
  Follow();
  OnLateFrame();  // a new card would be seen in the middle of the screen for one frame
}

// Clearing comes first, so that a second Initialize doesn't leave the card refreshing for the
// previous hero as well.
void UICharacterInfo::Follow() {
  _bindings.clear();
  auto watch = [this](IObservableProperty<>& value) {
    _bindings.push_back(value.ValueChanged.Subscribe(this, [this](IObservableProperty<>&) { Refresh(); }));
  };
  watch(_character->Progress.Player.Level.Experience);
  watch(_character->Wallet[CurrencyType::Gold].Amount);
  watch(_character->Wallet[CurrencyType::Crystal].Amount);
  Refresh();
}

void UICharacterInfo::OnCreated() {
  if (_manage) _manage->Clicked.Add(this, &UICharacterInfo::ToggleManageOptions);
  // The callback is read at the click, so one handler serves each later Initialize.
  if (_delete) _delete->Clicked.Add(this, [this] { _onDeletionWanted(); });
}

// The button stays disabled while an animation runs, so that a second click can't start the
// opposite one. TryCloseOptions reads the same state.
Task<> UICharacterInfo::ToggleManageOptions() {
  _manage->SetInteractable(false);
  if (_manageOptions->ActiveSelf()) {
    co_await UITweenExtensions::ExitAnimations(*_manageOptions);
    // The card may have been destroyed during the animation.
    if (!_manageOptions) co_return;
    auto* events = UiEvents::Current();
    // The focus must leave the delete button before it is hidden, or a gamepad would be left on an
    // invisible button.
    if (events && events->Selected() == &_delete->Object()) events->Select(&_manage->Object());
    _manageOptions->SetActive(false);
  } else {
    _manageOptions->SetActive(true);
    co_await UITweenExtensions::EnterAnimations(*_manageOptions);
  }
  if (_manage) _manage->SetInteractable(true);
}

// Up leads from the hero to the manage button and on to the delete button, and Down leads back the
// same way. Needs a card that has both buttons.
void UICharacterInfo::Link(Ref<UiSelectable> left, Ref<UiSelectable> right, Ref<UiSelectable> down) {
  using Links = UiSelectable::Links;
  const auto hero = Find<UiButton>();
  hero->Navigate(Links{.Left = left, .Up = _manage, .Right = right, .Down = down});
  _manage->Navigate(Links{.Left = left, .Up = _delete, .Right = right, .Down = hero});
  _delete->Navigate(Links{.Down = _manage});
}

// Also returns true while an animation runs, without starting another, so that the caller treats
// the step back as used up.
bool UICharacterInfo::TryCloseOptions() {
  if (!_manageOptions || !_manageOptions->ActiveSelf()) return false;
  if (_manage->Interactable()) ToggleManageOptions().Detach();
  return true;
}

void UICharacterInfo::Forget() {
  _bindings.clear();
  Object().SetActive(false);
}

void UICharacterInfo::Refresh() {
  const ExperienceLevel& level = _character->Progress.Player.Level;
  _level->Subscribe(LocString("Master", "player-level", level.Level(), level.MaxLevelInCurrentAscending()));
  ShowMoney(_goldContent, _gold, _character->Wallet[CurrencyType::Gold]);
  ShowMoney(_gemsContent, _gems, _character->Wallet[CurrencyType::Crystal]);

  // A hero whose save can't be read would look like a new one, and a player who deletes him would lose the real hero.
  const bool isUnreadable =
      !Facade::StorageFacade->SlotOf(*_character).LocalAutoSaver->IsEnabled && !IsBeingDeleted(*_character);
  _level->Object().SetActive(!isUnreadable);
  _unreadable->SetActive(isUnreadable);

  const PlayerRecord& record = _character->Progress.Player;
  // The notice is for a replacement save whose hero hasn't spawned yet.
  _damaged->SetActive(record.ReplacesDamagedSave && record.TotalSpawnCount == 0);
}

// Without a collider or a camera the card stays where it is.
void UICharacterInfo::OnLateFrame() {
  const auto camera = Camera::Main();
  if (!_characterCollider || !camera) return;
  const Vec3 place = camera->ToScreen(_characterCollider->WorldBounds().Center());
  Tf().SetPosition({place.X, place.Y, 0});
}

void UICharacterInfo::Describe(Fields& f) {
  f("level", _level, Fill::Required);
  f("unreadable", _unreadable, Fill::Required);
  f("damaged", _damaged, Fill::Required);
  f("gold", _gold);
  f("goldContent", _goldContent);
  f("gems", _gems);
  f("gemsContent", _gemsContent);
  f("manage", _manage);
  f("manageOptions", _manageOptions);
  f("delete", _delete);
}
