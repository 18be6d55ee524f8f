// The creator's second page: styles and colours.
#include "engine/core/enum_names.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/animation/appearance/simple_clothing_material_selector.hpp"
#include "game/ui/creator/simple_character_creator.hpp"

namespace {
// Steps without wrapping round. With a last style of 5, going up from 5 stays at 5. Only upward
// steps test that limit, so a style of 7, beyond it, can still step down to 6 and find its way
// back into range.
template <class Style> Style Stepped(Style style, int direction, Style last) {
  const int next = int(style) + direction;
  return next >= 0 && (direction < 0 || next <= int(last)) ? Style(next) : style;
}

// Styles count from 0 but the label counts from 1: style 2 with a last style of 6 reads "(3/7)".
template <class Style> std::string StyleLabel(std::string_view name, Style style, Style last) {
  return fmt::format("{} ({}/{})", name, int(style) + 1, int(last) + 1);
}

// Shared by StepStyle and PopulateNames, so that the total on the label agrees with where the
// steps stop.
HairType LastHairType(bool isMale) { return isMale ? HairType::ShavedMaleOnly : HairType::Shaggy; }

// An index outside the palette leaves the tint as it was. Callers rely on this for images beyond
// the last colour and for the -1 that stands for a shaved head.
void ShowSwatch(UiImage& swatch, const std::vector<Color>& colors, int index) {
  if (index >= 0 && index < int(colors.size())) swatch.SetTint(colors[size_t(index)]);
}

// Gives the colours, in their order, to the images below the picker that have this name.
void PaintPicker(Ref<SceneObject> picker, const std::vector<Color>& colors, std::string_view name = "swatch") {
  // Most creatures may lack a panel of their own, so null is an ordinary argument here.
  if (!picker) return;
  int index = 0;
  for (const auto image : picker->FindAllBelow<UiImage>(true))
    if (image->Object().Name == name) ShowSwatch(*image, colors, index++);
}
}  // namespace

void SimpleCharacterCreator::RandomizeCharacter() {
  Model().RandomizeCharacter();
  PopulateNames();
  UpdateColorButtonColorFromMeshData();
}

// The label picks which style to step. A beard step is ignored unless a male model is shown, in
// line with the "None" that PopulateNames writes.
void SimpleCharacterCreator::StepStyle(int label, int direction) {
  CloseColorPickers();
  AccessoryManager& model = Model();
  if (label == HairLabel)
    model.ChangeHairStyle(Stepped(model.Hair.Hair.Type, direction, LastHairType(IsMaleShown())));
  else if (label == EyebrowLabel)
    model.ChangeEyebrowStyle(Stepped(model.Hair.Eyebrows.Type, direction, EyebrowType::Eyebrow07));
  else if (label == BeardLabel && IsMaleShown())
    model.ChangeBeardStyle(Stepped(model.Hair.Beard.Type, direction, BeardType::Mustash));
  PopulateNames();
}

void SimpleCharacterCreator::PopulateNames() {
  const HairType hair = Model().Hair.Hair.Type;
  const BeardType beard = Model().Hair.Beard.Type;
  _appDescriptions.at(HairLabel)->SetText(StyleLabel(EnumName(hair), hair, LastHairType(IsMaleShown())));
  _appDescriptions.at(EyebrowLabel)->SetText(StyleLabel("Eyebrow", Model().Hair.Eyebrows.Type, EyebrowType::Eyebrow07));
  _appDescriptions.at(BeardLabel)
      ->SetText(IsMaleShown() ? StyleLabel(EnumName(beard), beard, BeardType::Mustash) : "None");
}

void SimpleCharacterCreator::SetBodyColorIndex(int index) {
  _bodyColorIndex = index;
  // UpdateColorButtonColorFromMeshData may have disabled the toggle for a group with no painted or
  // plain counterpart; a colour chosen here has both.
  _paintToggle->SetInteractable(true);
  UpdateColorPickerButtonColor(BodyPicker, index);
  WriteBodyColor();
}

