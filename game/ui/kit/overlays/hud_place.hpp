// A place over the world. All that lies there is in one list, and who might cover others asks it for room.
#pragma once
#include <optional>
#include <vector>

#include "engine/math/bounds.hpp"
#include "engine/scene/component.hpp"

class UiRect;
class UiScaler;

// Counts while it can be seen. Its canvas gets the HUD's scale, or nothing would keep its distances on a tablet.
class HudPlace : public Component {
 public:
  // What matters more to the player. Each keeps clear of those before it, and of the controls on the screen; where
  // there is no room it covers the least of them, and the later ones first.
  enum class Rank : uint8_t { Fixed, Choice, Panel, Control, News, Notice };
  enum class Way : uint8_t { Stays, Up, Down };

  static float MatchFor(Vec2 screen);        // of a scaler: 1 where the height is what there is least of
  static bool IsTaken(Vec2 pixel);           // whether something is seen there now
  bool HasRoom() const { return _hasRoom; }  // of one that fades: whether nothing lay there in the last frame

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
  float FindShift(const Rect& usual, float scale) const;  // in units
  void KeepClear();
  void Fade();

  Rank _rank = Rank::Fixed;
  Way _way = Way::Stays;
  float _gap = 12, _most = 300;  // how far away it goes, below 0 for a soft edge; and how far it moves, on the screen
  bool _fades = false;           // while one before it covers it
  bool _hasRoom = true;
  float _overWindows = 0;  // where it goes while any is open, in halves of the screen's height
  Ref<UiRect> _filled;     // what of it can be seen at all, as the rows of a list

  Ref<UiScaler> _scaler;
  Vec2 _usual;
};
