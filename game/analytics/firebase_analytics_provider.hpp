// All events for the analytics service go through this class, and so do the keys and messages of crash reports.
//
//   FirebaseAnalyticsProvider::Send("LowMemory", {{"countPerSession", count}});
//
// The code in which an event happens sends it: by a line like this one, or by a small function if the event has rules.
#pragma once
#include <concepts>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/event.hpp"
#include "engine/platform/plain_json.hpp"

class ICrashReporter;

// Nothing here throws, and all of it may be called at any time: until `Initialize`, events and properties wait.
class FirebaseAnalyticsProvider : public Entity {
 public:
  // The service accepts strings, 64-bit integers and floating-point numbers; a bool is sent as 1 or 0.
  struct Parameter : NamedValue {
    Parameter(std::string name, std::string_view value) : NamedValue{std::move(name), std::string(value)} {}
    Parameter(std::string name, std::integral auto value) : NamedValue{std::move(name), int64_t(value)} {}
    Parameter(std::string name, std::floating_point auto value) : NamedValue{std::move(name), double(value)} {}
  };
  using Parameters = std::vector<Parameter>;

  FirebaseAnalyticsProvider();
  ~FirebaseAnalyticsProvider() override;

  static void Initialize();  // call it when the service is ready; sends all that was kept
  static bool Initialized();

  static void Send(std::string name, Parameters parameters = {});
  static void SendOnce(const std::string& name);  // once on this device, whichever hero plays
  static void SendRewardedWatched(std::string_view placement,
                                  std::string_view detail = {});  // the caller also sends the ad's own event
  static void SetUserProperty(std::string name, std::string value);

  // Handlers that are called for each event, and return further parameters that describe the moment, such as the stage
  // of a dungeon. If the event itself has a parameter with the same name, that one is sent.
  static inline Hooks<Parameters(std::string_view, const Parameters&)> Context;

  // These two do nothing before `Initialize`.
  void SetCrashKey(std::string_view key, std::string_view value);
  void CrashLog(std::string_view message);

  static std::string Clip(std::string_view text);  // its first 100 characters, for free texts

  static void AppLanguage(std::string code);
  static void LowMemory(int count);
  static void WorldTrigger(std::string_view triggerName);
  static void LevelUp(int newLevel);  // LevelUp and BossKilled go to the attribution service too
  static void BossKilled(std::string_view bossName);
  static void Offer_ManualOpen(std::string_view offerName);
  static void SaveCheck(std::string_view slot, std::string_view result, std::string_view phase,
                        std::string_view detail);

 private:
  std::unique_ptr<ICrashReporter> _crashReporter;
};

// These split a name at a character, and return its last part that isn't empty.
namespace StringExtension {
std::string_view LastUnderscore(std::string_view text);
std::string_view LastDash(std::string_view text);
std::string_view LastSlash(std::string_view text);  // splits at "/" and "\"
}  // namespace StringExtension
