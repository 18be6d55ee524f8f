/*
 * Leads the player out of the game: to store and web pages, to the community, to a prefilled mail
 * for bug reports, or by quitting. The simple buttons derive from OutsideButton and act at once on
 * a click. The links to the game's versions go through OpenLinkOnce instead, which waits a moment
 * and keeps the pressed button disabled meanwhile.
 */
#include "game/ui/windows/settings/account/link_buttons.hpp"

#include "engine/data/types.hpp"
#include "engine/platform/net/http_client.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/app/gameplay/game_exit.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/services/facade_constants.hpp"
#include "game/ui/kit/widgets/while_busy.hpp"

namespace {
using Urls = Facade::Constants::Urls;

const Setting<std::string> SupportAddress{"support-mail", "support@qor.example", "where reports of bugs are sent"};

void OpenLink(std::string_view address) { Facade::Host->Links->Open(address); }

// Takes the address by value, because the coroutine goes on after the caller has returned and a
// view could dangle by the end of the wait.
Task<> OpenLinkSoon(std::string address) {
  co_await Wait::Seconds(0.25, nullptr, Clock::Real);
  OpenLink(address);
}
}  // namespace

// Title and body are escaped, since a plain "&" in the body would start a new field and cut the
// text there. The address is inserted as it is, so it must already be valid in a mailto link.
std::string MailTo::GetMailToUrl(const MailData& mail) {
  return fmt::format("mailto:{}?subject={}&body={}", mail.Email, EscapeUrl(mail.Title), EscapeUrl(mail.Body));
}

Task<> OpenLinkOnce(Ref<UiButton> button, std::string address) {
  return DisabledDuring(button, OpenLinkSoon(std::move(address)));
}

// Subscribes the virtual OnClick once, so a new button needs only its own OnClick and a
// REGISTER_TYPE.
class OutsideButton : public Component {
 public:
  void OnCreated() override { _button->Clicked.Add(this, &OutsideButton::OnClick); }
  void Describe(Fields& f) override { f("button", _button, Fill::Self); }

 private:
  virtual void OnClick() = 0;
  Ref<UiButton> _button;
};

class ExitGameButton : public OutsideButton {
  void OnClick() override { GameExit::QuitAsync().Detach(); }
};
REGISTER_TYPE(ExitGameButton);

class RateTheGameButton : public OutsideButton {
  void OnClick() override {
    OpenLink(Urls::StoreGamePage());
    // Records the click alone; whether the player then rated the game isn't known here.
    Facade::Storage->SharedStorage->PlayerCache.RateGameCache.ClickedInSettings = true;
  }
};
REGISTER_TYPE(RateTheGameButton);

class DiscordButton : public OutsideButton {
  void OnClick() override { OpenLink(Urls::DiscordInvite()); }
};
REGISTER_TYPE(DiscordButton);

class BugReportDiscordButton : public OutsideButton {
  void OnClick() override { OpenLink(Urls::DiscordBugReport()); }
};
REGISTER_TYPE(BugReportDiscordButton);

class BugReportMailButton : public OutsideButton {
  void OnClick() override {
    // The line breaks stay plain here, because GetMailToUrl escapes the whole body.
    const std::string body =
        "I found a bug in the game:\n\n[Describe the bug here]\n\n[Add screenshot here]\n\n"
        "Steps to reproduce:\n1. [Step 1]\n2. [Step 2]\n\nGame Version: " +
        Facade::Constants::AppVersion::AppVersionWithPlatform();
    // The address is looked up at the click, so a changed setting applies to the next report.
    OpenLink(MailTo::GetMailToUrl({Facade::Host->Settings[SupportAddress], "Korvane - Bug Report", body}));
  }
};
REGISTER_TYPE(BugReportMailButton);

class UIAllGameVersionsLinks : public Component {
 public:
  void OnCreated() override {
    Bind(_googlePlayStore, Urls::StoreGamePage());
    Bind(_appleAppStore, Urls::StoreGamePage_AppleAppStore());
    Bind(_vantrell, Urls::StoreGamePage_Vantrell());
    Bind(_devWebSite, Urls::Website());
  }
  void Describe(Fields& f) override {
    f("googlePlayStore", _googlePlayStore, Fill::Required);
    f("appleAppStore", _appleAppStore, Fill::Required);
    f("vantrell", _vantrell, Fill::Required);
    f("devWebSite", _devWebSite, Fill::Required);
  }

 private:
  // The handler keeps its own copy of the address, as the view passed in may not live as long as
  // the button. It returns the task of OpenLinkOnce, which disables only the button that was
  // pressed, so the other links stay usable.
  void Bind(Ref<UiButton> button, std::string_view address) {
    button->Clicked.Add(this, [button, address = std::string(address)] { return OpenLinkOnce(button, address); });
  }

  Ref<UiButton> _googlePlayStore, _appleAppStore, _vantrell, _devWebSite;
};
REGISTER_TYPE(UIAllGameVersionsLinks);
