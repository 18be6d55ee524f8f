/*
 * Keeps one background loop going that looks about once a second whether something has changed,
 * and at least every CheckSeconds weighs the missing packs against network, free space and the
 * player's wishes. Run is the sole caller of Evaluate, which pauses the running pack or starts the
 * next one as a detached RunPack. Handlers and finished downloads merely set _isDirty, so their
 * effect shows on a later tick. The failure fields carry the outcome of one download into the next
 * evaluation.
 */
#include "game/content/packs/auto/content_pack_auto_download.hpp"

#include "engine/core/log.hpp"
#include "engine/core/wait.hpp"
#include "game/content/content_pack_needs.hpp"
#include "game/content/packs/auto/content_pack_auto.hpp"
#include "game/content/packs/files/content_pack_device.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/services/services_initializer_interface.hpp"

namespace {
// _nextCheck, _retryAt and _startedAt are all seconds of this clock, so they must be compared with
// this function alone.
double Now() { return Time::Now(Clock::Real); }

Guid ActiveFountainOfHero() {
  try {
    return Facade::Storage->CurrentCharacterStorage().Progress.ActiveFountain.Fountain;
  } catch (const std::exception&) { return {}; }  // there is no Storage
}

// Cancel stores the app version through SetCached, so a cancel is in force while the version isn't
// new. The nullopt lets Decide tell "can't be known yet" from "no".
std::optional<bool> HasPlayerCancelled() {
  ApplicationVersionCache* cancel = ContentPackService::AutoCancel();
  if (!cancel) return std::nullopt;
  return !cancel->IsNewAppVersion();
}
}  // namespace

ContentPackAutoDownload::ContentPackAutoDownload(ContentPackService& service) : _service(&service) {
  // Just a flag, so that a burst of plan changes costs one evaluation.
  service.PlanChanged.Add(this, [this] { _isDirty = true; });
  service.AutoIsCancelled.Add(this, &ContentPackAutoDownload::Cancel);
  Run().Detach();
}

Task<> ContentPackAutoDownload::Run() {
  co_await WhenSavesLoadedAsync();
  // Both fields get the same value, so the network found at the start applies at once and the
  // first FollowNetwork sees no change.
  _network = _seenNetwork = ContentPackNetwork::Current();
  _fountain = ActiveFountainOfHero();
  while (true) {
    FollowNetwork();
    FollowFountain();
    // The timed check catches what sets no flag here, such as a change in free space.
    if (_isDirty || Now() >= _nextCheck) {
      // Cleared before the await: a change that arrives while InitializeAsync runs sets it again
      // and gets its own evaluation on the next tick.
      _isDirty = false;
      _nextCheck = Now() + CheckSeconds;
      co_await _service->InitializeAsync();
      Evaluate();
    }
    co_await Wait::Seconds(TickSeconds, this, Clock::Unscaled);
  }
}

// Has to finish before the hero's fountain is read, since that comes from the save. The
// initializer may not exist yet, so it is polled for first.
Task<> ContentPackAutoDownload::WhenSavesLoadedAsync() {
  constexpr double LookAgain = 0.25;
  while (!Facade::ServicesInitializer) co_await Wait::Seconds(LookAgain, this, Clock::Unscaled);
  co_await Facade::ServicesInitializer->WhenLocalSavesLoaded();
}

// A network that changes only for a moment, as in a lift, has no effect.
void ContentPackAutoDownload::FollowNetwork() {
  const ContentPackNetworkKind now = ContentPackNetwork::Current();
  // A new kind counts once two ticks in a row have seen it. With _network at wifi, the readings
  // cellular, wifi change nothing, while cellular, cellular switch on the second.
  if (now != _network && now == _seenNetwork) {
    _network = now;
    // The wait after a failure belonged to the old network, so it ends here. _failures stays, so
    // another failure still gets the longer delay.
    _retryAt = 0;
    _isDirty = true;
  }
  _seenNetwork = now;
}

void ContentPackAutoDownload::FollowFountain() {
  const Guid now = ActiveFountainOfHero();
  // The fountain decides which packs are handed to Order as the first ones, so a new one may
  // change what should be loading now.
  if (std::exchange(_fountain, now) != now) _isDirty = true;
}

void ContentPackAutoDownload::Evaluate() {
  const ContentPackManifest& manifest = _service->Manifest();
  const auto first = ContentPackGates::PacksOfFountain(*_service, manifest.SceneOfFountain(_fountain));
  const auto ordered = ContentPackAuto::Order(manifest.Packs, first);
  const int64_t missing = ContentPackGates::MissingBytes(*_service, ordered), free = _service->RawFreeBytes();
  // Tells Decide about a lost connection just for the length of the retry delay. Other errors,
  // such as Corrupted, hold back the next start through mayStart below.
  const bool connectionFailed =
      Now() < _retryAt && (_lastError == ContentPackError::NoInternet || _lastError == ContentPackError::Interrupted);
  const auto state = ContentPackAuto::Decide({.PackCount = ordered.size(),
                                              .MissingBytes = missing,
                                              .Cancelled = HasPlayerCancelled(),
                                              .Network = _network,
                                              .FreeBytes = free,
                                              .PlayerDownloading = _service->PlayerDownloading(),
                                              .ConnectionFailed = connectionFailed});

  const auto next = ContentPackAuto::NextPack(ordered, [&](auto& id) { return _service->GetStatus(id); });
  if (const auto running = _service->AutoPack()) {
    // Both searches go over the same list, so comparing the iterators compares priority. With the
    // order A, B, C, a running C and a next A give 0 < 2, and C is paused. A running pack that is
    // no longer listed yields the end and is overtaken too.
    const bool isOvertaken = next && std::ranges::find(ordered, *next) < std::ranges::find(ordered, *running);
    if (state != ContentPackAutoState::Downloading || isOvertaken) _service->PauseAuto();
  }
  ReportWait(state, missing);
  ReportDone(ordered.size(), missing);
  // If a pack paused above still counts as running, nothing starts now; the end of its RunPack
  // sets _isDirty and so brings another evaluation.
  const bool mayStart = state == ContentPackAutoState::Downloading && !_service->AutoRunning() && Now() >= _retryAt;
  if (next && mayStart) Start(*next, missing);

  // Comes last, because ReportDone may just have set _finishedThisLaunch.
  _service->PublishAuto({.State = state,
                         .MissingBytes = missing,
                         .FreeBytes = free,
                         .Network = _network,
                         .FinishedThisLaunch = _finishedThisLaunch});
}

