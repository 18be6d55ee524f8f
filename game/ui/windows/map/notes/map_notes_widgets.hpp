// The small controls with which notes are written and filtered. They don't use the notes themselves.
#pragma once
#include <optional>

#include "engine/localisation/loc_string.hpp"
#include "engine/math/color.hpp"
#include "engine/scene/scene_object.hpp"

class Sprite;
class UILocalizedLabel;
class UiButton;
class UiGraphic;
class UiImage;
class UiText;

void ShowOrHide(UILocalizedLabel& label, LocString text);  // hides the label if the text isn't set

class MapNotesChip : public Component {
 public:
  UiButton& Button() const { return *_button; }
  MapNotesChip& Set(Ptr<Sprite> icon, LocString text);  // either may be missing
  void SetState(bool isSelected, std::optional<int> count = {});
  void Describe(Fields& f) override;

 private:
  Ref<UiButton> _button;
  Ref<UiGraphic> _background;
  Ref<SceneObject> _border;
  Ref<UiImage> _icon;
  Ref<UILocalizedLabel> _label;
  Ref<UiText> _count;
  Color _color = Color::FromBytes(52, 52, 77), _selectedColor = Color::FromBytes(75, 75, 117);
  Color _textColor = Color::White, _selectedTextColor = Color::FromBytes(255, 214, 107);
  Color _countColor = Color::FromBytes(185, 185, 210);
};

class MapNotesSwatch : public Component {
 public:
  UiButton& Button() const { return *_button; }
  void Set(Color color);
  void SetState(bool isSelected);
  void Describe(Fields& f) override;

 private:
  Ref<UiButton> _button;
  Ref<UiGraphic> _fill, _ring, _glow;
  Color _ringColor{1, 1, 1, 0.3f};
  float _ringSize = 69, _selectedRingSize = 72;
};

// A button that shows the template or the word of a line.
class MapNotesSlot : public Component {
 public:
  UiButton& Button() const { return *_button; }
  void Set(const std::string& id, LocString value, bool isActive);  // an empty id: nothing is chosen yet
  void Describe(Fields& f) override;

 private:
  Ref<UiButton> _button;
  Ref<SceneObject> _empty, _filled, _active;
  Ref<UiText> _caption;
  Ref<UILocalizedLabel> _value;
  Color _captionColor = Color::FromBytes(185, 171, 152), _emptyColor = Color::FromBytes(203, 191, 174);
  Color _filledColor = Color::White, _activeColor = Color::FromBytes(255, 214, 107);
  std::optional<std::string> _shown;
};

// The chips and swatches of a window. Each has a callback for a press, and one that returns whether it is chosen. After
// any press `Picked` is raised, and the window calls `Refresh`.
class MapNotesOptions : public Component {
 public:
  using Test = Callback<bool()>;
  Event<> Picked;

  MapNotesChip& AddChip(Transform& container, std::string_view name, Callback<void()> pick, Test isSelected,
                        std::optional<int> count = {});
  MapNotesChip& AddWordChip(Transform& container, std::string_view name, Callback<void()> pick, Test isSelected);
  void AddSwatch(Transform& container, std::string_view name, Color color, Callback<void()> pick, Test isSelected);
  void Refresh() { _refreshOptions.Raise(); }
  void Describe(Fields& f) override;

 private:
  template <class Option>
  Option& Add(const Option& model, Transform& container, std::string_view name, Callback<void()> pick);

  Ref<MapNotesChip> _chipTemplate, _wordChipTemplate;
  Ref<MapNotesSwatch> _swatchTemplate;
  Event<> _refreshOptions;  // one handler for each option, removed with the option
};
