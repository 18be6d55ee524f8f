/*
 * Passes events to the store's statistics and writes them as text. Recording and uploading check
 * CanRecord themselves and silently do nothing while it is false.
 */
#include "game/platform/game_stats_provider.hpp"

#include "engine/platform/services/game_services.hpp"

static std::string TextOfStat(const PlainValue& value) {
  const bool* answer = std::get_if<bool>(&value);
  if (!answer) return PlainJson::TextOf(value);
  return *answer ? "True" : "False";
}

std::string GameStatsEvent::ToString() const {
  std::string properties;
  // Each property but the first is preceded by a space: a=1 and a true b give "a=1 b=True".
  // Without properties, the text ends with the space after the name.
  for (const auto& [key, value] : Properties)
    properties += fmt::format("{}{}={}", properties.empty() ? "" : " ", key, TextOfStat(value));
  return Name + " " + properties;
}

bool GooglePlayGameStatsProvider::CanRecord() const { return _signIn->IsSignedIn() && _statistics->CanRecord(); }

void GooglePlayGameStatsProvider::Record(const GameStatsEvent& gameEvent) {
  if (CanRecord()) _statistics->Record(gameEvent.Name, gameEvent.Properties);
}

void GooglePlayGameStatsProvider::RequestUpload() {
  if (CanRecord()) _statistics->RequestUpload();
}
