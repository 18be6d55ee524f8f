/*
 * Decides whether a zoom hint may appear, counts it in the shared storage and runs its
 * demonstration and fade. OfferAtOpening chooses a hint and passes it to Offer, which applies the
 * limits, counts it and calls Show. Show itself checks and counts nothing, which is what Preview
 * relies on. A hint ends by a press or by time: Hide clears _isShown and the bubbles at once, but
 * the demonstrations play on until the fade is done. Init has to supply the sliders before a
 * slider hint can be placed at one.
 */
#include "game/ui/windows/map/zoom/map_zoom_hint.hpp"

#include "engine/input/input.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/map/layers/fade.hpp"

REGISTER_TYPE(MapZoomHint);

DEBUG_COMMAND(&MapZoomHint::Report,
              {.Prefix = "map",
               .Name = "zoom-hints",
               .Description = "How many times each map zoom hint was shown. Every hint (zoom out or in, by fingers, "
                              "the slider or the wheel) shows 2 times, at most once per map opening"});
DEBUG_COMMAND(&MapZoomHint::ResetCounters,
              {.Prefix = "map",
               .Name = "zoom-hints-reset",
               .Description = "Show every map zoom hint 2 more times: sets the six counters to 0. Reopen the map if it "
                              "was opened while every hint was used up"});
DEBUG_COMMAND(&MapZoomHint::Preview, {.Prefix = "map",
                                      .Name = "zoom-hint",
                                      .Description = "Show one map zoom hint in the open map now, without counting it",
                                      .Options = {{"direction"}, {"input"}}});

namespace {
auto& HintCounters() { return Facade::Storage->SharedStorage->Progress.MapZoomHintsShown; }

template <class F> void ForEachHint(F visit) {
  for (auto direction : MapZoomHint::Directions)
    for (auto input : MapZoomHint::Inputs) visit(direction, input);
}

// Returns the value whose whole name equals the word, so "PINCH" finds Pinch but "pin" finds
// nothing. The cast to uint8_t is needed because std::tolower is undefined for negative char
// values.
template <class E, size_t N> std::optional<E> NamedInAnyCase(const E (&values)[N], std::string_view word) {
  const auto lower = [](char letter) { return std::tolower(uint8_t(letter)); };
  for (E value : values)
    if (std::ranges::equal(EnumName(value), word, {}, lower, lower)) return value;
  return std::nullopt;
}
}  // namespace

// The result is both the key of the stored counter and the end of the text's key in Show. Renaming
// an enum value therefore loses its count and its text.
std::string MapZoomHint::KeyOf(Direction direction, Input input) {
  return fmt::format("{}-{}", EnumName(direction), EnumName(input));
}

// A hint with no counter yet has never been shown, so it counts as 0.
int MapZoomHint::ShownCount(Direction direction, Input input) {
  const auto* counter = HintCounters().TryGetItem(KeyOf(direction, input));
  return counter ? counter->State.Value() : 0;
}

bool MapZoomHint::AnyLeft() {
  bool any = false;
  ForEachHint([&](Direction direction, Input input) { any |= ShownCount(direction, input) < ShowsPerHint; });
  return any;
}

// Touch needs two things: LastUsed holds for the touchscreen, and the keyboard is not in use. The
// player's own input answers the second; while there is no player, LastUsed for the mouse does.
bool MapZoomHint::TouchIsActive() {
  const bool usesKeyboard =
      Facade::Player ? Facade::Player->Input().IsKeyboard() : bool(::Input::LastUsed(DeviceKind::Mouse));
  return ::Input::LastUsed(DeviceKind::Touchscreen) && !usesKeyboard;
}

std::string MapZoomHint::Report() {
  std::string report;
  ForEachHint([&](Direction direction, Input input) {
    report += fmt::format("{} {}/{}  ", KeyOf(direction, input), ShownCount(direction, input), ShowsPerHint);
  });
  // Cuts the two spaces after the last entry. If "Out-Pinch 1/2  " stood alone, its last other
  // character would be at 12, so 13 characters stay.
  return report.substr(0, report.find_last_not_of(' ') + 1);
}

std::string MapZoomHint::ResetCounters() {
  ForEachHint([](Direction direction, Input input) { HintCounters()[KeyOf(direction, input)].State = 0; });
  // Without this, Offer would still refuse the hints already shown since the map opened, although
  // their counters are 0.
  if (_current) _current->_shownThisOpening.clear();
  return "map zoom hints reset: " + Report();
}

