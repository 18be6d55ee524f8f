/*
 * Turns the JSON text "OfferRerun" of the remote configuration into settings for repeated offers.
 * The members are read into a local copy that starts with the defaults, and the copy replaces
 * OfferRerun only if it is valid as a whole.
 */
#include "game/services/online/remote_config_provider.hpp"

#include <fmt/format.h>

#include "engine/platform/plain_json.hpp"
#include "engine/platform/services/store.hpp"

namespace {
// Reads a member of the object into `to`, which keeps its value if there is no such member.
template <class Json, class T> void ReadMember(const NamedValues& object, std::string_view name, T& to) {
  auto member = std::ranges::find(object, name, &NamedValue::Name);
  if (member == object.end()) return;
  const Json* value = std::get_if<Json>(&member->Value);
  // The conversion there and back finds numbers that don't fit into T: 4294967296 would become 0
  // as a 32-bit int, which differs, so it throws. A value of another JSON type throws as well.
  if (!value || T(*value) != *value) throw std::runtime_error(fmt::format("the remote value \"{}\" is unfit", name));
  to = T(*value);
}

OfferRerunSettings ReadOfferRerun(std::string_view json) {
  OfferRerunSettings settings;
  if (json.empty()) return settings;
  const NamedValues object = PlainJson::Read(json);
  ReadMember<bool>(object, "Enabled", settings.Enabled);
  ReadMember<int64_t>(object, "WindowHours", settings.WindowHours);
  ReadMember<int64_t>(object, "DiscountHours", settings.DiscountHours);
  ReadMember<int64_t>(object, "FirstRerunAfterDays", settings.FirstRerunAfterDays);
  ReadMember<int64_t>(object, "PauseMinDays", settings.PauseMinDays);
  ReadMember<int64_t>(object, "PauseMaxDays", settings.PauseMaxDays);
  ReadMember<int64_t>(object, "SameOfferCooldownDays", settings.SameOfferCooldownDays);
  return settings;
}
}  // namespace

void FirebaseRemoteConfigProvider::Initialize() {
  // The flag is set before the reading, so a failed attempt isn't repeated by a later call.
  if (std::exchange(_isInitialized, true)) return;
  Guarded([&] {
    // Members are also checked against each other: if only DiscountHours is sent, as 80, it
    // exceeds the default window of 72 hours and everything sent is dropped.
    if (auto settings = ReadOfferRerun(_client->Active("OfferRerun")); settings.IsValid()) OfferRerun = settings;
  });
}
