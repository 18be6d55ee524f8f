#include "game/save/slots/transfer/firebase_realtime_data_base_rest_cloud_storage.hpp"

#include "engine/core/json_writer.hpp"
#include "engine/core/log.hpp"
#include "engine/data/json_node.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/save/slots/transfer/version_checker.hpp"

static const Setting<std::string> MigrationDatabase{"migration-database", "",
                                                    "address of the database for exported progress, ending in /"};

std::string FirebaseRealtimeDataBaseRestCloudStorage::DbUrl(std::string_view guid, std::string_view token) const {
  return fmt::format("{}saves-migration/{}.json?auth={}", _host.Settings[MigrationDatabase], EscapeUrl(guid),
                     EscapeUrl(token));
}

Task<std::string> FirebaseRealtimeDataBaseRestCloudStorage::Send(std::string method, std::string guid, std::string body,
                                                                 std::string errorPrefix) {
  const std::string token = co_await _auth->GetIdTokenAsync();
  if (!Alive()) throw Cancelled{};
  const auto call = _host.Http.Start({.Method = method, .Url = DbUrl(guid, token), .Body = std::move(body)});
  const HttpOutcome outcome = co_await call->Done();
  if (!Alive()) throw Cancelled{};
  if (outcome != HttpOutcome::Success) throw std::runtime_error(errorPrefix + call->ErrorText());
  co_return call->Body();
}

Task<> FirebaseRealtimeDataBaseRestCloudStorage::SaveDataAsync(std::string guid, Parts data) {
  JsonWriter json;
  json.BeginObject().Name("Timestamp").Raw(R"({".sv":"timestamp"})");  // the database replaces this by its own time
  json.Name("Data").BeginList();
  for (auto& part : data) json.Value(part);
  json.EndList().Name("AppVersion").Value(_host.Device.AppVersion);
  json.Name("Platform").Value(_host.Device.PlatformName).EndObject();
  co_await Send("PUT", guid, std::move(json).Take(), "[Firebase] Save error: ");
  Log::Info("[Firebase] Data successfully saved!");  // doesn't log the code, since anybody who has it can load the save
}

auto FirebaseRealtimeDataBaseRestCloudStorage::LoadDataAsync(std::string guid) -> Task<std::optional<Parts>> {
  const JsonDocument document(co_await Send("GET", guid, "", "[Firebase] Load error: "));
  const JsonNode root = document.Root();
  if (root.IsNull()) co_return std::nullopt;
  if (root.Kind() != JsonKind::Object) throw std::runtime_error("the stored progress is no JSON object");

  const std::optional<std::string> version(root["AppVersion"].Text());
  if (!VersionChecker::CanImport(version.value_or(""), _host.Device.AppVersion))
    throw LowerAppVersionImportException(
        version, fmt::format("Cannot import data from app with later version: {}. Please update app to latest version.",
                             version.value_or("")));

  if (root["Data"].Kind() != JsonKind::List) co_return std::nullopt;
  Parts parts;
  root["Data"].Items([&](JsonNode part) { parts.emplace_back(part.Text().value_or("")); });
  co_return parts;
}