std::string MapZoomHint::Preview(std::string directionWord, std::string inputWord) {
  if (!_current) return "no map zoom hint loaded: open the map (after map.zoom-hints-reset if every hint was used up)";
  const auto direction = NamedInAnyCase(Directions, directionWord);
  const auto input = NamedInAnyCase(Inputs, inputWord);
  if (!direction || !input) return "direction: out or in; input: pinch, slider or wheel";
  // Goes past Offer, so it replaces a visible hint and leaves the counters and _shownThisOpening
  // as they are.
  _current->Show(*direction, *input);
  return "showing " + KeyOf(*direction, *input);
}

void MapZoomHint::Describe(Fields& f) {
  f("canvasGroup", _canvasGroup, Fill::Self);
  f("visibleSeconds", _visibleSeconds);
  f("fadeSeconds", _fadeSeconds);
  f("openingDelaySeconds", _openingDelaySeconds);
  f("centre", _centre, Fill::Required);
  f("slider", _slider, Fill::Required);
}

// Starts hidden, with both demonstrations inactive. The group takes no hits, and any press on any
// device hides a visible hint. _current is how the static console functions reach this object.
void MapZoomHint::OnCreated() {
  _current = this;
  _canvasGroup->SetAlpha(0);
  _canvasGroup->SetBlocksHits(false);
  _canvasGroup->SetInteractable(false);
  StopDemonstrations();
  ::Input::AnyPress.Add(this, [this](InputDevice&, ControlId) { Hide(); });
}

// The map's slider serves the Out hints and the regions' slider the In hints, since each hint
// plays in the view that the player is about to leave.
void MapZoomHint::Init(Ref<UiRect> mapSlider, Ref<UiRect> regionsSlider) {
  _mapSlider = mapSlider;
  _regionsSlider = regionsSlider;
}

Task<> MapZoomHint::OfferAtOpening(double openedAt, Callback<std::optional<Direction>()> limitReached) {
  // Waits only for what is left of the delay: with 1 s and a map opened 0.4 s ago, 0.6 s. If the
  // delay has already passed, there is no wait.
  const double wait = _openingDelaySeconds - (Time::Now(Clock::Unscaled) - openedAt);
  if (wait > 0) co_await Wait::Seconds(wait, this, Clock::Unscaled);
  // Asked after the wait, because the zoom may have changed meanwhile. No direction means no hint.
  const std::optional<Direction> direction = limitReached();
  // Another call may have shown a hint during the wait. The opening hint gives way to it, even if
  // it is hidden again by now.
  if (_isShown || !_shownThisOpening.empty() || !direction) co_return;

  const Input usual = TouchIsActive() ? Input::Pinch : Input::Wheel;
  // When the usual input's hint is used up, the slider's takes its place. Offer still checks that
  // one's own count.
  Offer(*direction, ShownCount(*direction, usual) < ShowsPerHint ? usual : Input::Slider);
}

void MapZoomHint::Offer(Direction direction, Input input) {
  if (_isShown || _shownThisOpening.contains({direction, input}) || ShownCount(direction, input) >= ShowsPerHint)
    return;
  _shownThisOpening.insert({direction, input});
  // Counted as it starts, so a hint that a press hides at once still uses up one of its shows.
  HintCounters()[KeyOf(direction, input)].State += 1;
  Show(direction, input);
}

void MapZoomHint::Show(Direction direction, Input input) {
  // The last demonstration may still be playing, even during its fade. Play would add a second set
  // of tweens on top, or leave the other demonstration visible.
  StopDemonstrations();
  _shownDirection = direction;
  _shownInput = input;
  _isShown = true;
  _shownAt = Time::Now(Clock::Unscaled);

  const LocString text("Master", Name("MapZoomHint-" + KeyOf(direction, input)));
  if (input == Input::Slider)
    _slider->Play(direction, direction == Direction::In ? _regionsSlider : _mapSlider, text);
  else
    _centre->Play(direction, input, text);
  FadeLayer(*_canvasGroup, true, _fadeSeconds).On(Clock::Unscaled);
}

void MapZoomHint::Hide() {
  // Hide runs on every press, so the flag lets only the first call after Show start the fade; the
  // others do nothing.
  if (!std::exchange(_isShown, false)) return;
  _centre->HideBubble();
  _slider->HideBubble();
  FadeLayer(*_canvasGroup, false, _fadeSeconds).On(Clock::Unscaled).OnDone(this, &MapZoomHint::StopDemonstrations);
}

void MapZoomHint::StopDemonstrations() {
  _centre->Stop();
  _slider->Stop();
}

void MapZoomHint::OnFrame() {
  if (_isShown && Time::Now(Clock::Unscaled) >= _shownAt + _visibleSeconds) Hide();
}
