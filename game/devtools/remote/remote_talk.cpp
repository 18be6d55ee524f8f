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
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/windows/dialogue/dialogue_overlay.hpp"

namespace {
const Setting<std::string> TalkManner{
    "talk", "patient", "how `talk` goes on: by F as each line is out, by F every half second, or by the box's button",
    "patient|hurried|box"};

// Who hears one person. A press that would mean anybody or anything else is a failure, and so is a window that opens
// meanwhile; only a reward is put away, as a player would.
class RemoteListener : public Entity {
 public:
  RemoteListener(std::string_view name, std::string topic)
      : _person(Finding::Usable(name)), _topic(std::move(topic)), _manner(Facade::Host->Settings[TalkManner]) {}

  Task<> HearNextLine() {
    constexpr double SecondsToAnswer = 10;
    const double pause = IsPatient() ? Patience : Hurry;
    const Ptr<DialogueToken> before = Facade::DialogueOverlay->LastLine();
    if (IsPatient()) co_await EndOfLine();
    if (_entry) co_await Wait::Seconds(pause, {}, Clock::Real);
    const double deadline = RealNow() + SecondsToAnswer;
    do {
      if (RealNow() > deadline) throw std::runtime_error("no line came");
      PutRewardAway();
      co_await Press();
    } while (!co_await AnsweredWithin(Wait::Until({}, [&] { return IsSpeaking() && Line() != before; }), pause));
  }

  static Task<> EndOfLine() {
    if (const auto line = Line()) co_await line->WaitForCompletion();
  }

  // Until he repeats himself, and then to the end of that, which whoever is in a hurry presses away.
  Task<int> HearOut() {
    std::set<std::string> heard;
    for (bool isNew = true; isNew && _person && _person->CanInteract();) {
      co_await HearNextLine();
      co_await Wait::Seconds(SecondsToShow, {}, Clock::Real);
      isNew = heard.insert(UiDriver().Read("DialogueOverlay/text")).second;
    }
    const auto last = Line();
    while (!IsPatient() && last && last->IsActive()) {
      co_await Wait::Seconds(Hurry, {}, Clock::Real);
      co_await Press();
    }
    if (Line() != last) throw std::runtime_error("he began anew");
    co_await EndOfLine();
    co_return int(heard.size());
  }

 private:
  static constexpr double Hurry = 0.5, Patience = 1, SecondsToShow = 0.1;

  // The first press also walks up to him, and picks the topic. From then on the player only presses on.
  Task<> Press() {
    const Ref<PlayerInteractor> hero = &RemoteHero::RequireHero().Interactor();
    RemoteCommands& player = *RemoteCommands::Instance;
    const bool isInReach = Contains(hero->SelectedInteractables(), _person);
    if (_entry && isInReach && _manner == "box" && IsSpeaking() && Facade::DialogueOverlay->IsShown()) {
      co_await player.DoAsync("ui.click DialogueOverlay/skipTextAnimation");
    } else if (_entry && isInReach) {
      ExpectChoice(*hero);
      co_await player.DoAsync("ui.key F");
    } else {
      co_await player.Hero.UseAsync(_person, _topic);
      _entry = hero->CurrentSelectedInteraction();
    }
    ExpectChoice(*hero);
  }

  static Ptr<DialogueToken> Line() { return Facade::DialogueOverlay->LastLine(); }
  bool IsPatient() const { return _manner == "patient"; }

  bool IsSpeaking() const {
    const auto speaker = Line() ? Line()->Character.As<Component>() : nullptr;
    return speaker && speaker == _person.As<Component>();
  }

  // Or the next press of F would do something else.
  void ExpectChoice(const PlayerInteractor& hero) const {
    const Ref<IInteraction> chosen = hero.CurrentSelectedInteraction();
    if (!chosen || (chosen == _entry && chosen->Interactable() == _person)) return;
    throw std::runtime_error(fmt::format("F would now mean '{}' of {}", chosen->Name().Resolve(),
                                         chosen->Interactable()->transform().Object().Name));
  }

  static void PutRewardAway() {
    for (auto window : std::vector(WindowManager::ActiveWindows.Windows())) {
      if (!window) continue;
      if (window->Object().Name != "ReceivedItem")
        throw std::runtime_error("a window has opened: " + NamesOfOpenWindows());
      window->Close();
    }
  }

  const Ref<IInteractable> _person;
  const std::string _topic, _manner;
  Ref<IInteraction> _entry;
};

Task<std::string> TalkWith(std::string name, int lines, std::string topic) {
  const auto hero = std::make_unique<RemoteListener>(name, topic);
  for (int said = 0; said < lines; ++said) co_await hero->HearNextLine();
  co_await RemoteListener::EndOfLine();
  co_return fmt::format("heard {}", lines);
}

Task<std::string> HearOut(std::string name, std::string topic) {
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
