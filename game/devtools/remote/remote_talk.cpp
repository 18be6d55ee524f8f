// The commands that hear people out, in one of the ways in which players go on from line to line.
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

// As it is done with what `ui.device` has put into the player's hands.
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

// Who hears one person. A press that would mean anybody or anything else is a failure, and so is a window that opens
// meanwhile; only a reward is put away, as a player would.
class RemoteListener : public Entity {
 public:
  RemoteListener(std::string_view name, std::string topic)
      : _person(Finding::Usable(name)), _topic(std::move(topic)), _manner(Facade::Host->Settings[TalkManner]) {}

  // Whether there was one: some have no more to say, and nothing may come of pressing on then.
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

  // Until he repeats himself. Who is in a hurry presses that away, and must not be told the same once more.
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

  // The first press also walks up to him, and picks the topic. From then on the player only presses on.
  Task<> Press() {
    if (WindowManager::ActiveWindows.Any()) co_return;  // a reward, that has just come or isn't gone yet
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

  bool IsSilent() const {  // as far as this topic goes
    if (!_person || !_person->CanInteract()) return true;
    return _entry && !Contains(_person->Interactions(), _entry);
  }

  // Or the next press of F would do something else.
  void ExpectChoice(const PlayerInteractor& hero) const {
    const Ref<IInteraction> chosen = hero.CurrentSelectedInteraction();
    if (!chosen || IsSilent() || (chosen == _entry && chosen->Interactable() == _person)) return;
    throw std::runtime_error(fmt::format("F would now mean '{}' of {}", RemoteHero::NameOf(*chosen),
                                         chosen->Interactable()->transform().Object().Name));
  }

  static bool PutRewardAway() {  // whether there was one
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

// A soldier may still have his eyes on the last enemy.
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
