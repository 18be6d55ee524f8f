// The main menu: the hero on his stand, the choice among the four heroes, and the start of the game.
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
  static bool IsOpen();
  static bool IsHeroReady();
  static Task<std::string> PressPlay();  // for automated play: waits until a player could press it

  static void GoBack();  // closes a hero's open options, or leaves the choice of a hero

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

  // The choice of a hero: menu_selection.cpp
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

  // The start of the game: menu_play.cpp
  Task<> Play();
  Task<> StartGame();

  AssetReferenceScene _intermediateScene, _startScene;
  Ref<UiButton> _play, _changeCharacter, _applySelect, _settings;
  Ptr<AudioEffect> _loadingSfx;
  Ref<SceneObject> _progressHolder, _playHolder, _selectUI, _defaultCamera, _selectCamera, _musicPlayer;
  Ref<SceneObject> _loading;  // shown while the hero loads; the slots show copies of it
  AssetRef<Template> _playerPrefab;
  Ref<Transform> _playerPosition, _playerLoadingPosition;  // the hero's stand, and where he waits out of sight
  std::vector<Ref<Transform>> _slots;
  std::vector<AssetRef<Template>> _playerSlotPrefabs;
  Ref<UiRect> _checkmk, _characterInfoHolder;
  Ptr<Template> _characterInfoPrefab;
  Ref<UICharacterInfo> _currentCharacterInfo;

  Ref<CharacterStorage> _characterStorageToSelect;
  std::vector<Ref<SceneObject>> _slotIndicators;  // empty until the choice is first opened
  std::vector<Ref<UICharacterInfo>> _cards;       // of the heroes who stand in their slots
  std::vector<int> _previews;                     // counts up in each slot; a preview with an older number isn't shown
  std::vector<TimeSpan> _playedTimes;             // of each hero when he was put on his stand
  bool _heroReady = false;
};
