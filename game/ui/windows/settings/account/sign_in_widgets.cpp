// Buttons that sign in to the store's game services and open their screens, and the widgets that show whether the
// player is signed in.
#include "engine/data/types.hpp"
#include "game/arena/arena_board.hpp"
#include "game/core/pause_stack.hpp"
#include "game/platform/achievements_provider.hpp"
#include "game/platform/cloud/cloud_auth.hpp"
#include "game/platform/cloud/cloud_drive.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/widgets/ui_alert.hpp"
#include "game/ui/kit/widgets/while_busy.hpp"

// Runs the subclass's task on a click and keeps the button disabled until that task ends, so an
// impatient second click can't start another sign-in meanwhile.
class ServiceButton : public Component {
 public:
  void OnCreated() override {
    _button->Clicked.Add(this, [this] { return DisabledDuring(_button, Run()); });
  }
  void Describe(Fields& f) override { f("button", _button, Fill::Self); }

 private:
  virtual Task<> Run() = 0;
  Ref<UiButton> _button;
};

class ManualLogInButton : public ServiceButton {
  Task<> Run() override { co_await Facade::CloudAuth->ManualLogIn(); }
};
REGISTER_TYPE(ManualLogInButton);

// The game is paused only during the call that opens the store's screen: OpenGui doesn't wait for the screen.
class AchievementsButton : public ServiceButton {
  Task<> Run() override {
    // Awaited before the pause, so the game isn't paused for as long as the sign-in takes.
    co_await Facade::CloudAuth->ManualLogIn();
    PauseStack::Pause("achievements");
    // Lifts the pause even if OpenGui throws. The key must be the one given to Pause.
    const Finally goOn{[] { PauseStack::TryUnpause("achievements"); }};
    co_await Facade::AchievementsProvider->OpenGui();
  }
};
REGISTER_TYPE(AchievementsButton);

class LeaderboardButton : public ServiceButton {
  Task<> Run() override {
    // The board is requested only after the sign-in call has ended; an exception from it skips the
    // board.
    co_await Facade::CloudAuth->ManualLogIn();
    co_await ArenaBoard::Show("leaderboards");
  }
};
REGISTER_TYPE(LeaderboardButton);

// Raises one alert while cloud saves can't work for lack of a sign-in or because the drive is off.
// Both at once still count as 1, not 2.
class LogInAlertSource : public Component, public IAlertSource {
 public:
  int Count() const override { return !Facade::CloudAuth->IsSignedIn() || CloudDrive::IsOff() ? 1 : 0; }
  void OnCreated() override {
    // These two events cover the two inputs of Count. An input added there needs its event here
    // too, or the alert would keep showing an old count.
    auto tell = [this](auto&&...) { Updated.RaiseGuarded(); };
    Facade::CloudAuth->IsSignedInChanged.Add(this, tell);
    CloudDrive::IsOffChanged.Add(this, tell);
  }
};
REGISTER_TYPE(LogInAlertSource);

// Switches two sets of objects, one for a signed-in player and one for a signed-out player. The
// event passes the auth service to UpdateUI; OnEnabled passes it by hand, so the objects are right
// before the first change happens.
class LogInIndicator : public Component {
 public:
  void OnCreated() override { Facade::CloudAuth->IsSignedInChanged.Add(this, &LogInIndicator::UpdateUI); }
  void OnEnabled() override { UpdateUI(*Facade::CloudAuth); }
  void Describe(Fields& f) override {
    f("loggedIn", _loggedIn);
    f("loggedOff", _loggedOff);
  }

 private:
  void UpdateUI(ICloudAuth& auth) {
    // Empty references are skipped, so the lists may have gaps.
    for (auto object : _loggedIn)
      if (object) object->SetActive(auth.IsSignedIn());
    for (auto object : _loggedOff)
      if (object) object->SetActive(!auth.IsSignedIn());
  }

  std::vector<Ref<SceneObject>> _loggedIn, _loggedOff;
};
REGISTER_TYPE(LogInIndicator);
