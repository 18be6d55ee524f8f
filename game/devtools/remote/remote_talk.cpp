// Commands that talk with people. The setting `talk` chooses how the player goes on from line to line.
#include <set>

#include "engine/core/task_groups.hpp"
#include "engine/ui/ui_driver.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/devtools/commands/finding.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/remote/real_now.hpp"
#include "game/devtools/remote/remote_commands.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/devices/input_device_change_handler.hpp"
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/windows/dialogue/dialogue_overlay.hpp"

namespace {
const Setting<std::string> TalkManner{
    "talk", "patient", "how `talk` goes on: by F as each line is out, by F every half second, or by the box's button",
    "patient|hurried|box"};

// The commands that go on to the next line, for the device that `ui.device` has chosen.
struct Presses {
  std::string_view GoOn, Box;
};
Presses PressesByDevice() {
  using enum InputDeviceChangeHandler::DebugInputType;
  switch (InputDeviceChangeHandler::CurrentDebugInputType()) {
    case Touch: return {"ui.tap Interact", "ui.tap DialogueOverlay/skipTextAnimation"};
    case Gamepad: return {"ui.pad buttonWest", "ui.pad buttonSouth"};
    default: return {"ui.key F", "ui.click DialogueOverlay/skipTextAnimation"};
  }
}

// Talks with one person. Closes the window of a reward, as a player would do. Throws if any other window opens, or if a
// press would start anything else while the person has more to say.
class RemoteListener : public Entity {
 public:
  RemoteListener(std::string_view name, std::string topic)
      : _person(Finding::Usable(name)), _topic(std::move(topic)), _manner(Facade::Host->Settings[TalkManner]) {}

  // Goes on to the next line. Returns false if the person has no more to say. A player in a hurry presses a few more
  // times before he notices that.
  Task<bool> HearNextLine() {
    constexpr double SecondsToAnswer = 10;
    const Ptr<DialogueToken> before = Line();
    if (IsPatient()) co_await EndOfLine();
    const double deadline = RealNow() + SecondsToAnswer;
    for (int tries = 0; !HasSpokenSince(before); ++tries) {
      if (RealNow() > deadline) throw std::runtime_error("no line came");
      if (_entry || tries > 0) co_await Wait::Seconds(IsPatient() ? Patience : Hurry, {}, Clock::Real);
      if (HasSpokenSince(before)) break;
      const bool isRewarded = PutRewardAway();
      if (IsSilent() && (IsPatient() || isRewarded || tries > PressesInVain)) co_return false;
      co_await Press();
    }
    co_return true;
  }

  static Task<> EndOfLine() {
    if (const auto line = Line()) co_await line->WaitForCompletion();
  }

  // Listens until the person repeats himself or has no more to say, and returns the number of different lines. A player
  // in a hurry skips the repeated line, and must not hear it once more.
  Task<int> HearOut() {
    std::set<std::string> heard;
    std::string last;
    for (bool isNew = true; isNew && co_await HearNextLine();) {
      last = co_await Words();
      isNew = heard.insert(last).second;
    }
    for (const auto line = Line(); !IsPatient() && line && line->IsActive();) {
      co_await Wait::Seconds(Hurry, {}, Clock::Real);
      co_await Press();
      if (Line() != line && co_await Words() == last) throw std::runtime_error("he says the same anew: " + last);
    }
    co_await EndOfLine();
    co_return int(heard.size());
  }

 private:
  static constexpr double Hurry = 0.5, Patience = 1;
  static constexpr int PressesInVain = 4;

  // Presses the button to go on. The first time, or if the person is out of reach, also walks up to him and chooses the
  // topic.
  Task<> Press() {
    if (WindowManager::ActiveWindows.Any()) co_return;  // the window of a reward has just opened or is closing
    const Ref<PlayerInteractor> hero = &RemoteHero::RequireHero().Interactor();
    RemoteCommands& player = *RemoteCommands::Instance;
    const bool isInReach = IsSilent() || Contains(hero->SelectedInteractables(), _person);
    if (_entry && isInReach && _manner == "box" && IsSpeaking() && Facade::DialogueOverlay->IsShown()) {
      co_await player.DoAsync(std::string(PressesByDevice().Box));
    } else if (_entry && isInReach) {
      ExpectChoice(*hero);
      co_await player.DoAsync(std::string(PressesByDevice().GoOn));
    } else {
      co_await player.Hero.UseAsync(_person, _topic);
      _entry = hero->CurrentSelectedInteraction();
    }
    ExpectChoice(*hero);
  }

