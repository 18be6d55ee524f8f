// Clients for tests: the test gives the answers, on any thread, and reads what the game has sent.
#pragma once
#include <deque>
#include <map>

#include "engine/platform/platform_host.hpp"
#include "engine/platform/services/local_saved_games.hpp"

// Calls that wait for their answer: `client.Asked.Answer(value)` answers the oldest.
template <class T> class Questions {
 public:
  // The source stays queued until Answer or Next takes it out, so whoever waits on the returned
  // task goes on waiting until the test acts.
  Task<T> Ask() { return _open.emplace_back(nullptr).Task(); }
  size_t Count() const { return _open.size(); }
  CompletionSource<T> Next() {  // takes out the oldest call, to answer it later or on another thread
    // Copied before the pop, which destroys the element in the deque. at() throws when nothing has
    // been asked, so a test that answers too early fails here and doesn't read from an empty
    // deque.
    CompletionSource<T> next = _open.at(0);
    _open.pop_front();
    return next;
  }
  // The call has left the queue before it gets its value, so code that asks again on receiving the
  // answer adds a new question behind the others.
  void Answer(T value) { Next().TrySet(std::move(value)); }

 private:
  std::deque<CompletionSource<T>> _open;
};

// Answering a question doesn't change SignedIn: a test that wants IsSignedIn to agree with the
// answer sets the flag itself.
struct ScriptedSignIn : SignInClient {
  Questions<SignInStatus> Asked;
  bool SignedIn = false;
  Task<SignInStatus> SignIn(bool) override { return Asked.Ask(); }
  bool IsSignedIn() const override { return SignedIn; }
};

struct ScriptedAds : AdsClient {  // tests report the later events of an ad with News.Post(…)
  Questions<LoadedAd> Loads;
  std::vector<int> Shown;
  bool IsShowable = true;
  Task<LoadedAd> Load(std::string) override { return Loads.Ask(); }
  // Ad 0 stands for no ad and can't be shown, whatever IsShowable says.
  bool CanShow(int ad) const override { return ad && IsShowable; }
  // Doesn't ask CanShow, so Shown also lists an ad that was shown while IsShowable was false.
  void Show(int ad) override { Shown.push_back(ad); }
};

struct FailingSavedGames : LocalSavedGames {  // each status in OpenFailures makes one Open fail
  using LocalSavedGames::LocalSavedGames;
  std::deque<SavedGameStatus> OpenFailures;
  // Failures are used up from the front, one for each call. With two statuses queued, the first
  // two calls fail and the third reaches LocalSavedGames.
  Task<SavedGameAnswer> Open(std::string name) override {
    if (OpenFailures.empty()) return LocalSavedGames::Open(name);
    CompletionSource<SavedGameAnswer> failed(this);
    // Only the first member of the answer is given; the others keep their defaults.
    failed.TrySet({OpenFailures.front()});
    OpenFailures.pop_front();
    return failed.Task();
  }
};

struct Recorded {
  std::string Name;
  NamedValues Values = {};
  friend bool operator==(const Recorded&, const Recorded&) = default;
};

struct RecordedAnalytics : AnalyticsClient {
  std::vector<Recorded> Events;
  // A property that is set twice keeps its last value, while Events keeps each call in order.
  // std::less<> allows lookups by string_view without making a string.
  std::map<std::string, std::string, std::less<>> Properties;
  std::string UserId;
  void SetUserId(std::string_view id) override { UserId = id; }
  void SetProperty(std::string_view name, std::string_view value) override { Properties[std::string(name)] = value; }
  void Log(std::string_view event, const NamedValues& values) override {
    Events.push_back({std::string(event), values});
  }
};

struct RecordedEventStatistics : EventStatisticsClient {
  std::vector<Recorded> Events;
  int Uploads = 0;
  bool MayRecord = true;
  bool CanRecord() const override { return MayRecord; }
  // Doesn't look at MayRecord: an event that comes while it is false still lands in Events, where
  // a test can notice it.
  void Record(std::string_view event, const NamedValues& values) override {
    Events.push_back({std::string(event), values});
  }
  void RequestUpload() override { ++Uploads; }
};

struct RecordedCrashes : CrashClient {
  std::map<std::string, std::string, std::less<>> Keys;
  std::vector<std::string> Lines;
  void SetKey(std::string_view key, std::string_view value) override { Keys[std::string(key)] = value; }
  void Log(std::string_view line) override { Lines.emplace_back(line); }
};

struct RecordedAttribution : AttributionClient {
  std::vector<std::string> Calls;  // "connect", "event level_up 7", "revenue {…}"
  void Connect() override { Calls.push_back("connect"); }
  void Send(std::string_view event, std::string_view value) override {
    // The second placeholder is the space before the value, so an event without a value leaves no
    // space at its end: "event level_up".
    Calls.push_back(fmt::format("event {}{}{}", event, value.empty() ? "" : " ", value));
  }
  void SendAdRevenue(std::string_view json) override { Calls.push_back(fmt::format("revenue {}", json)); }
};

struct RecordedLinks : LinksClient {
  std::vector<std::string> Opened;
  void Open(std::string_view url) override { Opened.emplace_back(url); }
};

struct RecordedRestart : RestartClient {
  int Count = 0;
  void Restart() override { ++Count; }
};

struct RecordedVibration : VibrationClient {
  std::vector<std::string> Calls;  // "vibrate 30", "one shot 15 80", "predefined 2"
  // Changes only what IsThere answers; vibrations are noted down even when it is false.
  bool HasMotor = true;
  bool IsThere() const override { return HasMotor; }
  void Vibrate(int64_t milliseconds) override { Calls.push_back(fmt::format("vibrate {}", milliseconds)); }
  void OneShot(int64_t milliseconds, int amplitude) override {
    Calls.push_back(fmt::format("one shot {} {}", milliseconds, amplitude));
  }
  void Predefined(int effect) override { Calls.push_back(fmt::format("predefined {}", effect)); }
};
