// What the store and the makers' servers can do for an installed game.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/posted_event.hpp"
#include "engine/core/task.hpp"
#include "engine/platform/codec.hpp"

// Values that are changed without a new build.
class RemoteConfigClient : public Entity {
 public:
  virtual Task<> FetchAndActivate() { co_return; }
  virtual Bytes Active(std::string_view /*key*/) const { return {}; }  // empty if the key has no value
};

// Further online services, which the game starts after loading its saves. There is only this stand-in yet.
class OnlineServicesClient : public Entity {
 public:
  virtual Task<> Start() { co_return; }
};

class StorePromptsClient : public Entity {
 public:
  struct Review {
    std::string Error;  // empty if the store agreed
    std::string Ticket;
  };
  virtual Task<std::optional<std::string>> FindUpdate() { co_return std::nullopt; }  // a ticket if there is an update
  virtual Task<> StartUpdate(std::string /*ticket*/) { co_return; }                  // restarts the game
  virtual Task<Review> RequestReview() { co_return {}; }
  virtual Task<std::string> LaunchReview(std::string /*ticket*/) { co_return ""; }  // the error, if there was one
};

struct AssetPackState {
  enum Kind : uint8_t { Unknown, Pending, Downloading, Transferring, WaitingForWifi, Completed, Failed, Canceled };
  std::string Pack;
  Kind State = Unknown;
  uint64_t DownloadedBytes = 0, SizeBytes = 0;
  float TransferProgress = 0;
};

// Parts of the game that the store delivers.
class AssetDeliveryClient : public Entity {
 public:
  virtual bool IsInstalled(std::string_view /*pack*/) const { return true; }
  virtual void Download(const std::vector<std::string>& packs) {
    for (auto& pack : packs) Changed.Post({pack, AssetPackState::Completed});
  }
  virtual void AllowMobileData() {}

  PostedEvent<AssetPackState> Changed{this};
};
