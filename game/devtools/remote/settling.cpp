/*
 * Decides when the game has come to rest after a command. Step is meant to be called again and
 * again: it gathers the reasons to wait from Busy, and returns nothing while it waits, a summary
 * once the quiet has lasted, or throws when the deadline has passed. Busy does more than look: it
 * closes the windows that follow the hero's death, and throws if the menu's hero takes too long.
 * The free functions only report on windows and controls and share no state with the class.
 */
#include "game/devtools/remote/settling.hpp"

#include <fmt/ranges.h>

#include "engine/ui/ui_events.hpp"
#include "engine/ui/widgets/ui_selectable.hpp"
#include "game/app/menu/menu.hpp"
#include "game/app/streaming/world_streamer.hpp"
#include "game/combat/health/health.hpp"
#include "game/devtools/members/converters.hpp"
#include "game/devtools/remote/real_now.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/loading/i_loading_screen.hpp"
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"

class Window_ArenaScore;
class Window_Defeat;

namespace {
constexpr int QuietSeconds = 5, LoadGraceSeconds = 3, MenuHeroSeconds = 60;
// Both limits must be met. At 60 fps the 5 s decide, as 300 frames have passed by then; at 4 fps
// only 20 have, so the hold lasts 7.5 s, until there are 30.
constexpr uint64_t QuietFrames = 30;
constexpr float TargetRadius = 5;
}  // namespace

std::string NamesOfOpenWindows() {
  std::vector<std::string> names;
  for (auto window : WindowManager::ActiveWindows.Windows())
    if (window) names.push_back(window->Object().Name);
  return fmt::format("{}", fmt::join(names, ", "));
}

bool IsAWindowFading() {
  using enum WindowBase::WindowState;
  return std::ranges::any_of(WindowManager::ActiveWindows.Windows(), [](auto window) {
    return window &&
           (window->State() == Opening || window->State() == Closing || window->InteractionsBlocker().IsActive());
  });
}

bool HasAnythingJustCome() {
  const UiEvents* events = UiEvents::Current();
  return (events && events->HasFocusJustCome()) ||
         std::ranges::any_of(UiSelectable::Active(), [](const UiSelectable* control) {
           // A control with IPressedUnseen doesn't count, however new it is.
           return PressJudge::HasJustCome(control->SeenSince()) && !control->Find<IPressedUnseen>();
         });
}

Settling::Settling(std::string id, Expectation expectation)
    : _id(std::move(id)), _expectation(expectation), _startedAt(RealNow()) {}

// Stays true after the loading itself is done, until the screen is fully hidden.
bool Settling::IsLoadingScreenShown() {
  const auto screen = Facade::LoadingScreen;
  return screen && (screen->IsInProcess() || !screen->IsFullHided());
}

bool Settling::IsHeroBefore() const { return Facade::Player.Get() == _expectation.HeroBefore.Get(); }

// Height is left out. Without a target or a hero there is no distance, and an empty optional
// compares as less than any number, so Busy then doesn't wait for the target.
std::optional<float> Settling::DistanceToTarget() const {
  if (!_expectation.Target || !Facade::Player) return std::nullopt;
  return Length(Flat(Facade::Player->Tf().Position() - *_expectation.Target));
}

void Settling::DeclineRevive() {
  // Busy comes here at every step while he is dead; the exchange keeps the same death from
  // counting again. The target is dropped because the respawn may put him far from it, and the
  // wait would then run into the deadline.
  if (std::exchange(_deadHero, Facade::Player) != Facade::Player) {
    ++_deaths;
    _expectation.Target.reset();
    Log::Info("[Remote] {} the hero died at {}: declining the revive, waiting for the respawn", _id,
              ConvertToString(_deadHero->Tf().Position()));
  }
  // Closes at most one window per step, and only a fully opened one; one that is still opening is
  // left for a later step.
  for (IWindowHandler handler : {IWindowHandler(WindowOf<Window_Defeat>), IWindowHandler(WindowOf<Window_ArenaScore>)})
    if (auto window = WindowManager::FindOpen(handler); window && window->State() == WindowBase::WindowState::Opened) {
      window->Close();
      return;
    }
}

