// The card of a dungeon's floor: whether it is open, its stars of this week, and its bounty.
#pragma once
#include <vector>

#include "engine/core/event.hpp"
#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"

class AudioEffect;
class DungeonLevelSettings;
class DungeonSettings;
class Sprite;
class UILocalizedLabel;
class UiButton;
class UiGraphic;
class UiImage;

class UIDungeonLevelPresenter : public Component {
 public:
  Event<UIDungeonLevelPresenter&> Clicked, ChestClicked, LockedClicked;

  void Initialize(Ref<DungeonLevelSettings> floor);
  void RefreshBounty();
  void SetSelected(bool selected);

  Ref<DungeonLevelSettings> Floor() const { return _dungeonLevelSettings; }
  bool IsUnlocked() const { return _isUnlocked; }
  UiButton& Face() const { return *_button; }
  Ref<UiButton> Chest() const { return _chestButton; }

  // The number of a floor's last stage, and whether the hero may enter a stage this week.
  static int LastStageOf(Ref<DungeonSettings> dungeon, int floor);
  static bool IsStageUnlocked(Ref<DungeonSettings> dungeon, int floor, int stage);

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void ApplyLook(Color tint, Ptr<Sprite> image);
  Task<> ShowImage();
  void Press();

  Ref<UiButton> _button, _chestButton;
  Ref<UILocalizedLabel> _number, _counter;
  Ref<UiImage> _mainImage;
  std::vector<Ref<UiGraphic>> _images;  // tinted with the floor's colour
  Ref<UiGraphic> _border, _pattern;
  float _borderAlpha = 1, _patternAlpha = 1;
  std::vector<Ref<SceneObject>> _locked, _unlocked, _selection;
  Ptr<AudioEffect> _lockedSfx;
  Ref<SceneObject> _chestToCollect, _chestCollected, _chestAllCollected, _allCollectedMark, _counterHolder;

  Ref<DungeonLevelSettings> _dungeonLevelSettings;
  bool _isUnlocked = false;
};
