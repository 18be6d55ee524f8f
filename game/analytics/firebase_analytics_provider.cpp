/*
 * Gathers game events and user properties, adds context to the events, and passes them to the
 * host's analytics client. Until Initialize is called they wait in the statics below, which all
 * instances share; afterwards they go straight through. Crash keys and messages take a separate
 * way through _crashReporter and are dropped, not kept, before that call. Calls to the services
 * run inside Guarded, so that a failure there doesn't reach the game.
 */
#include "game/analytics/firebase_analytics_provider.hpp"

#include <fmt/format.h>

#include "engine/core/start_up.hpp"
#include "engine/core/table.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/analytics/crash_reporter.hpp"
#include "game/platform/attribution.hpp"
#include "game/services/facade.hpp"

namespace {
using Parameters = FirebaseAnalyticsProvider::Parameters;

// Values already include the context from the moment of Send, so a late Initialize doesn't
// describe the wrong moment.
struct CachedEvent {
  std::string Name;
  NamedValues Values;
};
bool initialized = false;
std::vector<CachedEvent> cachedEvents;
Table<std::string, std::string> cachedUserProperties;

START_UP(ResetStatics, [] {
  initialized = false;
  cachedEvents.clear();
  cachedUserProperties.Clear();
  FirebaseAnalyticsProvider::Context.Clear();
});

AnalyticsClient& Client() { return *Facade::Host->Analytics; }

NamedValues WithContext(std::string_view name, const Parameters& own) {
  NamedValues all(own.begin(), own.end());
  auto addMissing = [&](const Parameters& context) {
    // The first to use a name wins, the event before the handlers and an earlier handler before a
    // later one. An event with level 5 and a context of level 4 and stage 2 gives level 5 and
    // stage 2.
    for (auto& parameter : context)
      if (std::ranges::find(all, parameter.Name, &NamedValue::Name) == all.end()) all.push_back(parameter);
  };
  FirebaseAnalyticsProvider::Context.Ask(addMissing, name, own);
  return all;
}

std::string_view LastPiece(std::string_view text, std::string_view separators) {
  // Separators at the end go first, so "a_b__" becomes "a_b" and then gives "b". If nothing is
  // found, npos + 1 wraps to 0: text of separators alone gives an empty piece, and text without
  // any is returned whole. The result is a view into the caller's text.
  text = text.substr(0, text.find_last_not_of(separators) + 1);
  return text.substr(text.find_last_of(separators) + 1);
}
}  // namespace

FirebaseAnalyticsProvider::FirebaseAnalyticsProvider()
    : _crashReporter(std::make_unique<CrashlyticsCrashReporter>(Facade::Host->Crashes.get())) {}
// Defined here because the header only declares ICrashReporter, and unique_ptr needs the complete
// type to delete it.
FirebaseAnalyticsProvider::~FirebaseAnalyticsProvider() = default;

bool FirebaseAnalyticsProvider::Initialized() { return initialized; }

void FirebaseAnalyticsProvider::Initialize() {
  // The flag is set before the queues are emptied, so a second call does nothing.
  if (std::exchange(initialized, true)) return;
  // Properties go before events, so that they are already set when the kept events are logged.
  // Each item has its own Guarded, so one that fails doesn't hold back the rest; it isn't kept for
  // another try.
  for (auto& [name, value] : std::exchange(cachedUserProperties, {}))
    Guarded([&] { Client().SetProperty(name, value); });
  for (auto& event : std::exchange(cachedEvents, {})) Guarded([&] { Client().Log(event.Name, event.Values); });
}

void FirebaseAnalyticsProvider::Send(std::string name, Parameters parameters) {
  Guarded([&] {
    NamedValues values = WithContext(name, parameters);
    if (initialized)
      Client().Log(name, values);
    else
      cachedEvents.push_back({std::move(name), std::move(values)});
  });
}

void FirebaseAnalyticsProvider::SendRewardedWatched(std::string_view placement, std::string_view detail) {
  Send("Rewarded_Watched", {{"placement", placement}, {"detail", detail}});
}

void FirebaseAnalyticsProvider::SendOnce(const std::string& name) {
  Preferences& preferences = Facade::Host->Prefs;
  if (preferences.GetInt(name) == 1) return;
  // The event's name is itself the preference key, so it must not match a key used for something
  // else. The mark is set before sending, even if the event then only waits in memory.
  preferences.Set(name, 1);
  Send(name);
}

// Before Initialize, a later value for the same name replaces the earlier one, and only the last
// is sent.
void FirebaseAnalyticsProvider::SetUserProperty(std::string name, std::string value) {
  if (initialized)
    Guarded([&] { Client().SetProperty(name, value); });
  else
    cachedUserProperties[name] = std::move(value);
}

void FirebaseAnalyticsProvider::SetCrashKey(std::string_view key, std::string_view value) {
  if (initialized) Guarded([&] { _crashReporter->SetKey(key, value); });
}

void FirebaseAnalyticsProvider::CrashLog(std::string_view message) {
  if (initialized) Guarded([&] { _crashReporter->Log(message); });
}

std::string FirebaseAnalyticsProvider::Clip(std::string_view text) {
  constexpr int MostCharacters = 100;
  int characters = 0;
  for (size_t i = 0; i < text.size(); ++i) {
    // In UTF-8, bytes of the form 10xxxxxx continue a character, so "é" has two bytes but counts
    // once. The cut falls where the 101st character begins and never splits one.
    const bool beginsCharacter = (text[i] & 0xC0) != 0x80;
    if (beginsCharacter && ++characters > MostCharacters) return std::string(text.substr(0, i));
  }
  return std::string(text);
}

void FirebaseAnalyticsProvider::AppLanguage(std::string code) { SetUserProperty("app_language", std::move(code)); }

void FirebaseAnalyticsProvider::LowMemory(int count) { Send("LowMemory", {{"countPerSession", count}}); }

void FirebaseAnalyticsProvider::WorldTrigger(std::string_view triggerName) {
  // The name is part of the key, so each trigger is sent once by itself.
  SendOnce(fmt::format("WT_{}", triggerName));
}

void FirebaseAnalyticsProvider::LevelUp(int newLevel) {
  Send("level_up", {{"level", newLevel}});
  Guarded([&] { Facade::MmpProvider().TrackEvent("level_up", newLevel); });
}

void FirebaseAnalyticsProvider::BossKilled(std::string_view bossName) {
  // Analytics gets a separate event for each boss, while attribution gets one common event without
  // the name.
  Send(fmt::format("BossKilled_{}", bossName));
  Guarded([] { Facade::MmpProvider().TrackEvent("boss_killed"); });
}

void FirebaseAnalyticsProvider::Offer_ManualOpen(std::string_view offerName) {
  // Only the last piece of the name is used: "Shop_Gems_Starter" is sent as
  // "Offer_ManualOpen_Starter".
  Send(fmt::format("Offer_ManualOpen_{}", StringExtension::LastUnderscore(offerName)));
}

void FirebaseAnalyticsProvider::SaveCheck(std::string_view slot, std::string_view result, std::string_view phase,
                                          std::string_view detail) {
  Send("save_check", {{"slot", slot}, {"result", result}, {"phase", phase}, {"detail", Clip(detail)}});
}

std::string_view StringExtension::LastUnderscore(std::string_view text) { return LastPiece(text, "_"); }
std::string_view StringExtension::LastDash(std::string_view text) { return LastPiece(text, "-"); }
std::string_view StringExtension::LastSlash(std::string_view text) { return LastPiece(text, "/\\"); }