// Flips the flag instead of taking the toggle's value, so the two agree only while each change of
// the toggle reaches this method once, and code that sets one quietly must set the other too.
void SimpleCharacterCreator::TogglePaint() {
  _paintEnabled = !_paintEnabled;
  WriteBodyColor();
}

void SimpleCharacterCreator::WriteBodyColor() {
  CloseColorPickers();
  // Plain groups follow the five painted ones: colour 2 is group 2 when painted and 2 + 5 = 7 when
  // plain.
  Model().ChangeBeastMaterial(_bodyColorIndex + (_paintEnabled ? 0 : PaintedGroups));
}

void SimpleCharacterCreator::SetBodyColorIndexAbsolute(int index) {
  CloseColorPickers();
  Model().ChangeBeastMaterial(index);
  // Splits the group back into colour and paint, so the swatch, the toggle and _bodyColorIndex
  // follow the new material.
  UpdateColorButtonColorFromMeshData();
}

void SimpleCharacterCreator::SetSkinToneIndex(int index) {
  CloseColorPickers();
  UpdateColorPickerButtonColor(SkinPicker, index);
  Model().ChangeSkinTone(index);
}

// Uses the opener of the skin picker, whose place the clothes picker takes. The model must have a
// SimpleClothingMaterialSelector, which is used without a null test.
void SimpleCharacterCreator::SetClothingColor(int index) {
  CloseColorPickers();
  UpdateColorPickerButtonColor(SkinPicker, index);
  Model().Find<SimpleClothingMaterialSelector>()->UpdateApp(index);
  // Choosing a colour brings back clothes that TurnOffClothing has hidden.
  TurnOnClothing();
}

// Here `index` only chooses the opener's tint; the selector isn't given a new material.
void SimpleCharacterCreator::TurnOffClothing(int index) {
  CloseColorPickers();
  UpdateColorPickerButtonColor(SkinPicker, index);
  Model().Find<SimpleClothingMaterialSelector>()->MyRenderer->Object().SetActive(false);
}

void SimpleCharacterCreator::TurnOnClothing() {
  Model().Find<SimpleClothingMaterialSelector>()->MyRenderer->Object().SetActive(true);
}

void SimpleCharacterCreator::SetHairColorIndex(int index) {
  CloseColorPickers();
  if (!Model().Hair.HairMaterialProfile) return;
  const int material = index + 1;  // material 0 is for a shaved head
  UpdateColorPickerButtonColor(HairPicker, material);
  Model().ChangeHairColor(material);
}

void SimpleCharacterCreator::SetEyeColorIndex(int index) {
  CloseColorPickers();
  UpdateColorPickerButtonColor(EyePicker, index);
  Model().ChangeEyeColor(index);
}

void SimpleCharacterCreator::ChangeEyeProfile() {
  // A reference, so the assignment below changes the model's own profile. Whatever isn't the
  // gorgon profile switches to it.
  Ptr<EyeMaterialProfile>& profile = Model().Eyes.EyeMaterialProfile;
  profile = profile == _gorgonEyeProfile ? _normalEyeProfile : _gorgonEyeProfile;
  Model().UpdateEyeMaterial(true);
}

void SimpleCharacterCreator::UpdateColorPickerButtonColor(Picker picker, int colorIndex) {
  const CreatureGenderPair& creature = Creature();
  UiImage& opener = *_colorPickerOpeners.at(picker);
  switch (picker) {
    case BodyPicker:
      ShowSwatch(opener, creature.AltColorPanel ? creature.AltButtonColors : _beastColors, colorIndex);
      if (creature.AltColorPanel) ShowSwatch(*_secondaryBeastColorRep, creature.SecondaryButtonColors, colorIndex);
      break;
    case SkinPicker:
      ShowSwatch(opener, creature.AltSecondaryColorPanel ? creature.AltSecondaryButtonColors : _skinTones, colorIndex);
      break;
    // Takes a material, not a swatch: material 3 shows colour 2, and material 0 gives -1, which
    // leaves the tint alone.
    case HairPicker: ShowSwatch(opener, _hairColors, colorIndex - 1); break;
    case EyePicker: ShowSwatch(opener, _eyeColors, colorIndex); break;
  }
}

