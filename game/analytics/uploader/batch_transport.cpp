#include "game/analytics/uploader/batch_transport.hpp"

#include "engine/platform/net/http_client.hpp"

namespace BigQueryAnalytics {
Task<SendResult> HttpBatchTransport::Send(std::string url, std::string body) {
  constexpr double SilenceSeconds = 60;
  const auto call = _http.Start({.Method = "POST",
                                 .Url = std::move(url),
                                 .Body = std::move(body),
                                 .Headers = {{"Content-Type", "application/json"}},
                                 .MaxBody = 0,              // only the status matters
                                 .FollowRedirects = false,  // a redirected POST may lose its body
                                 .SilenceLimit = SilenceSeconds});
  co_await call->Done();
  const int status = call->Status();
  co_return SendResult{status, status ? "" : call->ErrorText()};  // an incomplete answer counts by its status
}
}  // namespace BigQueryAnalytics
