/*
 * Runs the consent service's two steps in order, and logs errors and exceptions instead of passing
 * them on.
 */
#include "game/platform/consent.hpp"

#include "engine/core/log.hpp"
#include "engine/platform/services/ads.hpp"

Task<> UmpGdprProvider::RequestGDPR() {
  Log::Info("RequestGDPR...");
  try {
    std::string error = co_await _client->Update();
    // Skipped if the update has already returned an error text.
    if (error.empty()) error = co_await _client->ShowFormIfRequired();
    if (!error.empty()) {
      Log::Error("{}", error);
      co_return;
    }
  } catch (const std::exception& error) { Log::Exception(error); }
  Log::Info("RequestGDPR. Done.");
}
