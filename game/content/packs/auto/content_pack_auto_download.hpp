// Fetches the missing packs while the player plays, one after the other and without asking. It downloads only on an
// unmetered network, with room to spare, and never during a download that the player has started.
#pragma once
#include <set>

#include "game/content/packs/content_pack_analytics.hpp"
#include "game/content/packs/content_pack_service.hpp"

class ContentPackAutoDownload : public Entity {
 public:
  static constexpr double CheckSeconds = 15, TickSeconds = 1;
  static constexpr std::array<double, 5> RetrySeconds{30, 60, 120, 300, 600};  // after 1, 2, 3 … failures in a row
  static constexpr int MaxPauseEvents = 20;

  explicit ContentPackAutoDownload(ContentPackService& service);

 private:
  using AutoStep = ContentPackAnalytics::AutoStep;

  Task<> Run();
  Task<> WhenSavesLoadedAsync();
  void FollowNetwork();
  void FollowFountain();
  void Evaluate();
  void Start(const std::string& packId, int64_t missing);
  Task<> RunPack(std::string packId);
  Task<> Cancel(ContentPackPlace place);

  void ReportWait(ContentPackAutoState state, int64_t missing);
  void ReportDone(size_t packCount, int64_t missing);
  void ReportPause(std::string_view reason, int64_t missing);

  const Ref<ContentPackService> _service;
  ContentPackNetworkKind _network = ContentPackNetworkKind::None, _seenNetwork = ContentPackNetworkKind::None;
  Guid _fountain;  // the one that the hero activated last
  bool _isDirty = true;
  double _nextCheck = 0;

  // Failures
  int _failures = 0;
  double _retryAt = 0;
  ContentPackError _lastError = ContentPackError::None;

  // What has been reported since the game was started
  std::optional<double> _startedAt;
  std::set<std::string_view> _waitsSent;
  std::string_view _waitReason;
  bool _resumePending = false, _finishedThisLaunch = false;
  int _pauseEvents = 0;
  std::optional<bool> _wasComplete;
};
