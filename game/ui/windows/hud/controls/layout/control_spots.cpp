#include "game/ui/windows/hud/controls/layout/control_spots.hpp"

#include "engine/camera/screen.hpp"
#include "engine/data/types.hpp"
#include "engine/ui/ui_rect.hpp"
#include "game/ui/windows/hud/controls/layout/control_layout.hpp"
#include "game/ui/windows/hud/controls/layout/ui_control.hpp"

REGISTER_TYPE(ControlSpots);

namespace {
constexpr float MostGap = 40;  // more is of no use to a thumb

// The steps are small, so that no control is pushed past its neighbour.
constexpr float EdgeStep = 20, GrowthStep = 0.05f, CloseEnough = 2.5f;

bool IsRound(const Rect& own) { return std::abs(own.Width() - own.Height()) < 1; }

// The gap that two controls keep at this growth. Controls overlap only on purpose, so an overlap grows with them.
float KeptGap(float gap, float growth) { return gap < 0 ? gap * growth : std::min(gap, MostGap); }

// How far the second control has to move away from the first.
Vec2 MissingRoom(const Rect& one, const Rect& other, Vec2 apart, float growth) {
  const Vec2 reach = (one.Size() + other.Size()) / 2, enough = reach * growth + Vec2{MostGap, MostGap};
  if (std::abs(apart.X) >= enough.X || std::abs(apart.Y) >= enough.Y) return {};
  const Vec2 wanted = other.Center() - one.Center();
  if (IsRound(one) && IsRound(other)) {
    const float least = reach.X * growth + KeptGap(Length(wanted) - reach.X, growth);
    return Normalized(apart) * std::max(least - Length(apart), 0.f);
  }
  const float gap = KeptGap(std::max(std::abs(wanted.X) - reach.X, std::abs(wanted.Y) - reach.Y), growth);
  const Vec2 missing = reach * growth + Vec2{gap, gap} - Vec2{std::abs(apart.X), std::abs(apart.Y)};
  if (missing.X <= 0 || missing.Y <= 0) return {};
  return missing.X < missing.Y ? Vec2{std::copysign(missing.X, apart.X), 0}
                               : Vec2{0, std::copysign(missing.Y, apart.Y)};
}

Rect Grown(const Rect& area, float by) { return {area.Min - Vec2{by, by}, area.Max + Vec2{by, by}}; }

float FarthestBeyond(const Rect& screen, const std::vector<ControlSpots::Spot>& spots) {
  float farthest = 0;
  for (const auto& [_, own] : spots)
    for (Axis axis : {Axis::X, Axis::Y})
      farthest = std::max({farthest, On(axis, screen.Min - own.Min), On(axis, own.Max - screen.Max)});
  return farthest;
}
}  // namespace

void ControlSpots::Describe(Fields& f) { f("taken", _taken); }

ControlSpots::Room ControlSpots::RoomFor(const UIControl& control) {
  const UiRect& area = *Find<UiRect>();
  const Rect screen{area.ScreenToLocal({}).value_or(Vec2()), area.ScreenToLocal(Screen::Size()).value_or(Vec2())};
  const float wanted = ControlLayout::Saved().Scale;
  _spots.clear();
  for (auto each : Object().FindAllBelow<UIControl>(true)) {
    const Rect own = each->OwnPlace(Tf());
    const Vec2 half = own.Size() * (std::min(wanted, 1.f) / 2);
    _spots.push_back({each.Get(), {own.Center() - half, own.Center() + half}});
  }
  const bool isNew = std::exchange(_wanted, wanted) != wanted || std::exchange(_screen, screen) != screen;
  if (isNew || _spots != _before) MakeRoom();
  const size_t own = size_t(std::ranges::find(_spots, &control, &Spot::Control) - _spots.begin());
  return {_middles[own] - _spots[own].Own.Center(), _size};
}

void ControlSpots::MakeRoom() {
  _before = _spots;
  _middles.clear();
  for (const Spot& spot : _spots) _middles.push_back(spot.Own.Center());

  // Moves the edge of the screen in step by step, which pushes the controls along.
  for (float beyond = FarthestBeyond(_screen, _spots); beyond > 0;) {
    beyond = std::max(beyond - EdgeStep, 0.f);
    MoveApart(Grown(_screen, beyond), 1);
  }
  const float smallest = std::min(_wanted, 1.f);
  _size = smallest;
  while (_size < _wanted) {
    const float next = std::min(_size + GrowthStep, _wanted);
    const auto before = _middles;
    if (!MoveApart(_screen, next / smallest)) {
      _middles = before;
      return;
    }
    _size = next;
  }
}

bool ControlSpots::MoveApart(const Rect& screen, float growth) {
  constexpr int MostRounds = 100;
  for (int round = 0; round < MostRounds; ++round) {
    float missing = 0;
    for (size_t i = 0; i < _spots.size(); ++i)
      for (size_t j = i + 1; j < _spots.size(); ++j) {
        const Vec2 push = MissingRoom(_spots[i].Own, _spots[j].Own, _middles[j] - _middles[i], growth);
        _middles[i] -= push / 2;
        _middles[j] += push / 2;
        missing = std::max(missing, Length(push));
      }
    for (size_t i = 0; i < _spots.size(); ++i) _middles[i] = Within(screen, _spots[i].Own, _middles[i], growth);
    if (missing < CloseEnough) return true;
  }
  return false;
}

// Keeps a control on the screen, and clear of notches and of the strip that other things take, unless the player has
// put it there.
Vec2 ControlSpots::Within(const Rect& screen, const Rect& own, Vec2 middle, float growth) const {
  Rect room = Grown(Find<UiRect>()->LocalRect(), -MostGap);
  room.Max.Y -= _taken;
  const Vec2 half = own.Size() * (growth / 2);
  for (Axis axis : {Axis::X, Axis::Y}) {
    const float low = std::max(std::min(On(axis, own.Min), On(axis, room.Min)), On(axis, screen.Min));
    const float high = std::min(std::max(On(axis, own.Max), On(axis, room.Max)), On(axis, screen.Max));
    On(axis, middle) = std::max(std::min(On(axis, middle), high - On(axis, half)), low + On(axis, half));
  }
  return middle;
}
