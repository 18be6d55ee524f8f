// The parts of the graphics page: the button of a mode, the tile of an option, the card of a change.
#pragma once
#include "engine/localisation/loc_string.hpp"
#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"
#include "engine/ui/pointer_event.hpp"

class UILocalizedLabel;
class UiButton;
class UiGraphic;
class UiGroup;
class UiRect;

class UIGraphicsModeButton : public Component {
 public:
  UiButton& Button() const { return *_button; }
  void SetActive(bool active);
  void Describe(Fields& f) override;

 private:
  Ref<UiButton> _button;
  Ref<UiGraphic> _bg, _name, _note;
  Color _bgColor{0.204f, 0.204f, 0.302f, 1}, _activeBgColor{0.98f, 0.69f, 0.216f, 1};
  Color _nameColor = Color::White, _activeNameColor{0.161f, 0.11f, 0.031f, 1};
  Color _noteColor{0.804f, 0.773f, 0.867f, 1}, _activeNoteColor{0.29f, 0.196f, 0.078f, 1};
};

class UIGraphicsTile : public Component, public ISelect {
 public:
  Event<UIGraphicsTile&> SelectedByNavigation;  // by keys or a gamepad, not by a pointer

  UiButton& Button() const { return *_button; }
  void SetSelected(bool on) { _selected->SetActive(on); }
  void SetValue(LocString value);
  void SetGauge(int index, int count);  // a dot for each step, or a bar if there are more steps than dots

  void OnSelect() override;
  void Describe(Fields& f) override;

 private:
  Ref<UiButton> _button;
  Ref<SceneObject> _selected, _bar;
  Ref<UILocalizedLabel> _value;
  Ref<Transform> _dots;
  Ref<UiRect> _barFill;
  Color _dotOn{0.98f, 0.69f, 0.216f, 1}, _dotOff{1, 1, 1, 0.18f};
};

// Shows what one step up or down would change. When it is pressed, the page takes that step.
class UIGraphicsDeltaCard : public Component {
 public:
  enum class Tone { Neutral, Worse, Better };

  UiButton& Button() const { return *_button; }
  void Show(LocString head);
  void ShowEdge(LocString text);  // at the end of the scale, where there is no further step
  void AddLine(LocString text, Tone tone = Tone::Neutral);
  void HideLines();
  void SetUsable(bool usable);

  void Describe(Fields& f) override;

 private:
  Ref<UiButton> _button;
  Ref<UiGroup> _group;
  Ref<UILocalizedLabel> _head;
  Ref<Transform> _lines;
  float _disabledAlpha = 0.4f;
  Color _neutral{0.886f, 0.839f, 0.769f, 1}, _worse{1, 0.698f, 0.478f, 1}, _better{0.812f, 0.89f, 0.659f, 1};
  size_t _shownLines = 0;
};

void SetBarFill(UiRect& fill, float share);
