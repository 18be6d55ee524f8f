// Keeps events until the server has taken or refused them. It sends them in batches, tries again if the server can't be
// reached, and stores them, so that they outlast the end of the game.
#pragma once
#include "engine/core/table.hpp"
#include "engine/platform/plain_json.hpp"
#include "game/analytics/uploader/analytics_storage.hpp"
#include "game/analytics/uploader/batch_transport.hpp"
#include "game/analytics/uploader/delivery_rules.hpp"
#include "game/analytics/uploader/event_queue.hpp"
#include "game/analytics/uploader/session_tracker.hpp"

namespace BigQueryAnalytics {
struct ClientConfig {
  std::string Endpoint, AppVersion;
  NamedValues Header = {};          // identifies the sender at the beginning of every batch
  double SendIntervalSeconds = 30;  // from the end of one batch to the next
  int MaxBatchEvents = 100;         // when this many wait, they are sent at once
  int MaxQueueBytes = 1 << 20;
  double SessionTimeoutSeconds = 30 * 60;  // a game that was hidden for this long begins a new session
  bool AutomaticEvents = true;             // "first_open", "session_start" and "user_engagement"
  bool ReturningPlayer = false;            // the player knows the game from before it had this client: no "first_open"
  bool SendEnabled = true;                 // if not, batches are built and thrown away
  bool LogToConsole = false;
};

class IClock {
 public:
  virtual ~IClock() = default;
  virtual int64_t UnixMs() const = 0;
  virtual double Seconds() const = 0;  // steady, for intervals
};
class SystemClock : public IClock {
 public:
  int64_t UnixMs() const override;
  double Seconds() const override;
};

class AnalyticsClient : public Entity {
 public:
  AnalyticsClient(ClientConfig config, std::unique_ptr<IAnalyticsStorage> storage,
                  std::unique_ptr<IBatchTransport> transport,
                  std::unique_ptr<IClock> clock = std::make_unique<SystemClock>());

  Event<int> BatchSent;  // how many events
  Event<const std::string&> BatchFailed;

  void Enqueue(std::string_view name, const NamedValues& parameters, int64_t timestampMs);
  void SetUserId(std::string id) { _userId = std::move(id); }
  void SetUserProperty(std::string name, std::string value) { _userProperties[name] = std::move(value); }

  void Tick();                              // to be called in every frame
  void Flush() { _flushRequested = true; }  // sends soon, unless a failed batch waits for its retry
  void Hide() { Pause(true); }
  void Show();
  void Quit() { Pause(false); }

 private:
  void LoadQueue();
  void StartSession(int64_t atMs, int previousNumber);
  void Pause(bool send);

  bool ShouldSend(double now) const;
  void BeginSend(double now);
  void SendOnUnload();
  std::string BatchBody(EventQueue::Slice events) const;
  Task<> Deliver(int token, int count, std::string body);
  void OnSendDone(int token, int count, const SendResult& result);
  void Report(Delivery delivery, int count, const SendResult& result);

  void Save();
  bool Store(std::string_view key, std::string_view value);

  const ClientConfig _config;
  const std::unique_ptr<IAnalyticsStorage> _storage;
  const std::unique_ptr<IBatchTransport> _transport;
  const std::unique_ptr<IClock> _clock;

  EventQueue _queue;
  SessionTracker _session;
  Table<std::string, std::string> _userProperties;
  std::string _userId;

  double _nextSendAt = 0, _nextSaveAt = 0, _sendStartedAt = 0;
  int _failures = 0, _sendToken = 0;  // the token identifies the current batch; late answers to others are ignored
  bool _sending = false, _dirty = false, _flushRequested = false;
};
}  // namespace BigQueryAnalytics
