// The store's statistics of what happens in the game.
#pragma once
#include <string>

#include "engine/core/core.hpp"
#include "engine/platform/plain_json.hpp"

class EventStatisticsClient;
class SignInClient;

// The name and the keys must be known to the store. The values are whole numbers, texts or bools.
struct GameStatsEvent {
  std::string Name;
  NamedValues Properties = {};

  std::string ToString() const;  // "chest_opened location=world"
};

class IGameStatsProvider : public Entity {
 public:
  virtual bool CanRecord() const = 0;  // if not, what is recorded is lost
  virtual void Record(const GameStatsEvent& gameEvent) = 0;
  virtual void RequestUpload() = 0;  // of the recorded events
};

class GooglePlayGameStatsProvider : public IGameStatsProvider {
 public:
  GooglePlayGameStatsProvider(Ref<EventStatisticsClient> statistics, Ref<SignInClient> signIn)
      : _statistics(statistics), _signIn(signIn) {}

  bool CanRecord() const override;  // false while nobody is signed in
  void Record(const GameStatsEvent& gameEvent) override;
  void RequestUpload() override;

 private:
  Ref<EventStatisticsClient> _statistics;
  Ref<SignInClient> _signIn;
};
