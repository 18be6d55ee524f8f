// The panel that is shown during a run: the kills, the record, and the progress of the wave.
#pragma once
#include "engine/math/color.hpp"
#include "engine/scene/scene_object.hpp"
#include "engine/tween/tween.hpp"

class Arena;
class ArenaRecord;
class UIArenaBoardCloud;
class UILocalizedLabel;
class UiGroup;
class UiImage;

class UIArenaCounter : public Component {
 public:
  static constexpr std::string_view NoRecord = "—";

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  void OnEnemyKilled();
  void OnRecordBroken();

  void ShowChip();
  void ShowWave(bool animate);
  void ShowFill(float fraction, bool animate);
  void PlusOne();
  void Bump();
  void Glow();

  Ref<UILocalizedLabel> _kills, _record, _wave, _waveCount;
  Ref<UILocalizedLabel> _plusOne;  // copied for each "+1" that floats up
  Ref<Transform> _killsBump;
  Ref<UiImage> _trophy, _waveFill;
  Ref<UiGroup> _group;  // invisible until the labels have their texts
  Ref<UiGroup> _recordGlow;
  Ref<UIArenaBoardCloud> _cloud;
  Ref<SceneObject> _trialIcon;

  Color _text{1, 1, 1, 1}, _gold{1, 0.875f, 0.592f, 1}, _trial{1, 0.69f, 0.561f, 1};
  Color _waveFillColor{0.914f, 0.894f, 0.824f, 1}, _trialFillColor{1, 0.604f, 0.455f, 1};
  float _fillTime = 0.2f;
  float _bumpScale = 1.18f, _bump = 0.25f;
  float _plusOneRise = 60, _plusOneTime = 0.9f;
  float _glowHold = 1.44f, _glowFade = 0.96f;

  Ref<Arena> _arena;
  Ref<ArenaRecord> _arenaRecord;
  Tween _glowTween, _bumpTween, _fillTween;
  int _shownWave = -1;
};
