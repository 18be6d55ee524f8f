// A row of pips on an arc at the hero's target: how much of something it carries, such as wounds or hits.
#pragma once
#include <vector>

#include "engine/math/color.hpp"
#include "engine/scene/transform.hpp"
#include "engine/tween/tween.hpp"

class SpriteRenderer;

// The object that counts makes its own row from a template, and calls Set at each change. The row follows the target by
// itself.
class TargetCounterPips : public Component {
 public:
  static constexpr int FrameOrder = 10;  // after the marker that it follows

  void Set(Transform& target, int current, int max, bool flash);
  void Set(Transform& target, int current, int max, int flashFrom, int flashTo);  // `flashTo` itself doesn't flash
  void Hide();
  float FlashDuration() const { return _flashDuration; }

  // Returns the index of the first new pip; there were `shown` before. If the target has changed, only the last is new.
  static int NewPipsFrom(bool isSameTarget, int shown, int current);

  void OnCreated() override;
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  struct Pip {
    Ref<Transform> Place;
    Ref<SpriteRenderer> Fill, Glow;
  };
  void AddPip();
  void ShowCount();
  void Flash();
  void PaintFlash(float strength);
  void FaceCamera();
  void LayOut(float scale);
  Color CountColorOf(int pip) const { return pip < _current ? _onColor : _offColor; }

  Ref<Transform> _canvas;  // everything visible; a child of this object
  Ref<Transform> _pipTemplate;
  Ref<SpriteRenderer> _pipFill, _pipGlow;  // children of the template
  float _radius = 0.85f, _minRadius = 0.45f, _arcAngle = 90, _pipSize = 0.22f, _height = 0.02f;
  Color _onColor{1, 0.8f, 0.35f, 1}, _offColor{0.55f, 0.5f, 0.4f, 0.45f};
  Color _flashColor{1, 0.96f, 0.8f, 1}, _glowColor{1, 0.8f, 0.35f, 0.9f};
  float _flashDuration = 0.5f;

  std::vector<Pip> _pips;  // made on demand and kept
  Ref<Transform> _target;
  int _current = 0, _max = 0, _flashFrom = 0, _flashTo = 0;
  float _laidOutScale = 0;  // 0: to be laid out again
  Tween _flash;
};
