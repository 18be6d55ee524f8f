#include "game/ui/kit/overlays/hud_place.hpp"

#include <array>

#include "engine/camera/screen.hpp"
#include "engine/data/types.hpp"
#include "engine/ui/hit_test.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_rect.hpp"
#include "engine/ui/ui_scaler.hpp"
#include "game/ui/kit/windows/window_manager.hpp"

REGISTER_TYPE(HudPlace);

namespace {
using Covered = std::array<float, size_t(HudPlace::Rank::Notice)>;  // covered square pixels, for each rank but Notice

std::vector<HudPlace*> placed;

Rect Common(const Rect& a, const Rect& b) {
  return {{std::max(a.Min.X, b.Min.X), std::max(a.Min.Y, b.Min.Y)},
          {std::min(a.Max.X, b.Max.X), std::min(a.Max.Y, b.Max.Y)}};
}
float Area(const Rect& area) { return std::max(area.Width(), 0.f) * std::max(area.Height(), 0.f); }
Rect Raised(const Rect& area, float by) { return {area.Min + Vec2{0, by}, area.Max + Vec2{0, by}}; }
}  // namespace

float HudPlace::MatchFor(Vec2 screen) {
  constexpr float WideScreen = 5.f / 3;  // on wider screens, height is scarcer than width
  return screen.X / screen.Y > WideScreen ? 1 : 0;
}

void HudPlace::Describe(Fields& f) {
  f("rank", _rank);
  f("way", _way);
  f("gap", _gap);
  f("most", _most);
  f("fades", _fades);
  f("overWindows", _overWindows);
  f("filled", _filled);
}

void HudPlace::OnCreated() {
  _scaler = FindAbove<UiScaler>();
  _usual = Find<UiRect>()->AnchoredPosition();
  if (_scaler) _scaler->Match = MatchFor(Screen::Size());
}

void HudPlace::OnEnabled() { placed.push_back(this); }
void HudPlace::OnDisabled() { std::erase(placed, this); }

void HudPlace::OnLateFrame() {
  if (_scaler) _scaler->Match = MatchFor(Screen::Size());
  if (_way != Way::Stays || _overWindows != 0) KeepClear();
  if (_fades) Fade();
}

Rect HudPlace::ShownPart() const {
  const Rect whole = Find<UiRect>()->ScreenRect();
  return _filled ? Common(whole, _filled->ScreenRect()) : whole;
}

std::optional<HudPlace::Taken> HudPlace::TellTaken() const {
  const UiCanvas* canvas = UiCanvas::DrawnOn(Tf());
  if (!canvas || !canvas->Running() || !IsSeen(Tf())) return std::nullopt;
  const Rect taken = ShownPart();
  const Vec2 softEdge = Vec2{1, 1} * (std::min(_gap, 0.f) * canvas->Root().ScaleFactor());
  const Rect firm{taken.Min - softEdge, taken.Max + softEdge};
  if (std::round(Area(firm)) <= 0) return std::nullopt;  // such as an empty list
  return Taken{_rank, firm};
}

const std::vector<HudPlace::Taken>& HudPlace::AllTaken() {
  static std::vector<Taken> taken;
  static uint64_t askedAt = 0;
  if (std::exchange(askedAt, Time::Frame()) == Time::Frame()) return taken;
  taken.clear();
  for (const HudPlace* place : placed)
    if (const auto one = place->TellTaken()) taken.push_back(*one);
  return taken;
}

// A place without children shows nothing, so it is skipped: it only keeps other places away.
bool HudPlace::IsTaken(Vec2 pixel) {
  return std::ranges::any_of(placed, [&](const HudPlace* place) {
    const auto taken = place->Tf().Children().empty() ? std::nullopt : place->TellTaken();
    return taken && taken->OnScreen.Contains(pixel);
  });
}

