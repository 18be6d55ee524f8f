// An area of the HUD. All areas are in one list, so that an area that would cover others can move or fade.
#pragma once
#include <optional>
#include <vector>

#include "engine/math/bounds.hpp"
#include "engine/scene/component.hpp"

class UiRect;
class UiScaler;

// Hidden places are ignored. A place also sets the scale of its canvas to that of the HUD, since distances would differ
// on tablets otherwise.
class HudPlace : public Component {
 public:
  // From the most to the least important. A place avoids those of earlier ranks and the on-screen controls. If there
  // isn't enough room, it covers as little as possible, and later ranks rather than earlier ones.
  enum class Rank : uint8_t { Fixed, Choice, Panel, Control, News, Notice };
  enum class Way : uint8_t { Stays, Up, Down };

  static float MatchFor(Vec2 screen);        // the Match of a scaler: 1 where height is scarcer than width, otherwise 0
  static bool IsTaken(Vec2 pixel);           // whether a place shows something at this pixel
  // For a place that fades: whether no place that it avoids overlapped it in the last frame.
  bool HasRoom() const { return _hasRoom; }

  void SetRank(Rank rank) { _rank = rank; }

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  struct Taken {
    Rank Of;
    Rect OnScreen;
  };
  static const std::vector<Taken>& AllTaken();
  Rect ShownPart() const;
  std::optional<Taken> TellTaken() const;
  bool KeepsClearOf(Rank other) const { return other < _rank || other == Rank::Control; }
  float FindShift(const Rect& usual, float scale) const;  // in units of the canvas
  void KeepClear();
  void Fade();

  Rank _rank = Rank::Fixed;
  Way _way = Way::Stays;
  float _gap = 12, _most = 300;  // the distance to other places, below 0 for a soft edge; how far the place may move
  bool _fades = false;           // whether it fades while a more important place covers it
  bool _hasRoom = true;
  float _overWindows = 0;  // if not 0, the y position while windows are open, as a share of half the parent's height
  Ref<UiRect> _filled;     // if set, only this part of the place shows something, like the rows of a list

  Ref<UiScaler> _scaler;
  Vec2 _usual;
};
