// The main menu: the hero on his stand, the choice among the four, and the way into the world.
#pragma once
#include <string>
#include <vector>

#include "game/app/streaming/asset_reference_scene.hpp"

class AudioEffect;
class ITransitionResult;
class Player;
class UICharacterInfo;
class UiButton;
class UiGroup;
class UiRect;
struct CharacterStorage;

class Menu : public Component {
 public:
  // For automated play.
  static bool IsOpen();
  static bool IsHeroReady();
  static Task<std::string> PressPlay();  // as soon as a player could

  static void GoBack();  // closes a hero's options, or leaves the choice among them

  void OnCreated() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  Task<> StartUp();
  void ShowView(bool selection);
  void ShowPlay();
  void AlignWithHeroStand(Transform& what) const;

  // The selected hero: menu_hero.cpp
  Task<> SpawnMainCharacter();

  // The choice: menu_selection.cpp
  Task<> OpenSelection();
  Task<> ApplySelection();
  void StepBack();
  bool IsSelecting() const;
  void InitializeAdditionalCharacters();
  Task<> SpawnCharacter(size_t slot);
  Task<> ShowNews(size_t slot);
  void ClearStand(size_t slot);
  void Choose(CharacterStorage& character);
  void UpdateCheck();
  void LinkCards();

  // menu_deletion.cpp
  Task<> AskToDelete(size_t slot);
  Task<> Replace(size_t slot);
  UiGroup& Buttons() const;  // of both views

  // Into the world: menu_play.cpp
  Task<> Play();
  Task<> StartGame();

  AssetReferenceScene _intermediateScene, _startScene;
  Ref<UiButton> _play, _changeCharacter, _applySelect, _settings;
  Ptr<AudioEffect> _loadingSfx;
  Ref<SceneObject> _progressHolder, _playHolder, _selectUI, _defaultCamera, _selectCamera, _musicPlayer;
  Ref<SceneObject> _loading;  // shown while the hero loads; the slots show copies of it
  AssetRef<Template> _playerPrefab;
  Ref<Transform> _playerPosition, _playerLoadingPosition;  // his stand, and where he waits out of sight
  std::vector<Ref<Transform>> _slots;
  std::vector<AssetRef<Template>> _playerSlotPrefabs;
  Ref<UiRect> _checkmk, _characterInfoHolder;
  Ptr<Template> _characterInfoPrefab;
  Ref<UICharacterInfo> _currentCharacterInfo;

  Ref<CharacterStorage> _characterStorageToSelect;
  std::vector<Ref<SceneObject>> _slotIndicators;  // none before the choice has been opened
  std::vector<Ref<UICharacterInfo>> _cards;       // of the heroes who stand in their slots
  std::vector<int> _previews;                     // how many were begun in each slot: only the last one comes
  std::vector<TimeSpan> _playedTimes;             // of the heroes as they are shown
  bool _heroReady = false;
};