// Returns how far to move up (or, below 0, down) from the usual position, so that as little as possible is covered. It
// is enough to try the usual position, the farthest one, and those just below and just above each other place.
float HudPlace::FindShift(const Rect& usual, float scale) const {
  if (_way == Way::Stays) return 0;
  const float sign = _way == Way::Up ? 1.f : -1.f;
  const float toEdge = _way == Way::Up ? Screen::Size().Y - usual.Max.Y : usual.Min.Y;
  const float most = std::min(_most, toEdge / scale);
  const Vec2 softEdge = Vec2{1, 1} * std::min(_gap, 0.f) * scale;
  auto coveredAt = [&](float distance) {
    const Rect area = Raised({usual.Min - softEdge, usual.Max + softEdge}, sign * distance * scale);
    Covered covered{};
    for (const Taken& other : AllTaken())
      if (KeepsClearOf(other.Of)) covered[size_t(other.Of)] += std::round(Area(Common(area, other.OnScreen)));
    return covered;
  };
  float best = 0;
  Covered least = coveredAt(0);
  auto attempt = [&](float distance) {
    if (distance <= 0 || distance > most) return;
    const Covered covered = coveredAt(distance);
    if (covered > least || (covered == least && distance >= best)) return;
    best = distance;
    least = covered;
  };
  if (least == Covered{}) return 0;
  attempt(most);
  for (const Taken& other : AllTaken()) {
    if (!KeepsClearOf(other.Of)) continue;
    const bool goesUp = _way == Way::Up;
    const float before = goesUp ? other.OnScreen.Min.Y - usual.Max.Y : usual.Min.Y - other.OnScreen.Max.Y;
    const float beyond = goesUp ? other.OnScreen.Max.Y - usual.Min.Y : usual.Max.Y - other.OnScreen.Min.Y;
    attempt(before / scale - _gap);
    attempt(beyond / scale + _gap);
  }
  return sign * best;
}

void HudPlace::KeepClear() {
  UiRect& area = *Find<UiRect>();
  if (_overWindows != 0 && WindowManager::ActiveWindows.Any()) {
    const float half = static_cast<UiRect&>(*area.Parent()).Length(Axis::Y) / 2;
    area.SetAnchoredPosition({_usual.X, _overWindows * half});
    return;
  }
  const UiCanvas* canvas = UiCanvas::Of(Tf());
  const float scale = canvas ? canvas->Root().ScaleFactor() : 1;
  const Rect usual = Raised(ShownPart(), (_usual.Y - area.AnchoredPosition().Y) * scale);
  const Vec2 place = _usual + Vec2{0, FindShift(usual, scale)};
  if (place != area.AnchoredPosition()) area.SetAnchoredPosition(place);
}

// Fades this place while a more important one covers it: a panel stays faintly visible; news disappear and wait.
// On-screen controls don't count, since they would never make room: a panel's last line may lie under a control, and
// news are shown over controls for a few seconds and let presses through.
void HudPlace::Fade() {
  constexpr float PerSecond = 5;
  const bool isNews = _rank == Rank::News;
  const Rect own = Find<UiRect>()->ScreenRect();
  auto isCoveredBy = [&](auto counts) {
    return std::ranges::any_of(AllTaken(), [&](const Taken& other) {
      return counts(other.Of) && std::round(Area(Common(other.OnScreen, own))) > 0;
    });
  };
  _hasRoom = !isCoveredBy([&](Rank other) { return KeepsClearOf(other); });
  const bool goes = isCoveredBy([&](Rank other) { return other < std::min(_rank, Rank::Control); });
  const float faded = isNews ? 0 : 0.15f;
  UiGroup& group = *Find<UiGroup>();
  group.SetAlpha(MoveTowards(group.Alpha(), goes ? faded : 1, PerSecond * float(Time::Delta())));
  if (isNews) group.SetBlocksHits(_hasRoom);  // not a panel: it lies below the controls, and its buttons must work
}
