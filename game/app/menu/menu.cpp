#include "game/app/menu/menu.hpp"

#include "engine/camera/camera.hpp"
#include "engine/core/log.hpp"
#include "engine/core/start_up.hpp"
#include "engine/core/task_groups.hpp"
#include "engine/data/checker.hpp"
#include "engine/scene/scene.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/app/menu/ui_character_info.hpp"
#include "game/app/shaders/shader_warmup.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/dungeons/launcher/dungeon_mode_launcher.hpp"
#include "game/save/schema/storage.hpp"
#include "game/save/slots/save_slots.hpp"
#include "game/save/slots/storage_facade.hpp"
#include "game/services/facade.hpp"
#include "game/services/online/store_prompts.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"

class Window_Settings;

REGISTER_TYPE(Menu);

namespace {
Ref<Menu> openMenu;
bool gameOpenCached = false;
START_UP(ResetStatics, [] { gameOpenCached = false; });

void CountSessionOnce() {
  if (!std::exchange(gameOpenCached, true))
    Facade::Storage->SharedStorage->PlayerCache.FirstGameOpenCache.Sessions += 1;
}

bool IsGameStarting() { return Scenes::Find("Boot") || Scenes::Find("Logo"); }  // the menu opens after these scenes

// Loads the cloud copies that are already known to be newer. They can't replace a save that is being played.
Task<> TakeWhatTheCloudHasMore() {
  const Ref<StorageFacade> slots = Facade::StorageFacade;
  for (size_t i = 0; i < slots->CloudAutoSavers.size(); ++i)
    if (slots->CloudAutoSavers[i]->IsBehind()) co_await slots->CloudAutoSavers[i]->TakeNews();
}

void LetKeysNavigate(bool navigate) {
  if (auto* events = UiEvents::Current()) events->Navigates = navigate;
}
}  // namespace

bool Menu::IsOpen() { return bool(openMenu); }
bool Menu::IsHeroReady() { return openMenu && openMenu->_heroReady; }

void Menu::GoBack() {
  if (openMenu) openMenu->StepBack();
}

Task<std::string> Menu::PressPlay() {
  while (IsGameStarting()) co_await Wait::NextFrame();
  const Ref<Menu> menu = openMenu;
  if (!menu) throw std::logic_error("the main menu is not open");
  while (menu && !(menu->_playHolder->ActiveInTree() && menu->_play->Interactable())) co_await Wait::NextFrame();
  if (!menu) throw std::logic_error("the main menu closed before Play was ready");
  menu->_play->Clicked.Raise();
  co_return "pressed Play";
}

void Menu::OnCreated() {
  Log::Info("Menu Awake...");
  openMenu = this;
  if (Facade::DungeonMode) Facade::DungeonMode->Abandon();
  for (auto saver : Facade::StorageFacade->CloudAutoSavers) saver->SetInPlay(false);
  LetKeysNavigate(true);

  ShowView(false);
  _characterStorageToSelect = &Facade::Storage->CurrentCharacterStorage();
  _changeCharacter->Clicked.Add(this, &Menu::OpenSelection);
  _applySelect->Clicked.Add(this, &Menu::ApplySelection);
  _play->Clicked.Add(this, &Menu::Play);
  _settings->Clicked.Add(this, [] { WindowManager::OpenWindowAsync(WindowOf<Window_Settings>).Detach(); });
  StartUp().Detach();
}

void Menu::OnDestroyed() { LetKeysNavigate(false); }

Task<> Menu::StartUp() {
  co_await Wait::FrameEnd(this);  // by then the camera is in place
  AlignWithHeroStand(_loading->Tf());
  co_await Facade::InAppUpdateProvider->CheckForUpdatesAndRestart();
  CountSessionOnce();
  co_await ShaderWarmup::PrepareAsync();

  TransformExtensions::DestroyAllChild(*_characterInfoHolder);
  constexpr double LongestWait = 5;
  co_await AnsweredWithin(TakeWhatTheCloudHasMore(), LongestWait, Clock::Unscaled);
  if (!Alive()) co_return;
  co_await SpawnMainCharacter();
  _loading->SetActive(false);
  co_await ShaderWarmup::WarmUpMenuAsync(&_progressHolder->Tf());
  ShowPlay();
  AlignWithHeroStand(_currentCharacterInfo->Tf());
}

void Menu::ShowView(bool selection) {  // the callers show the buttons of the view later
  _defaultCamera->SetActive(!selection);
  _selectCamera->SetActive(selection);
  _playHolder->SetActive(false);
  _selectUI->SetActive(false);
  _checkmk->Object().SetActive(false);
  _characterInfoHolder->Object().SetActive(selection);
}

void Menu::ShowPlay() {
  _playHolder->SetActive(true);
  WindowFocus::Give(&_play->Object());
}

void Menu::AlignWithHeroStand(Transform& what) const {
  const Vec3 place = what.Position();
  what.SetPosition({Camera::Main()->ToScreen(_playerPosition->Position()).X, place.Y, place.Z});
}

void Menu::Describe(Fields& f) {
  constexpr Fill Needed = Fill::Required;
  f("intermediateScene", _intermediateScene);
  f("startScene", _startScene);
  f("loadingSfx", _loadingSfx);
  f("play", _play, Needed);
  f("changeCharacter", _changeCharacter, Needed);
  f("applySelect", _applySelect, Needed);
  f("settings", _settings, Needed);
  f("progressHolder", _progressHolder, Needed);
  f("playHolder", _playHolder, Needed);
  f("selectUI", _selectUI, Needed);
  f("defaultCamera", _defaultCamera, Needed);
  f("selectCamera", _selectCamera, Needed);
  f("musicPlayer", _musicPlayer, Needed);
  f("loading", _loading, Needed);
  f("playerPrefab", _playerPrefab);
  f("playerPosition", _playerPosition, Needed);
  f("playerLoadingPosition", _playerLoadingPosition, Needed);
  f("slots", _slots);
  f("playerSlotPrefabs", _playerSlotPrefabs);
  f("checkmk", _checkmk, Needed);
  f("characterInfoHolder", _characterInfoHolder, Needed);
  f("characterInfoPrefab", _characterInfoPrefab, Needed);
  f("currentCharacterInfo", _currentCharacterInfo, Needed);
}

void Menu::Validate(Checker& check) const {
  check.Expect(_slots.size() == SaveSlots::HeroCount && _playerSlotPrefabs.size() == SaveSlots::HeroCount,
               "needs a stand and a template for each hero");
}
