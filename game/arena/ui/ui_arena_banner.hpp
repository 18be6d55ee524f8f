// Announces waves, trials and the broken record, one at a time. It keeps its pace while the game is slowed or paused.
#pragma once
#include "engine/localisation/loc_string.hpp"
#include "engine/math/color.hpp"
#include "engine/scene/scene_object.hpp"
#include "engine/tween/tween.hpp"
#include "game/arena/ui/arena_notice.hpp"

class UIArenaBoardCloud;
class UILocalizedLabel;
class UiGroup;
class UiRect;

class UIArenaBanner : public Component {
 public:
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  void OnRecordChanged();
  void OnRunEnded();

  void Enqueue(const ArenaNotice& notice);
  Task<> Play();
  Task<> Show(ArenaNotice notice);
  void ShowWave(const ArenaNotice& notice);
  void ShowNote(const ArenaNotice& notice);
  LocString ScoreNote(const ArenaNotice& notice) const;

  Task<> Slide(Ref<UiRect> strip, Ref<UiGroup> group, float x, float hold);
  Task<> FadeBand();
  Task<> HoldAndFadeOut(Ref<UiGroup> group, float hold, float fade);
  Task<> Await(Tween tween);
  void Hide();

  Ref<UiRect> _recordStrip, _waveStrip;
  Ref<UiGroup> _recordGroup, _waveGroup, _band;
  Ref<UILocalizedLabel> _recordNote, _waveTitle, _waveNote, _bandTitle, _bandNote;
  Ref<SceneObject> _clearedIcon;
  Ref<UIArenaBoardCloud> _waveCloud;

  Color _noteColor{0.851f, 0.827f, 0.761f, 1}, _trialColor{1, 0.671f, 0.525f, 1};
  float _stripSlideFrom = -20, _stripIn = 0.3f, _stripOut = 0.25f;
  float _recordHold = 2.6f, _clearedHold = 2, _waveHold = 1.5f;
  float _bandFade = 0.25f, _trialHold = 1.2f;
  float _gap = 0.22f;  // seconds between two banners

  Ref<ArenaRecord> _record;
  ArenaNoticeQueue _queue;
  ArenaNotice _shown;  // the last notice on the wave strip
  Tween _tween;
  float _recordX = 0, _waveX = 0;  // where the strips rest
  bool _playing = false, _ended = false;
};