// Shows the model's colours on the controls. The toggles are set without notification, since their handlers would
// overwrite the colour that is being read.
void SimpleCharacterCreator::UpdateColorButtonColorFromMeshData() {
  const CreatureGenderPair& creature = Creature();
  const AccessoryManager& model = Model();
  _gorgonEyeSwitch->Object().SetActive(_activeCharacterIndex == _gorgonCreature);
  _gorgonEyeSwitch->SetOnQuietly(model.Eyes.EyeMaterialProfile == _gorgonEyeProfile);
  _secondaryBeastColorRep->Object().SetActive(creature.AltColorPanel && !creature.SecondaryButtonColors.empty());
  // A creature with its own colour panel has no split into painted and plain, so its toggle is
  // hidden and its material index is used as it is.
  _paintToggle->Object().SetActive(!creature.AltColorPanel);

  int color = model.Body.BodyMaterialIndex;
  if (!creature.AltColorPanel) {
    // Group 3 is painted colour 3, and group 8 is plain colour 8 - 5 = 3. Group 12 lies beyond
    // both sets, so the toggle is disabled.
    _paintEnabled = color < PaintedGroups;
    _paintToggle->SetInteractable(color < 2 * PaintedGroups);
    _paintToggle->SetOnQuietly(_paintEnabled);
    if (!_paintEnabled) color -= PaintedGroups;
  }
  // Kept so that TogglePaint starts from the colour the model really wears.
  _bodyColorIndex = color;

  UpdateColorPickerButtonColor(BodyPicker, color);
  // The skin opener stands for the clothes if the creature has a clothes picker; with no selector
  // on the model it keeps its tint.
  if (!creature.AltSecondaryColorPanel)
    UpdateColorPickerButtonColor(SkinPicker, model.Body.SkinTone);
  else if (const auto clothes = model.Find<SimpleClothingMaterialSelector>())
    UpdateColorPickerButtonColor(SkinPicker, clothes->MaterialIndex);
  if (model.Hair.HairMaterialProfile) UpdateColorPickerButtonColor(HairPicker, model.Hair.HairMaterialIndex);
  UpdateColorPickerButtonColor(EyePicker, model.Eyes.EyeIndex);
}

void SimpleCharacterCreator::PaintPickers() {
  PaintPicker(_colorPickers.at(BodyPicker), _beastColors);
  PaintPicker(_colorPickers.at(SkinPicker), _skinTones);
  PaintPicker(_colorPickers.at(HairPicker), _hairColors);
  PaintPicker(_colorPickers.at(EyePicker), _eyeColors);
  for (const CreatureGenderPair& creature : _characters) {
    PaintPicker(creature.AltColorPanel, creature.AltButtonColors);
    // A swatch may carry a second image named "stripe"; both are counted separately, so equal
    // positions get matching colours.
    PaintPicker(creature.AltColorPanel, creature.SecondaryButtonColors, "stripe");
    PaintPicker(creature.AltSecondaryColorPanel, creature.AltSecondaryButtonColors);
  }
}

void SimpleCharacterCreator::ToggleColorPicker(int index) {
  Ref<SceneObject> panel = _colorPickers.at(size_t(index));
  if (index == BodyPicker && Creature().AltColorPanel) panel = Creature().AltColorPanel;
  if (index == SkinPicker && Creature().AltSecondaryColorPanel) panel = Creature().AltSecondaryColorPanel;
  // The chosen panel is left out so that the next line can still see whether it was open. Closed
  // here, it would open again on each click.
  CloseColorPickers(panel);
  panel->SetActive(!panel->ActiveInTree());
}

void SimpleCharacterCreator::CloseColorPickers(Ref<SceneObject> doNotClose) {
  auto close = [&](Ref<SceneObject> panel) {
    if (panel && panel != doNotClose) panel->SetActive(false);
  };
  for (const auto panel : _colorPickers) close(panel);
  // Goes through all creatures, not just the shown one, because a panel may still be open from the
  // creature chosen before.
  for (const CreatureGenderPair& creature : _characters) {
    close(creature.AltColorPanel);
    close(creature.AltSecondaryColorPanel);
  }
}
