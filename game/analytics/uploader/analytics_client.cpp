/*
 * Turns game events into JSON texts, keeps them in a queue that is copied to storage, and posts
 * them in batches. Enqueue adds an event; Tick decides in each call whether to send and whether to
 * save. BeginSend marks the oldest events as in flight and starts Deliver, whose result goes to
 * OnSendDone, which removes the events or lets them wait again. Between those two, _sending holds
 * back the next batch, while _dirty marks a queue that differs from its stored copy.
 */
#include "game/analytics/uploader/analytics_client.hpp"

#include <charconv>
#include <sstream>

#include "engine/core/date_time.hpp"
#include "engine/core/guid.hpp"
#include "engine/core/json_writer.hpp"
#include "engine/core/log.hpp"

namespace BigQueryAnalytics {
namespace {
constexpr std::string_view LogPrefix = "[BigQueryAnalytics]";
constexpr int MaxBatchBytes = 61'440;
constexpr double AnswerSeconds = 60;

// Escapes two characters that some readers treat as the end of a line.
std::string WithoutLineSeparators(std::string json) {
  constexpr std::pair<std::string_view, std::string_view> Escapes[] = {{"\u2028", "\\u2028"}, {"\u2029", "\\u2029"}};
  for (const auto& [character, escape] : Escapes)
    for (size_t at = 0; (at = json.find(character, at)) != json.npos; at += escape.size())
      json.replace(at, character.size(), escape);
  return json;
}

// An int64_t 3 named chapter becomes {"key":"chapter","int_value":3}. Types other than int64_t and
// double go as text in string_value.
void WriteParameter(JsonWriter& json, const NamedValue& parameter) {
  json.BeginObject().Name("key").Value(parameter.Name);
  if (const auto* number = std::get_if<int64_t>(&parameter.Value))
    json.Name("int_value").Value(*number);
  else if (const auto* real = std::get_if<double>(&parameter.Value))
    json.Name("double_value").Value(*real);
  else
    json.Name("string_value").Value(PlainJson::TextOf(parameter.Value));
  json.EndObject();
}

std::string TextOfParameters(const NamedValues& parameters) {
  std::string text;
  for (const auto& [name, value] : parameters) text += fmt::format(" {}={}", name, PlainJson::TextOf(value));
  return text;
}

// Missing or unreadable text gives 0, so the session is then counted as number 1.
int NumberFrom(const std::optional<std::string>& text) {
  int number = 0;
  if (text) std::from_chars(text->data(), text->data() + text->size(), number);
  return number;
}
}  // namespace

int64_t SystemClock::UnixMs() const {
  return int64_t((DateTime::UtcNow() - DateTime::UnixEpoch()).TotalMilliseconds());
}
double SystemClock::Seconds() const { return Time::Now(Clock::Real); }

AnalyticsClient::AnalyticsClient(ClientConfig config, std::unique_ptr<IAnalyticsStorage> storage,
                                 std::unique_ptr<IBatchTransport> transport, std::unique_ptr<IClock> clock)
    : _config(std::move(config)),
      _storage(std::move(storage)),
      _transport(std::move(transport)),
      _clock(std::move(clock)),
      _queue(_config.MaxQueueBytes),
      _session(int64_t(_config.SessionTimeoutSeconds * 1000)) {
  LoadQueue();
  StartSession(_clock->UnixMs(), NumberFrom(_storage->Read("session_number")));
}

// Leaves out damaged events: one of them would make the JSON of its whole batch invalid.
void AnalyticsClient::LoadQueue() {
  std::istringstream stored(_storage->Read("queue").value_or(""));
  for (std::string event; std::getline(stored, event);) try {
      // Throws if the line isn't valid JSON. _dirty is then set, so the next save writes the queue
      // without that line.
      PlainJson::Read(event);
      _queue.Add(event);
    } catch (const std::runtime_error&) { _dirty = true; }
}

void AnalyticsClient::StartSession(int64_t atMs, int previousNumber) {
  _session.Start(atMs, previousNumber);
  // Stored at once, so that the next start of the game counts on from here: a stored 4 makes this
  // session 5.
  Store("session_number", std::to_string(_session.Current().Number));
  const bool isFirst = !_storage->Read("first_open");
  // Stored even if no event follows, so that switching AutomaticEvents on later doesn't report an
  // old player as new.
  if (isFirst) Store("first_open", "1");
  if (!_config.AutomaticEvents) return;
  if (isFirst && !_config.ReturningPlayer) Enqueue("first_open", {}, atMs);
  Enqueue("session_start", {}, atMs);
}

// The event gets the session that is current now, even if timestampMs is older. Its id is part of
// the stored text, so it stays the same through retries and restarts.
void AnalyticsClient::Enqueue(std::string_view name, const NamedValues& parameters, int64_t timestampMs) {
  if (name.empty()) return;
  JsonWriter json;
  json.BeginObject().Name("event_id").Value(Guid::New().ToDigits());
  json.Name("event_name").Value(name).Name("timestamp_ms").Value(timestampMs);
  json.Name("session_id").Value(_session.Current().Id).Name("session_number").Value(_session.Current().Number);
  json.Name("app_version").Value(_config.AppVersion).Name("params").BeginList();
  for (const NamedValue& parameter : parameters)
    if (!parameter.Name.empty()) WriteParameter(json, parameter);
  json.EndList().EndObject();

  _queue.Add(WithoutLineSeparators(std::move(json).Take()));
  _dirty = true;
  if (_config.LogToConsole) Log::Info("{} {}{}", LogPrefix, name, TextOfParameters(parameters));
}

// Sending events to the server

void AnalyticsClient::Tick() {
  const double now = _clock->Seconds();
  // Gives up on a batch after 60 seconds. The status 0 counts as no answer, so OnSendDone lets its
  // events wait again.
  if (_sending && now - _sendStartedAt >= AnswerSeconds)
    OnSendDone(_sendToken, _queue.InFlight(), {0, "No answer from the server"});
  // A flush with nothing to send ends here; otherwise it would make the next event go out at once.
  // While a batch is under way, the request is kept for the events behind it.
  if (!_sending && _queue.Waiting() == 0) _flushRequested = false;
  if (!_sending && ShouldSend(now)) BeginSend(now);
  if (_dirty && now >= _nextSaveAt) Save();
}

bool AnalyticsClient::ShouldSend(double now) const {
  if (_queue.Waiting() == 0) return false;
  if (now >= _nextSendAt) return true;
  // A flush or a full batch may shorten the usual interval, but not the delay after a failure.
  return _failures == 0 && (_flushRequested || _queue.Waiting() >= _config.MaxBatchEvents);
}

void AnalyticsClient::BeginSend(double now) {
  _flushRequested = false;
  const auto batch = _queue.Begin(_config.MaxBatchEvents, MaxBatchBytes);
  const int count = int(batch.size());
  std::string body = BatchBody(batch);
  if (_config.LogToConsole) Log::Info("{} Sending {} events:\n{}", LogPrefix, count, body);
  if (!_config.SendEnabled) {
    _queue.Complete();
    _dirty = true;
    _nextSendAt = now + _config.SendIntervalSeconds;
    return;
  }
  // Set before Deliver starts, because OnSendDone ignores results while _sending is false.
  _sending = true;
  _sendStartedAt = now;
  Deliver(++_sendToken, count, std::move(body)).Detach();
}

std::string AnalyticsClient::BatchBody(EventQueue::Slice events) const {
  JsonWriter json(MaxBatchBytes);
  json.BeginObject();
  for (const auto& [name, value] : _config.Header)
    std::visit([&](const auto& plain) { json.Name(name).Value(plain); }, value);
  // The id and properties are those at the time of sending, not when each event was logged.
  json.Name("sent_at_ms").Value(_clock->UnixMs()).Name("user_id").Value(_userId);
  json.Name("user_properties").BeginList();
  for (const auto& [name, value] : _userProperties) WriteParameter(json, {name, value});
  json.EndList().Name("events").BeginList();
  for (const std::string& event : events) json.Raw(event);
  json.EndList().EndObject();
  return WithoutLineSeparators(std::move(json).Take());
}

Task<> AnalyticsClient::Deliver(int token, int count, std::string body) {
  SendResult result;
  try {
    result = co_await _transport->Send(_config.Endpoint, std::move(body));
  } catch (const std::exception& error) { result.Error = error.what(); }
  if (Alive()) OnSendDone(token, count, result);
}

void AnalyticsClient::OnSendDone(int token, int count, const SendResult& result) {
  if (!_sending || token != _sendToken) return;
  _sending = false;
  // A 200 or a 400 removes the batch from the queue; 0, 429 and 503 keep it.
  const Delivery delivery = DeliveryRules::Classify(result.Status);
  if (delivery == Delivery::Retry)
    _queue.Abort();
  else
    _queue.Complete();
  _failures = delivery == Delivery::Retry ? _failures + 1 : 0;
  // Failures in a row wait 30, 60, 120, 240 and 480 seconds, then 900 each. A batch that was taken
  // or refused brings back the usual interval.
  const double delay = _failures > 0 ? DeliveryRules::RetryDelaySeconds(_failures) : _config.SendIntervalSeconds;
  _nextSendAt = _clock->Seconds() + delay;
  // Saved before the handlers run and without waiting for Tick, so that a finished batch isn't
  // loaded and sent again if the game ends now.
  Save();
  Report(delivery, count, result);
}

void AnalyticsClient::Report(Delivery delivery, int count, const SendResult& result) {
  if (delivery == Delivery::Sent) {
    if (_config.LogToConsole) Log::Info("{} Sent {} events.", LogPrefix, count);
    BatchSent.RaiseGuarded(count);
    return;
  }
  const std::string_view outcome = delivery == Delivery::Rejected ? "Dropped" : "Will retry";
  const std::string message = fmt::format("{} {} events: {} {}", outcome, count, result.Status, result.Error);
  if (_config.LogToConsole) Log::Warning("{} {}", LogPrefix, message);
  BatchFailed.RaiseGuarded(message);
}

// When the game is hidden and shown again

void AnalyticsClient::Pause(bool send) {
  // Hide returns 0 if the game was hidden already, so Hide followed by Quit logs the visible time
  // once.
  const int64_t nowMs = _clock->UnixMs(), seenMs = _session.Hide(nowMs);
  if (seenMs > 0 && _config.AutomaticEvents) Enqueue("user_engagement", {{"engagement_time_msec", seenMs}}, nowMs);
  // EventQueue::Begin throws while a batch is in flight, so BeginSend needs !_sending.
  // SendOnUnload only looks at the events behind that batch and works either way.
  if (send && _transport->CanSendOnUnload())
    SendOnUnload();
  else if (send && !_sending && _failures == 0 && _queue.Waiting() > 0)
    BeginSend(_clock->Seconds());
  // Comes last, so that the stored queue has the new engagement event but not the events handed
  // over above.
  Save();
}

void AnalyticsClient::SendOnUnload() {
  const auto batch = _queue.PeekWaiting(_config.MaxBatchEvents, MaxBatchBytes);
  if (!_config.SendEnabled || batch.empty()) return;
  const int count = int(batch.size());
  // Removed only if the transport took them. OnSendDone gets no result for these events.
  if (_transport->SendOnUnload(_config.Endpoint, BatchBody(batch))) _queue.RemoveWaiting(count);
}

void AnalyticsClient::Show() {
  const int64_t nowMs = _clock->UnixMs();
  if (_session.Show(nowMs)) StartSession(nowMs, _session.Current().Number);
}

// Storing events on the disk

void AnalyticsClient::Save() {
  _nextSaveAt = _clock->Seconds() + 1;
  // A failed write keeps _dirty set, and Tick tries again after a second.
  _dirty = !Store("queue", _queue.Joined());
}

bool AnalyticsClient::Store(std::string_view key, std::string_view value) {
  return Guarded([&] { _storage->Write(key, value); });
}
}  // namespace BigQueryAnalytics
