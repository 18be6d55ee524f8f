// The pages of the character creator, and the choice of the model.
#include "game/ui/creator/simple_character_creator.hpp"

#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/animation/appearance/simple_set_parent.hpp"
#include "game/animation/corrections/simple_head_track.hpp"

REGISTER_TYPE(SimpleCharacterCreator);

// Runs when the first model has been created and has chosen its look.
void SimpleCharacterCreator::OnFirstFrame() {
  PaintPickers();
  PopulateNames();
  CloseColorPickers();
  UpdateColorButtonColorFromMeshData();
  ChangeToPage(CreaturePage);
}

// The head tracker is looked up on each frame because Model() changes with the creature and the
// sex.
void SimpleCharacterCreator::OnFrame() {
  Camera.UpdateCameraPosition(_activeCharacterIndex);
  if (const auto head = Model().Find<SimpleHeadTrack>()) {
    head->Target = Camera.MyCamera;
    head->IsEnabled = _lookAtCamera;
  }
  if (Camera.UpdateMouseDrag()) CloseColorPickers();
}

// A step past either end stays on the page: from MovesPage, 2 + 1 = 3 is out of range, so page 2
// is opened again, which also restarts its demo.
void SimpleCharacterCreator::ChangeMainPage(int direction) {
  const int target = _onScreen + direction;
  ChangeToPage(target >= CreaturePage && target <= MovesPage ? target : _onScreen);
}

void SimpleCharacterCreator::ChangeToPage(int index) {
  // The page of moves stays shut for a model whose ragdoll has been triggered. The flag is kept
  // for each creature and sex, so other models can still open it.
  if (index == MovesPage && Creature().RagdollTriggered[size_t(_activeCreatureSex)]) return;
  _onScreen = index;
  for (int page = 0; page < int(_mainPanels.size()); ++page) _mainPanels[size_t(page)]->SetActive(page == index);
  UpdateGenderButtons();
  _pageButtons.at(0)->SetInteractable(index != CreaturePage);
  _pageButtons.at(1)->SetInteractable(index != MovesPage);
  // Each page starts from the same state: no weapon, no ragdoll warning, and the buttons that
  // choose a weapon.
  PlayDemoAnimation(0);
}

// Hides the buttons if there is nothing to choose, and disables the one whose model is already
// shown.
void SimpleCharacterCreator::UpdateGenderButtons() {
  for (int entry = 0; entry < int(_genderButtons.size()); ++entry) {
    UiButton& button = *_genderButtons[size_t(entry)];
    button.Object().SetActive(Creature().HasSecondModel());
    button.SetInteractable(entry != _activeCreatureSex);
  }
}

void SimpleCharacterCreator::ChangeCreature(int index) {
  // A second click on the shown creature works as the button forward.
  if (index == _activeCharacterIndex) {
    ChangeMainPage(1);
    return;
  }
  // Checked before anything changes, so a bad index leaves the current model on show.
  if (index < 0 || index >= int(_characters.size())) throw std::out_of_range("the creator has no such creature");
  DisplayWeaponSet(0);
  // Must come before the new index is stored, while Model() still means the old creature's model.
  Model().Object().SetActive(false);
  // From here until ShowModel stores its entry, Model() may pair the new creature with the old
  // entry. A creature with one model has no entry 1, so nothing in between may call it.
  _activeCharacterIndex = index;
  ShowModel(0);
}

// Entry 0 is the female or only model, so for a creature without a second model either choice
// leads to 0 and changes nothing.
void SimpleCharacterCreator::ChangeGender(bool isFemale) {
  const int entry = !isFemale && Creature().HasSecondModel() ? 1 : 0;
  if (entry != _activeCreatureSex) ShowModel(entry);
}

void SimpleCharacterCreator::ShowModel(int entry) {
  DisplayWeaponSet(0);
  _activeCreatureSex = entry;
  for (const auto model : Creature().Genders)
    if (model) model->Object().SetActive(model.Get() == &Model());
  // Follows the switch because it sets a trigger on the animator of Model(), which must be the new
  // model by now.
  ChangeToPage(LookPage);
  PopulateNames();
  UpdateColorButtonColorFromMeshData();
}

void CreatureGenderPair::Describe(Fields& f) {
  f("genders", Genders);
  f("altColorPanel", AltColorPanel);
  f("altButtonColors", AltButtonColors);
  f("secondaryButtonColors", SecondaryButtonColors);
  f("altSecondaryColorPanel", AltSecondaryColorPanel);
  f("altSecondaryButtonColors", AltSecondaryButtonColors);
  // The key differs from the field's name. When set, entry 0 counts as male, which opens the
  // beards and the longer list of hair styles to it.
  f("reverseGenderOrder", IsFirstMale);
}

void WeaponSets::Describe(Fields& f) {
  f("spear", Spear, Fill::Required);
  f("shield", Shield, Fill::Required);
  f("staff", Staff, Fill::Required);
  f("sword01", Sword01, Fill::Required);
  f("sword02", Sword02, Fill::Required);
}

void SimpleCharacterCreator::Describe(Fields& f) {
  f("characters", _characters);
  f("camera", Camera);
  f("genderButtons", _genderButtons);
  f("lookAtCamera", _lookAtCamera);
  f("lookAtToggle", _lookAtToggle, Fill::Required);
  f("mainPanels", _mainPanels);
  f("pageButtons", _pageButtons);
  f("appDescriptions", _appDescriptions);
  f("colorPickers", _colorPickers);
  f("colorPickerOpeners", _colorPickerOpeners);
  f("secondaryBeastColorRep", _secondaryBeastColorRep, Fill::Required);
  f("beastColors", _beastColors);
  f("skinTones", _skinTones);
  f("hairColors", _hairColors);
  f("eyeColors", _eyeColors);
  f("paintToggle", _paintToggle, Fill::Required);
  f("ragdollWarningUI", _ragdollWarningUI, Fill::Required);
  f("gorgonEyeSwitch", _gorgonEyeSwitch, Fill::Required);
  f("normalEyeProfile", _normalEyeProfile);
  f("gorgonEyeProfile", _gorgonEyeProfile);
  f("gorgonCreature", _gorgonCreature);
  f("headlongCreature", _headlongCreature);
  f("weapons", _weapons);
  f("animationDemoButtons", _animationDemoButtons);
}

// The sizes match the fixed indices used elsewhere: Page for the panels, Label for the
// descriptions and Picker for the pickers and their openers. Only the first model of a creature is
// required; the second may be absent.
void SimpleCharacterCreator::Validate(Checker& check) const {
  auto hasModel = [](const CreatureGenderPair& creature) { return !creature.Genders.empty() && creature.Genders[0]; };
  check.Expect(!_characters.empty() && std::ranges::all_of(_characters, hasModel), "has a creature without a model");
  check.Expect(Camera.CameraLocationSets.size() == _characters.size(), "needs one set of views for each creature");
  check.Expect(_mainPanels.size() == 3 && _pageButtons.size() == 2 && _appDescriptions.size() == 3,
               "needs three pages, two buttons to turn them, and three labels");
  check.Expect(_colorPickers.size() == 4 && _colorPickerOpeners.size() == 4, "needs four pickers with their swatches");
}
