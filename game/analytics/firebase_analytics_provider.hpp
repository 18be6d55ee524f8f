// The game's one door to analytics and crash reports.
//
//   FirebaseAnalyticsProvider::Send("LowMemory", {{"countPerSession", count}});
//
// An event belongs to the room that raises it: a line like this one, or a small function there if it has rules.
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
  // The service knows texts, 64-bit integers and reals; a bool is 1 or 0.
  struct Parameter : NamedValue {
    Parameter(std::string name, std::string_view value) : NamedValue{std::move(name), std::string(value)} {}
    Parameter(std::string name, std::integral auto value) : NamedValue{std::move(name), int64_t(value)} {}
    Parameter(std::string name, std::floating_point auto value) : NamedValue{std::move(name), double(value)} {}
  };
  using Parameters = std::vector<Parameter>;

  FirebaseAnalyticsProvider();
  ~FirebaseAnalyticsProvider() override;

  static void Initialize();  // the service is ready: sends what has waited
  static bool Initialized();

  static void Send(std::string name, Parameters parameters = {});
  static void SendOnce(const std::string& name);  // once on this device, whichever hero plays
  static void SendRewardedWatched(std::string_view placement,
                                  std::string_view detail = {});  // after the ad's own event
  static void SetUserProperty(std::string name, std::string value);

  // Asked when an event is raised for what describes the moment, as the stage of a dungeon. The event's own parameters
  // come first, and win over those of the same name.
  static inline Hooks<Parameters(std::string_view, const Parameters&)> Context;

  // Dropped before `Initialize`.
  void SetCrashKey(std::string_view key, std::string_view value);
  void CrashLog(std::string_view message);

  static std::string Clip(std::string_view text);  // its first 100 characters, for free texts

  static void AppLanguage(std::string code);
  static void LowMemory(int count);
  static void WorldTrigger(std::string_view triggerName);
  static void LevelUp(int newLevel);  // this and the next to the attribution service too
  static void BossKilled(std::string_view bossName);
  static void Offer_ManualOpen(std::string_view offerName);
  static void SaveCheck(std::string_view slot, std::string_view result, std::string_view phase,
                        std::string_view detail);

 private:
  std::unique_ptr<ICrashReporter> _crashReporter;
};

// The last piece of a name that isn't empty, for the names of events; empty if there is none.
namespace StringExtension {
std::string_view LastUnderscore(std::string_view text);
std::string_view LastDash(std::string_view text);
std::string_view LastSlash(std::string_view text);  // after "/" or "\"
}  // namespace StringExtension
