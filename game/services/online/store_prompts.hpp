// The store's own dialogues for an update and for a review. Errors of the store are logged, never thrown.
#pragma once
#include <optional>
#include <string>

#include "engine/core/task.hpp"

class NetworkState;
class StorePromptsClient;

class IInAppUpdateProvider : public Entity {
 public:
  virtual Task<> CheckForUpdatesAndRestart() = 0;  // ends within 5 s
};

class GooglePlayInAppUpdateProvider : public IInAppUpdateProvider {
 public:
  GooglePlayInAppUpdateProvider(Ref<StorePromptsClient> store, const NetworkState& network)
      : _store(store), _network(network) {}
  Task<> CheckForUpdatesAndRestart() override;

 private:
  Task<> CheckForUpdateAndRestart();
  Ref<StorePromptsClient> _store;
  const NetworkState& _network;
};

class IRateGameProvider : public Entity {
 public:
  Task<> RequestAndStartRateGameFlow();
  virtual Task<> RequestRateGameFlow() = 0;         // prepares the dialogue ahead of time
  virtual Task<> StartRateGameFlowWhenReady() = 0;  // waits until a request has succeeded, without a time limit
};

class GooglePlayIngameReviewRateGameProvider : public IRateGameProvider {
 public:
  explicit GooglePlayIngameReviewRateGameProvider(Ref<StorePromptsClient> store) : _store(store) {}
  Task<> RequestRateGameFlow() override;
  Task<> StartRateGameFlowWhenReady() override;

 private:
  Ref<StorePromptsClient> _store;
  std::optional<std::string> _reviewInfo;  // valid for one dialogue
};
