#include "game/ui/windows/hud/controls/layout/control_spots.hpp"

#include "engine/camera/screen.hpp"
#include "engine/data/types.hpp"
#include "engine/ui/ui_rect.hpp"
#include "game/ui/windows/hud/controls/layout/control_layout.hpp"
#include "game/ui/windows/hud/controls/layout/ui_control.hpp"

REGISTER_TYPE(ControlSpots);

namespace {
using Spots = std::vector<ControlSpots::Spot>;

constexpr float MostGap = 40;                         // more is of no use to a thumb
constexpr float SizeStep = 0.05f, CloseEnough = 2.5f;  // by small steps nobody is pushed past his neighbour

bool IsRound(const Rect& own) { return std::abs(own.Width() - own.Height()) < 1; }

// Those that overlap are meant to, and do so at every size.
float KeptGap(float gap, float size) { return gap < 0 ? gap * size : std::min(gap, MostGap); }

// How far the second has to go away from the first.
Vec2 MissingRoom(const Rect& one, const Rect& other, Vec2 apart, float size) {
  const Vec2 wanted = other.Center() - one.Center(), reach = (one.Size() + other.Size()) / 2;
  if (IsRound(one) && IsRound(other)) {
    const float least = reach.X * size + KeptGap(Length(wanted) - reach.X, size);
    return Normalized(apart) * std::max(least - Length(apart), 0.f);
  }
  const float gap = KeptGap(std::max(std::abs(wanted.X) - reach.X, std::abs(wanted.Y) - reach.Y), size);
  const Vec2 missing = reach * size + Vec2{gap, gap} - Vec2{std::abs(apart.X), std::abs(apart.Y)};
  if (missing.X <= 0 || missing.Y <= 0) return {};
  return missing.X < missing.Y ? Vec2{std::copysign(missing.X, apart.X), 0}
                               : Vec2{0, std::copysign(missing.Y, apart.Y)};
}

// The edges of the room are neighbours too.
Vec2 Within(const Rect& room, const Rect& own, Vec2 middle, float size) {
  const Vec2 half = own.Size() * (size / 2);
  for (Axis axis : {Axis::X, Axis::Y}) {
    const float low = std::min(On(axis, own.Min), On(axis, room.Min) + MostGap) + On(axis, half);
    const float high = std::max(On(axis, own.Max), On(axis, room.Max) - MostGap) - On(axis, half);
    On(axis, middle) = std::max(std::min(On(axis, middle), high), low);
  }
  return middle;
}

bool MoveApart(const Spots& spots, const Rect& room, float size, std::vector<Vec2>& middles) {
  constexpr int MostRounds = 100;
  for (int round = 0; round < MostRounds; ++round) {
    float missing = 0;
    for (size_t i = 0; i < spots.size(); ++i)
      for (size_t j = i + 1; j < spots.size(); ++j) {
        const Vec2 push = MissingRoom(spots[i].Own, spots[j].Own, middles[j] - middles[i], size);
        middles[i] -= push / 2;
        middles[j] += push / 2;
        missing = std::max(missing, Length(push));
      }
    for (size_t i = 0; i < spots.size(); ++i) middles[i] = Within(room, spots[i].Own, middles[i], size);
    if (missing < CloseEnough) return true;
  }
  return false;
}
}  // namespace

void ControlSpots::Describe(Fields& f) { f("taken", _taken); }

ControlSpots::Room ControlSpots::RoomFor(const UIControl& control) {
  const float wanted = ControlLayout::Saved().Scale;
  if (wanted <= 1) return {{}, wanted};
  _spots.clear();
  for (auto each : Object().FindAllBelow<UIControl>(true))
    _spots.push_back({each.Get(), OnScreen(each->OwnPlace(Tf()))});
  if (_spots != _before || _wanted != wanted) MakeRoom(wanted);
  const auto own = std::ranges::find(_spots, &control, &Spot::Control);
  return {_middles[size_t(own - _spots.begin())] - control.OwnPlace(Tf()).Center(), _size};
}

// On a screen of another shape it may lie beyond the edge.
Rect ControlSpots::OnScreen(const Rect& own) const {
  const UiRect& area = *Find<UiRect>();
  const Vec2 low = area.ScreenToLocal({}).value_or(own.Min), high = area.ScreenToLocal(Screen::Size()).value_or(own.Max);
  Vec2 shift;
  for (Axis axis : {Axis::X, Axis::Y})
    On(axis, shift) = std::max(On(axis, low - own.Min), 0.f) + std::min(On(axis, high - own.Max), 0.f);
  return {own.Min + shift, own.Max + shift};
}

void ControlSpots::MakeRoom(float wanted) {
  _before = _spots;
  _wanted = wanted;
  _middles.clear();
  for (const Spot& spot : _spots) _middles.push_back(spot.Own.Center());
  _size = 1;
  Rect room = Find<UiRect>()->LocalRect();
  room.Max.Y -= _taken;
  while (_size < wanted) {
    const float next = std::min(_size + SizeStep, wanted);
    auto moved = _middles;
    if (!MoveApart(_spots, room, next, moved)) return;
    _middles = std::move(moved);
    _size = next;
  }
}
