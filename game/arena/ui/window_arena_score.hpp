// The window that opens when the hero has died in the arena: the results of the run, and whether the leaderboard has
// them. Closing it sends him to his fountain.
#pragma once
#include "engine/localisation/loc_string.hpp"
#include "engine/math/color.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class Arena;
class ArenaRecord;
class UIArenaBoardCloud;
class UILocalizedLabel;
class UiButton;
class UiImage;

class Window_ArenaScore : public KorvaneWindow {
 public:
  static constexpr Name SignInKey = "arena-summary-board-sign-in-google";

  void OnCreated() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 private:
  int Score() const;
  void ShowResult();
  void ShowRecord();
  void ShowBoard();
  Task<> OnBoardButton();
  void FadeMusic(float volume);
  void Respawn();

  Ref<UILocalizedLabel> _kills, _killsCaption, _waves, _trials, _experience, _goldPickedUp, _goldLeft;

  Ref<SceneObject> _recordRow, _recordNewBg, _recordPlainBg;
  Ref<UiImage> _recordTrophy;
  Ref<UILocalizedLabel> _record;
  Color _recordNewColor{1, 0.906f, 0.659f, 1}, _recordPlainColor{1, 1, 1, 1}, _goldColor{1, 0.875f, 0.592f, 1};

  Ref<UIArenaBoardCloud> _boardCloud;
  Ref<SceneObject> _boardCheck, _boardRanking;
  Ref<UILocalizedLabel> _board, _boardButtonLabel;
  Ref<UiButton> _boardButton;

  Ref<Arena> _arena;
  Ref<ArenaRecord> _arenaRecord;
  bool _used = false;       // the respawn has begun, or isn't wanted any more
  bool _boardBusy = false;  // OnBoardButton is still running
};
