// A showcase of creatures in three pages: choose one, change its look, watch it move.
#pragma once
#include <array>

#include "game/animation/appearance/accessory_manager.hpp"
#include "game/ui/creator/creator_camera.hpp"

class AnimationBoneWanderCorrection;
class SimpleSetParent;
class UiButton;
class UiImage;
class UiText;
class UiToggle;

struct CreatureGenderPair {
  std::vector<Ref<AccessoryManager>> Genders;  // the female or only model, then the male one if there is one
  Ref<SceneObject> AltColorPanel;              // replaces the shared picker of body colours
  std::vector<Color> AltButtonColors, SecondaryButtonColors;
  Ref<SceneObject> AltSecondaryColorPanel;  // a picker for clothes, which replaces the picker of skin tones
  std::vector<Color> AltSecondaryButtonColors;
  bool IsFirstMale = false;
  std::array<bool, 2> RagdollTriggered{};

  bool HasSecondModel() const { return Genders.size() > 1 && Genders[1]; }
  void Describe(Fields& f);
};

struct WeaponSets {
  Ref<SimpleSetParent> Spear, Shield, Staff, Sword01, Sword02;
  void Describe(Fields& f);
};

// Its buttons, toggles and sliders call it through CreatorControl. The second and the third page are in
// files of their own, simple_character_creator_look.cpp and simple_character_creator_moves.cpp.
class SimpleCharacterCreator : public Component {
 public:
  CreatorCamera Camera;
  AccessoryManager& Model() const { return *Creature().Genders.at(size_t(_activeCreatureSex)); }

  void ChangeMainPage(int direction);
  void ChangeToPage(int index);
  void ChangeCreature(int index);
  void ChangeGender(bool isFemale);
  void ChangeHeadTrack(bool looks) { _lookAtCamera = looks; }

  // The look.
  void RandomizeCharacter();
  void ButtonForwardCall(int index) { StepStyle(index, 1); }  // 0 is the hair, 1 the eyebrows, 2 the beard
  void ButtonBackwardCall(int index) { StepStyle(index, -1); }
  void ToggleColorPicker(int index);
  void TogglePaint();
  void SetBodyColorIndex(int index);
  void SetBodyColorIndexAbsolute(int index);  // `index` counts all material groups, painted and plain
  void SetSkinToneIndex(int index);
  void SetClothingColor(int index);
  void TurnOffClothing(int index);
  void TurnOnClothing();
  void SetHairColorIndex(int index);
  void SetEyeColorIndex(int index);
  void ChangeEyeProfile();

  // The moves.
  void PlayCharacterAnimation(int index);
  void PlayDemoAnimation(int index);
  void WarnRagdoll();
  void EnableRagdoll();  // also closes the page of moves for this model

  void OnFirstFrame() override;
  void OnFrame() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  enum Page { CreaturePage, LookPage, MovesPage };
  enum Picker { BodyPicker, SkinPicker, HairPicker, EyePicker };
  enum Label { HairLabel, EyebrowLabel, BeardLabel };
  static constexpr int PaintedGroups = 5;  // the first five material groups are painted; five plain ones follow

  const CreatureGenderPair& Creature() const { return _characters.at(size_t(_activeCharacterIndex)); }
  void ShowModel(int entry);
  void UpdateGenderButtons();

  bool IsMaleShown() const { return _activeCreatureSex == 1 || Creature().IsFirstMale; }
  void StepStyle(int label, int direction);
  void PopulateNames();
  void WriteBodyColor();
  void UpdateColorButtonColorFromMeshData();
  void UpdateColorPickerButtonColor(Picker picker, int colorIndex);
  void PaintPickers();
  void CloseColorPickers(Ref<SceneObject> doNotClose = nullptr);

  void DisplayWeaponSet(int index);
  void StopLookingAtCamera();

  std::vector<CreatureGenderPair> _characters;
  std::vector<Ref<UiButton>> _genderButtons, _pageButtons;  // the buttons female and male; the buttons back and forward
  std::vector<Ref<SceneObject>> _mainPanels, _colorPickers, _animationDemoButtons;
  std::vector<Ref<UiText>> _appDescriptions;
  std::vector<Ref<UiImage>> _colorPickerOpeners;
  Ref<UiImage> _secondaryBeastColorRep;
  std::vector<Color> _beastColors, _skinTones, _hairColors, _eyeColors;
  Ref<UiToggle> _lookAtToggle, _paintToggle, _gorgonEyeSwitch;
  Ref<SceneObject> _ragdollWarningUI;
  Ptr<EyeMaterialProfile> _normalEyeProfile, _gorgonEyeProfile;
  WeaponSets _weapons;
  int _gorgonCreature = 5;    // the only creature with a second kind of eyes
  int _headlongCreature = 7;  // the creature that stops looking at the camera when it plays Attack_01

  int _activeCharacterIndex = 0, _activeCreatureSex = 0, _onScreen = CreaturePage, _bodyColorIndex = 0;
  bool _lookAtCamera = true, _paintEnabled = false;
};
