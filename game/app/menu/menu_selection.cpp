// The choice among the heroes of the four slots.
#include "engine/camera/camera.hpp"
#include "engine/core/log.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "engine/scene/scene.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/app/menu/menu.hpp"
#include "game/app/menu/ui_character_info.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/save/schema/storage.hpp"
#include "game/save/slots/storage_facade.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/widgets/track_world_space_to_canvas_space.hpp"
#include "game/ui/kit/windows/window_focus.hpp"

// The start-up has done so only for the selected hero, and another device may have played him since.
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
  co_await InitializeAdditionalCharacters();
  co_await Wait::Seconds(0.6, this);  // the camera arrives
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

void Menu::StepBack() {
  for (auto card : Scenes::FindAll<UICharacterInfo>())
    if (card->TryCloseOptions()) return;
  if (!_selectUI->ActiveInTree()) return;
  _characterStorageToSelect = &Facade::Storage->CurrentCharacterStorage();
  ApplySelection().Detach();
}

Task<> Menu::InitializeAdditionalCharacters() {
  if (_additionalCharactersSpawned) co_return;
  for (auto stand : _slots) {
    SceneObject& indicator = Clone(*_loading, Place::Under(*_loading->Tf().Parent()));
    indicator.SetActive(true);
    auto& tracker = indicator.Add<TrackWorldSpaceToCanvasSpace>();
    tracker.TrackSource = stand;
    tracker.WorldSpaceOffset = {0, 1.5f, 0};
    _slotIndicators.push_back(&indicator);
  }
  for (size_t slot = 0; slot < _slots.size(); ++slot) co_await SpawnCharacter(slot);
  _additionalCharactersSpawned = true;
}

Task<> Menu::SpawnCharacter(size_t slot) {
  co_await ResolveCloudCopy(slot);
  const Ptr<CharacterStorage> character = Facade::Storage->CharacterStorage.at(slot);
  TransformExtensions::DestroyAllChild(*_slots[slot]);
  const Ptr<Template> model = co_await _playerSlotPrefabs[slot].LoadSafe();
  const Ref<SceneObject> preview = &Clone(model->Root(), Place::Under(*_slots[slot]), [&](SceneObject& copy) {
    copy.Find<PlayerEquipment>()->SetCharacterStorage(*character);
  });

  const auto equipment = preview->Find<PlayerEquipment>();
  co_await Wait::Until(preview, [&] { return equipment->IsInitialized(); });
  for (auto* arm : equipment->HeroWeaponSlots()) arm->Deactivator.Activate("menu-slots");

  const Ref<UICharacterInfo> card =
      &Clone(*_characterInfoPrefab->Get<UICharacterInfo>(), Place::Under(*_characterInfoHolder));
  card->Find<UiButton>()->Clicked.Add(this, [this, character] { Choose(*character); });  // it reaches over the hero
  card->Initialize(*character, preview, {this, [this, card, slot] {
                                           if (card) card->Object().Destroy();
                                           SpawnCharacter(slot).Detach();
                                           SpawnMainCharacter().Detach();
                                         }});
  _slotIndicators[slot]->SetActive(false);
}

void Menu::Choose(CharacterStorage& character) {
  _characterStorageToSelect = &character;
  UpdateCheck();
}

void Menu::UpdateCheck() {
  _checkmk->Object().SetActive(false);
  for (auto stand : _slots) {
    const auto equipment = stand->FindBelow<PlayerEquipment>();
    if (!equipment || &equipment->CharacterStorage() != _characterStorageToSelect.Get()) continue;
    const Vec3 place = Camera::Main()->ToScreen(equipment->Find<SphereCollider>()->WorldBounds().Center());
    _checkmk->SetPosition({place.X, place.Y, 0});
    _checkmk->Object().SetActive(true);
    return;
  }
}