  static Task<std::string> Words() {
    constexpr double SecondsToShow = 0.1;
    co_await Wait::Seconds(SecondsToShow, {}, Clock::Real);
    co_return UiDriver().Read("DialogueOverlay/text");
  }

  static Ptr<DialogueToken> Line() { return Facade::DialogueOverlay->LastLine(); }
  bool IsPatient() const { return _manner == "patient"; }

  bool IsSpeaking() const {
    const auto speaker = Line() ? Line()->Character.As<Component>() : nullptr;
    return speaker && speaker == _person.As<Component>();
  }

  bool HasSpokenSince(const Ptr<DialogueToken>& line) const { return IsSpeaking() && Line() != line; }

  bool IsSilent() const {  // whether the person has no more to say on this topic
    if (!_person || !_person->CanInteract()) return true;
    return _entry && !Contains(_person->Interactions(), _entry);
  }

  // Throws if the person has more to say, but the next press of F would do something else.
  void ExpectChoice(const PlayerInteractor& hero) const {
    const Ref<IInteraction> chosen = hero.CurrentSelectedInteraction();
    if (!chosen || IsSilent() || (chosen == _entry && chosen->Interactable() == _person)) return;
    throw std::runtime_error(fmt::format("F would now mean '{}' of {}", RemoteHero::NameOf(*chosen),
                                         chosen->Interactable()->transform().Object().Name));
  }

  static bool PutRewardAway() {  // returns whether there was a reward
    const bool isRewarded = WindowManager::ActiveWindows.Any();
    for (auto window : std::vector(WindowManager::ActiveWindows.Windows())) {
      if (!window) continue;
      if (window->Object().Name != "ReceivedItem")
        throw std::runtime_error("a window has opened: " + NamesOfOpenWindows());
      window->Close();
    }
    return isRewarded;
  }

  const Ref<IInteractable> _person;
  const std::string _topic, _manner;
  Ref<IInteraction> _entry;
};

// Waits for up to 3 s: a soldier may still be looking at the last enemy.
Task<> UntilHeCanBeAsked(std::string name) {
  constexpr double SecondsToTurn = 3;
  const auto canBeAsked = [name] {
    try {
      return bool(Finding::Usable(name));
    } catch (const std::invalid_argument&) { return false; }
  };
  co_await AnsweredWithin(Wait::Until({}, canBeAsked), SecondsToTurn);
}

Task<std::string> TalkWith(std::string name, int lines, std::string topic) {
  co_await UntilHeCanBeAsked(name);
  const auto hero = std::make_unique<RemoteListener>(name, topic);
  for (int said = 0; said < lines; ++said)
    if (!co_await hero->HearNextLine()) throw std::runtime_error("he has no more to say");
  co_await RemoteListener::EndOfLine();
  co_return fmt::format("heard {}", lines);
}

Task<std::string> HearOut(std::string name, std::string topic) {
  co_await UntilHeCanBeAsked(name);
  const auto hero = std::make_unique<RemoteListener>(name, topic);
  co_return fmt::format("heard {}", co_await hero->HearOut());
}
}  // namespace

DEBUG_COMMAND(&TalkWith,
              {.Name = "talk",
               .Description = "Run to the person with <name>, and hear so many <lines> of a <topic>",
               .Options = {{"name"}, {"lines", "1"}, {.Name = "topic", .Default = "Talk", .TakesTheRest = true}}});
DEBUG_COMMAND(&HearOut, {.Description = "The same until he repeats himself",
                         .Options = {{"name"}, {.Name = "topic", .Default = "Talk", .TakesTheRest = true}}});
