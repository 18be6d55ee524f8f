// The two questions for consent that come before attribution and ads. Their tasks never fail: the boot waits for them.
#pragma once
#include "engine/core/task.hpp"

class ConsentClient;

class IGdprProvider : public Entity {
 public:
  virtual Task<> RequestGDPR() = 0;
};

// The consent service knows whether it has to ask, and keeps the answer.
class UmpGdprProvider : public IGdprProvider {
 public:
  explicit UmpGdprProvider(Ref<ConsentClient> client) : _client(client) {}
  Task<> RequestGDPR() override;

 private:
  Ref<ConsentClient> _client;
};

class IATTProvider : public Entity {
 public:
  virtual bool TrackingAllowed() const = 0;
  virtual Task<bool> RequestATT() = 0;
};

// For systems that don't ask whether apps may track the player.
class DummyATTProvider : public IATTProvider {
 public:
  bool TrackingAllowed() const override { return true; }
  Task<bool> RequestATT() override { co_return true; }
};
