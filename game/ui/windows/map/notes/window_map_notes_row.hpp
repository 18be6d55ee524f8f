// One note in the list of notes.
#pragma once
#include "engine/localisation/loc_string.hpp"
#include "engine/math/color.hpp"
#include "engine/scene/scene_object.hpp"

class Sprite;
class UILocalizedLabel;
class UiButton;
class UiGraphic;
class UiImage;

class Window_MapNotes_Row : public Component {
 public:
  // Gives the list access to the click event and the focus target; the row itself doesn't react to
  // clicks.
  UiButton& Button() const { return *_button; }
  void Set(Ptr<Sprite> icon, Color colour, LocString line1, LocString line2, bool isSelected);
  void SetSelected(bool isSelected);
  void Describe(Fields& f) override;

 private:
  Ref<UiButton> _button;
  Ref<UiGraphic> _background, _ring;
  Ref<SceneObject> _border;
  Ref<UiImage> _icon;
  Ref<UILocalizedLabel> _line1, _line2;
  // The selected colour is lighter and also more opaque: red goes from 52 to 75 of 255, alpha from
  // 0.6 to 0.95.
  Color _color{52 / 255.f, 52 / 255.f, 77 / 255.f, 0.6f}, _selectedColor{75 / 255.f, 75 / 255.f, 117 / 255.f, 0.95f};
};
