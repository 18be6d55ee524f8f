// The choice among the heroes of the four slots.
#include "engine/camera/camera.hpp"
#include "engine/core/log.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "engine/scene/scene.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/app/menu/menu.hpp"
#include "game/app/menu/ui_character_info.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/save/schema/storage.hpp"
#include "game/save/slots/storage_facade.hpp"
#include "game/save/slots/storage_progress_estimate.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/widgets/track_world_space_to_canvas_space.hpp"
#include "game/ui/kit/windows/window_focus.hpp"

// Decides whether the hero's local save or his cloud copy counts. The start of the game does this only for the selected
// hero, and another device may have played any hero since.
static Task<> ResolveCloudCopy(size_t slot) {
  try {
    const Ref<ICloudAutoSaver> cloud = Facade::StorageFacade->CharacterStorage.at(slot).CloudAutoSaver;
    if (!cloud->IsSavesResolved()) co_await Wait::Seconds(0.25, cloud, Clock::Unscaled);
    co_await cloud->ResolveGameOpen();
  } catch (const std::exception& error) {
    Log::Info("resolving cloud storage EXCEPTION: {}", slot);
    Log::Exception(error);
  }
}

Task<> Menu::OpenSelection() {
  ShowView(true);
  InitializeAdditionalCharacters();
  constexpr double CameraArrives = 0.6;  // heroes may take longer to appear, but those who are there can be chosen
  co_await Wait::Seconds(CameraArrives, this);
  if (!IsSelecting()) co_return;  // the player has gone back meanwhile
  _selectUI->SetActive(true);
  UpdateCheck();
  WindowFocus::Give(&_applySelect->Object());
}

Task<> Menu::ApplySelection() {
  Facade::Storage->SelectCharacter(*_characterStorageToSelect);
  ShowView(false);
  _loading->SetActive(true);
  co_await SpawnMainCharacter();
  _loading->SetActive(false);
  ShowPlay();
}

bool Menu::IsSelecting() const { return _selectCamera->ActiveSelf(); }

void Menu::StepBack() {
  if (!Buttons().Interactable()) return;
  for (auto card : Scenes::FindAll<UICharacterInfo>())
    if (card->TryCloseOptions()) return;
  if (!IsSelecting()) return;
  _characterStorageToSelect = &Facade::Storage->CurrentCharacterStorage();
  ApplySelection().Detach();
}

void Menu::InitializeAdditionalCharacters() {
  if (!_slotIndicators.empty()) {
    for (size_t slot = 0; slot < _slots.size(); ++slot) ShowNews(slot).Detach();
    return;
  }
  for (auto stand : _slots) {
    SceneObject& indicator = Clone(*_loading, Place::Under(*_loading->Tf().Parent()));
    indicator.SetActive(true);
    auto& tracker = indicator.Add<TrackWorldSpaceToCanvasSpace>();
    tracker.TrackSource = stand;
    tracker.WorldSpaceOffset = {0, 1.5f, 0};
    tracker.OnFrame();  // otherwise it would be seen in the place of the original for one frame
    _slotIndicators.push_back(&indicator);
  }
  _cards.resize(_slots.size());
  _previews.resize(_slots.size());
  _playedTimes.resize(_slots.size());
  for (size_t slot = 0; slot < _slots.size(); ++slot) SpawnCharacter(slot).Detach();  // the cloud may be slow
}

// Called when the choice is opened again: replaces the hero's preview if another device has played him meanwhile. The
// menu may stay open for days.
Task<> Menu::ShowNews(size_t slot) {
  const int preview = _previews[slot];
  co_await ResolveCloudCopy(slot);
  if (!Alive() || preview != _previews[slot]) co_return;
  if (StorageProgressEstimate::GetTotalPlayTime(*Facade::Storage->CharacterStorage[slot]) == _playedTimes[slot])
    co_return;
  ClearStand(slot);
  co_await SpawnCharacter(slot);
}

void Menu::ClearStand(size_t slot) {
  ++_previews[slot];
  TransformExtensions::DestroyAllChild(*_slots[slot]);
  if (auto card = std::exchange(_cards[slot], nullptr)) card->Object().Destroy();
  _slotIndicators[slot]->SetActive(true);
}

Task<> Menu::SpawnCharacter(size_t slot) {
  const int preview = ++_previews[slot];
  co_await ResolveCloudCopy(slot);
  if (!Alive()) co_return;
  const Ptr<CharacterStorage> character = Facade::Storage->CharacterStorage.at(slot);
  const Ptr<Template> model = co_await _playerSlotPrefabs[slot].LoadSafe();
  if (!Alive() || preview != _previews[slot]) co_return;
  _playedTimes[slot] = StorageProgressEstimate::GetTotalPlayTime(*character);
  const Ref<SceneObject> hero = &Clone(model->Root(), Place::Under(*_slots[slot]), [&](SceneObject& copy) {
    copy.Find<PlayerEquipment>()->SetCharacterStorage(*character);
  });

  const auto equipment = hero->Find<PlayerEquipment>();
  co_await Wait::Until(hero, [&] { return equipment->IsInitialized(); });
  for (auto* arm : equipment->HeroWeaponSlots()) arm->Deactivator.Activate("menu-slots");

  const Ref<UICharacterInfo> card =
      &Clone(*_characterInfoPrefab->Get<UICharacterInfo>(), Place::Under(*_characterInfoHolder));
  card->Find<UiButton>()->Clicked.Add(this, [this, character] { Choose(*character); });  // this button covers the hero
  card->Tf().SetSiblingIndex(
      int(std::ranges::count_if(_cards | std::views::take(slot), &Ref<UICharacterInfo>::operator bool)));
  card->Initialize(*character, hero, {this, [this, slot] { AskToDelete(slot).Detach(); }});
  _cards[slot] = card;
  LinkCards();
  _slotIndicators[slot]->SetActive(false);
  if (_selectUI->ActiveSelf()) UpdateCheck();
}

void Menu::Choose(CharacterStorage& character) {
  _characterStorageToSelect = &character;
  UpdateCheck();
}

// The focus of a gamepad moves from hero to hero, and from each of them down to "Select".
void Menu::LinkCards() {
  std::vector<Ref<UiSelectable>> heroes{nullptr};
  for (const auto& card : _cards)
    if (card) heroes.push_back(card->Find<UiButton>());
  heroes.push_back(nullptr);
  for (size_t i = 1; i + 1 < heroes.size(); ++i)
    heroes[i]->Find<UICharacterInfo>()->Link(heroes[i - 1], heroes[i + 1], _applySelect);
}

void Menu::UpdateCheck() {
  _checkmk->Object().SetActive(false);
  for (size_t slot = 0; slot < _slots.size(); ++slot) {
    const auto equipment = _slots[slot]->FindBelow<PlayerEquipment>();
    if (!equipment || &equipment->CharacterStorage() != _characterStorageToSelect.Get()) continue;
    if (_cards[slot]) _applySelect->Navigate(UiSelectable::Links{.Up = _cards[slot]->Find<UiButton>()});
    const Vec3 place = Camera::Main()->ToScreen(equipment->Find<SphereCollider>()->WorldBounds().Center());
    _checkmk->SetPosition({place.X, place.Y, 0});
    _checkmk->Object().SetActive(true);
    return;
  }
}
