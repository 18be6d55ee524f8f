// The store's statistics of what happens in the game.
#pragma once
#include <string>

#include "engine/core/core.hpp"
#include "engine/platform/plain_json.hpp"

class EventStatisticsClient;
class SignInClient;

// Its name and the keys are those that the store knows. The values are whole numbers, texts, yes or no.
struct GameStatsEvent {
  std::string Name;
  NamedValues Properties = {};

  std::string ToString() const;  // "chest_opened location=world"
};

class IGameStatsProvider : public Entity {
 public:
  virtual bool CanRecord() const = 0;  // else what is recorded is lost
  virtual void Record(const GameStatsEvent& gameEvent) = 0;
  virtual void RequestUpload() = 0;  // of what was recorded
};

class GooglePlayGameStatsProvider : public IGameStatsProvider {
 public:
  GooglePlayGameStatsProvider(Ref<EventStatisticsClient> statistics, Ref<SignInClient> signIn)
      : _statistics(statistics), _signIn(signIn) {}

  bool CanRecord() const override;  // somebody is signed in
  void Record(const GameStatsEvent& gameEvent) override;
  void RequestUpload() override;

 private:
  Ref<EventStatisticsClient> _statistics;
  Ref<SignInClient> _signIn;
};
