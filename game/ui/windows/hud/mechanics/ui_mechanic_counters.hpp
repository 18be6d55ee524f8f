// Shows as pips what the hero's powers count: gathered marks, lasting states, readiness.
#pragma once
#include <vector>

#include "engine/core/table.hpp"
#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"
#include "engine/tween/tween.hpp"

class PlayerUniqueMechanics;
class UIMechanicIcon;
class UiImage;
class UiRect;
struct MechanicCounter;

class UIMechanicPip : public Component {
 public:
  void Describe(Fields& f) override;
  Ref<UiImage> Fill, Glow;
};

// The icon of the power, and its pips on a string.
class UIMechanicCounter : public Component {
 public:
  void Bind(const PlayerUniqueMechanics& mechanics, const MechanicCounter& counter);
  void Show(const MechanicCounter& counter);
  void Describe(Fields& f) override;

 private:
  void AddPips(int count);
  void ShowPip(int index, bool isHighlighted) const;
  void Thread() const;
  void Pulse(float strength) const;

  Ref<UIMechanicIcon> _icon;
  Ref<UiRect> _string;
  Ref<SceneObject> _setFrame;  // around the icon of a set's power
  Ref<UIMechanicPip> _pip;     // cloned for each pip
  int _maxPips = 10;
  Color _onColor{1, 0.8f, 0.35f, 1}, _offColor{0.55f, 0.5f, 0.4f, 0.45f};  // a counter may replace _onColor
  Color _highlightColor{1, 0.96f, 0.8f, 1}, _glowColor{1, 0.8f, 0.35f, 0.9f};
  float _glowPulse = 0.5f, _pulseDuration = 0.6f;  // how far the glow dims, and seconds for half a pulse

  std::vector<Ref<UIMechanicPip>> _pips;  // surplus ones are hidden
  int _shown = 0, _lit = 0;
  Color _litColor, _litGlow;
  Tween _pulse;
};

class UIMechanicCounters : public Component {
 public:
  void OnCreated() override;
  void OnLateFrame() override { FitBeforeRightLimit(); }
  void Describe(Fields& f) override;

 private:
  void OnCounterChanged(std::string_view key);
  UIMechanicCounter& CreateView(std::string_view key, const MechanicCounter& counter) const;
  void FitBeforeRightLimit() const;

  Ref<UIMechanicCounter> _counter;  // cloned for each counter
  Ref<UiRect> _rightLimit;          // the counters shrink to stay left of its children
  float _rightLimitGap = 12;

  Ref<PlayerUniqueMechanics> _mechanics;
  Table<std::string, Ref<UIMechanicCounter>> _views;
};
