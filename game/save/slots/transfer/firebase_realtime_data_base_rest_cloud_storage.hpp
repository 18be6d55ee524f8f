// Stores exported progress in a JSON database with a REST interface, one document for each code.
#pragma once
#include "game/save/slots/transfer/migration_store.hpp"

struct PlatformHost;

class FirebaseRealtimeDataBaseRestCloudStorage final : public IStorageMigrationCloudJsonStorage {
 public:
  FirebaseRealtimeDataBaseRestCloudStorage(PlatformHost& host, IStorageMigrationCloudJsonStorageAuth& auth)
      : _host(host), _auth(&auth) {}

  Task<> SaveDataAsync(std::string guid, Parts data) override;
  Task<std::optional<Parts>> LoadDataAsync(std::string guid) override;

 private:
  Task<std::string> Send(std::string method, std::string guid, std::string body, std::string errorPrefix);
  std::string DbUrl(std::string_view guid, std::string_view token) const;

  PlatformHost& _host;
  Ref<IStorageMigrationCloudJsonStorageAuth> _auth;
};
