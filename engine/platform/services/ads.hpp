// Full-screen ads of an ad network, and the player's consent to them.
#pragma once
#include <cstdint>
#include <string>

#include "engine/core/posted_event.hpp"
#include "engine/core/task.hpp"

struct AdReward {
  std::string Type;
  double Amount = 0;
};
struct AdRevenue {
  int64_t Micros = 0;  // millionths of the currency's unit
  std::string Currency, Precision;
};

struct LoadedAd {
  int Id = 0;         // 0: no ad was available
  std::string Error;  // why there is no ad
  std::string ResponseId, Adapter;
};

struct AdNews {
  enum Kind : uint8_t { Paid, Impression, Clicked, Opened, Rewarded, Closed, FailedToOpen };
  int Ad = 0;
  Kind What = Paid;
  AdReward Reward = {};
  AdRevenue Revenue = {};
  std::string Error = {};
};

class AdsClient : public Entity {
 public:
  virtual Task<> Start() { co_return; }
  virtual Task<LoadedAd> Load(std::string /*unit*/) { co_return {.Error = "no ads here"}; }
  virtual bool CanShow(int /*ad*/) const { return false; }
  virtual void Show(int /*ad*/) {}
  virtual void Drop(int /*ad*/) {}  // discards an ad, even one that was shown

  PostedEvent<AdNews> News{this};  // ad networks may post it from threads of their own
};

class ConsentClient : public Entity {
 public:  // the tasks return what went wrong, or an empty text
  virtual Task<std::string> Update() { co_return ""; }
  virtual Task<std::string> ShowFormIfRequired() { co_return ""; }
  virtual bool MayTrack() const { return true; }  // the player's answer, which the service keeps
};