void Settling::WaitForMenuHero() {
  // The time runs from the first call of an unbroken wait, as Busy clears it when the wait ends.
  // This limit holds whatever deadline Step was given.
  if (!_menuHeroWaitSince) _menuHeroWaitSince = RealNow();
  if (RealNow() - *_menuHeroWaitSince > MenuHeroSeconds)
    throw TimeoutException(fmt::format("menu hero did not appear in {} s", MenuHeroSeconds));
}

std::vector<std::string_view> Settling::Busy() {
  const Ref<Player> hero = Facade::Player;
  const bool inMenu = Menu::IsOpen() && !_expectation.NewHero;
  std::vector<std::string_view> busy;
  auto note = [&](bool holds, std::string_view reason) {
    if (holds) busy.push_back(reason);
    return holds;
  };
  if (note(!inMenu && hero && !hero->Health()->IsAlive(), "hero respawn")) DeclineRevive();
  note(IsLoadingScreenShown(), "loading screen");
  note(WorldStreamer::IsLoading(), "world streaming");
  note(DungeonBlock::IsLoading(), "dungeon blocks");
  if (note(inMenu && !Menu::IsHeroReady(), "menu hero"))
    WaitForMenuHero();
  else
    _menuHeroWaitSince.reset();
  note(!inMenu && hero && !hero->Input().Enabled(), "hero input");
  note(!inMenu && !hero, "hero");
  // A death lifts this demand.
  note(_expectation.NewHero && _deaths == 0 && IsHeroBefore(), "new hero");
  note(DistanceToTarget() > TargetRadius, "hero at the target");
  return busy;
}

std::optional<std::string> Settling::Step(int sceneChanges, double deadline) {
  const auto busy = Busy();
  // Stays true once set. A load that came and went between two steps still shows in the changed
  // hero or the count of scene changes.
  _activitySeen |= !busy.empty() || !IsHeroBefore() || sceneChanges != _expectation.SceneChangesBefore;
  const bool hasStarted = _activitySeen || _expectation.IsBrief || !_expectation.Grace ||
                          RealNow() - _expectation.IssuedAt >= LoadGraceSeconds;
  // Keeps the calm before a load from being taken for rest during the first 3 s. This text hides
  // no reason, as any reason would have set _activitySeen.
  const std::string text = hasStarted ? fmt::format("{}", fmt::join(busy, ", ")) : "a load to begin";

  if (std::exchange(_waitingFor, text) != text) {
    if (text.empty())
      Log::Info("[Remote] {} quiet, holding {} s and {} frames", _id, QuietSeconds, QuietFrames);
    else
      Log::Info("[Remote] {} waiting for {}", _id, text);
  }
  if (!text.empty()) {
    // One busy step starts the hold anew, even after 4 of the 5 s.
    _quietSince.reset();
  } else if (!_quietSince) {
    // The first quiet step only starts the clock, so even a brief wait needs two quiet steps in a
    // row, and Summary finds _quietSince set.
    _quietSince = RealNow();
    _quietFrame = Time::Frame();
  } else if (_expectation.IsBrief ||
             (RealNow() - *_quietSince >= QuietSeconds && Time::Frame() - _quietFrame >= QuietFrames)) {
    return Summary();
  }

  if (RealNow() <= deadline) return std::nullopt;
  const auto distance = DistanceToTarget();
  throw TimeoutException(fmt::format("timeout after {:.0f} s, still waiting for {}{}",
                                     RealNow() - _expectation.IssuedAt, text.empty() ? "the quiet period" : text,
                                     distance ? fmt::format(", {:.0f} m from the target", *distance) : ""));
}

std::string Settling::Summary() const {
  const double fps = double(Time::Frame() - _quietFrame) / (RealNow() - *_quietSince);
  // Counts from the construction, while the timeout message in Step counts from IssuedAt.
  std::string text = fmt::format("settled in {:.1f} s ({:.0f} fps at rest)", RealNow() - _startedAt, fps);
  if (Facade::Player) text += ", hero at " + ConvertToString(Facade::Player->Tf().Position());
  if (auto distance = DistanceToTarget()) text += fmt::format(", {:.1f} m from the target", *distance);
  text += Menu::IsOpen() ? ", in the main menu" : Facade::InDungeon() ? ", in a dungeon" : ", in the world";
  if (_deaths > 0) text += fmt::format(", died {}x and respawned", _deaths);
  if (const std::string windows = NamesOfOpenWindows(); !windows.empty()) text += ", open windows: " + windows;
  return text;
}