// Downloads

void ContentPackAutoDownload::Start(const std::string& packId, int64_t missing) {
  // _startedAt is set once and never cleared, so Start is sent for the first pack alone. Later
  // packs are silent unless ReportPause has run since, in which case Resume is sent.
  const bool isFirst = !_startedAt;
  if (isFirst) _startedAt = Now();
  if (isFirst || _resumePending)
    ContentPackAnalytics::Auto(
        {.Step = isFirst ? AutoStep::Start : AutoStep::Resume, .MissingBytes = missing, .Network = _network});
  _resumePending = false;
  RunPack(packId).Detach();
}

// The id is taken by value because the coroutine outlives the local variable in Evaluate that it
// comes from.
Task<> ContentPackAutoDownload::RunPack(std::string packId) {
  // Runs on every way out, so the next tick picks the following pack or takes note of the failure.
  const Finally evaluate{[&] { _isDirty = true; }};
  // An unexpected exception counts as a failure too, or the download would be tried again every second.
  ContentPackService::AutoResult result{.Error = ContentPackError::Corrupted};
  try {
    result = co_await _service->DownloadAutoAsync(packId);
  } catch (const std::exception& exception) { Log::Exception(exception, this); }
  const auto [error, rateLimited] = result;
  // The wait that came with the rate limit replaces the one from RetrySeconds, and the row of
  // failures is left as it is.
  if (rateLimited) {
    _retryAt = Now() + rateLimited->TotalSeconds();
    ReportPause(ContentPackAuto::RateLimitedReason, _service->Auto().MissingBytes);
  } else if (error == ContentPackError::None) {
    _failures = 0;
  } else if (error != ContentPackError::Cancelled) {
    _lastError = error;
    // The first failure (_failures 0) waits 30 s and the second 60 s; from the fifth on the index
    // stays at 4, which is 600 s. A Cancelled result sets no delay.
    _retryAt = Now() + RetrySeconds[std::min<size_t>(_failures, RetrySeconds.size() - 1)];
    ++_failures;
  }
}

// The player's cancel applies until the next version of the game, or until he starts the download of all packs.
Task<> ContentPackAutoDownload::Cancel(ContentPackPlace place) {
  ApplicationVersionCache* cancel = ContentPackService::AutoCancel();
  const ContentPackAutoStatus status = _service->Auto();
  if (!cancel || status.State == ContentPackAutoState::Off || status.State == ContentPackAutoState::Done) co_return;
  // Must be asked before SetCached, which records the current version. A repeated cancel in the
  // same version isn't reported again.
  if (cancel->IsNewAppVersion())
    ContentPackAnalytics::Auto({.Step = AutoStep::Cancel, .MissingBytes = status.MissingBytes, .Place = place});
  cancel->SetCached();
  _service->PauseAuto();
  _isDirty = true;
  co_await ContentPackService::SaveAsync();
}

// Reports

void ContentPackAutoDownload::ReportWait(ContentPackAutoState state, int64_t missing) {
  const std::string_view reason = ContentPackAuto::ReasonOf(state);
  // An empty reason is remembered as well, so a reason that returns after an empty one counts as
  // new. The views are kept, so ReasonOf has to return text that outlives this object.
  const bool isNew = std::exchange(_waitReason, reason) != reason;
  if (reason.empty() || !isNew) return;
  if (_startedAt)
    ReportPause(reason, missing);
  else if (_waitsSent.insert(reason).second)
    ContentPackAnalytics::Auto(
        {.Step = AutoStep::Wait, .Reason = reason, .MissingBytes = missing, .Network = _network});
}

void ContentPackAutoDownload::ReportPause(std::string_view reason, int64_t missing) {
  // Set even when the event below is no longer sent. The first 20 calls are sent, with
  // _pauseEvents from 0 to 19.
  _resumePending = true;
  if (_pauseEvents++ >= MaxPauseEvents) return;
  ContentPackAnalytics::Auto({.Step = AutoStep::Pause, .Reason = reason, .MissingBytes = missing, .Network = _network});
}

void ContentPackAutoDownload::ReportDone(size_t packCount, int64_t missing) {
  if (packCount == 0) return;
  const bool isComplete = missing < 1;
  // _wasComplete has no value until the first evaluation with packs, and nullopt isn't equal to
  // false. Packs that were complete from the beginning therefore don't report Done; that takes a
  // change from incomplete to complete. Seconds is 0 if nothing was started here.
  if (isComplete && _wasComplete == false) {
    _finishedThisLaunch = true;
    ContentPackAnalytics::Auto({.Step = AutoStep::Done, .Seconds = _startedAt ? Now() - *_startedAt : 0});
  }
  _wasComplete = isComplete;
}
