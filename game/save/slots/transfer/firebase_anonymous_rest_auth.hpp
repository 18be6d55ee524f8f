// Gets tokens for the database of exported progress, each from a new anonymous account.
#pragma once
#include "engine/core/date_time.hpp"
#include "game/save/slots/transfer/migration_store.hpp"

struct PlatformHost;

class FirebaseAnonymousRestAuth final : public IStorageMigrationCloudJsonStorageAuth {
 public:
  explicit FirebaseAnonymousRestAuth(PlatformHost& host) : _host(host) {}
  Task<std::string> GetIdTokenAsync() override;

 private:
  Task<std::string> RefreshTokenAsync();

  PlatformHost& _host;
  std::string _cachedToken;
  DateTime _expirationTime;
};
