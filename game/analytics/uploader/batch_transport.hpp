// How batches of events reach the server.
#pragma once
#include <string>

#include "engine/core/core.hpp"

class HttpClient;

namespace BigQueryAnalytics {
struct SendResult {
  int64_t Status = 0;  // HTTP status of the answer; 0 if there was none
  std::string Error;
};

class IBatchTransport : public Entity {
 public:
  virtual Task<SendResult> Send(std::string url, std::string body) = 0;

  // A transport may be able to hand a batch to the operating system, which sends it even after the game has ended.
  virtual bool CanSendOnUnload() const { return false; }
  virtual bool SendOnUnload(const std::string& /*url*/, const std::string& /*body*/) { return false; }
};

class HttpBatchTransport : public IBatchTransport {
 public:
  explicit HttpBatchTransport(HttpClient& http) : _http(http) {}
  Task<SendResult> Send(std::string url, std::string body) override;

 private:
  HttpClient& _http;
};
}  // namespace BigQueryAnalytics
