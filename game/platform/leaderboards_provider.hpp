// The store's leaderboards.
#pragma once
#include "engine/core/task.hpp"

class ScoresClient;
class SignInClient;

class ILeaderBoardsProvider : public Entity {
 public:
  virtual Task<> ShowNativeUI(std::string_view leaderBoardId) = 0;               // empty: all boards
  virtual Task<bool> ReportScore(std::string leaderBoardId, int64_t score) = 0;  // whether the service took it
  virtual Task<int64_t> LoadPlayerScore(std::string leaderBoardId) = 0;          // 0 if there is none, or no answer
};

class GooglePlayLeaderBoardsProvider : public ILeaderBoardsProvider {
 public:
  GooglePlayLeaderBoardsProvider(Ref<ScoresClient> scores, Ref<SignInClient> signIn)
      : _scores(scores), _signIn(signIn) {}

  Task<> ShowNativeUI(std::string_view leaderBoardId) override;  // throws at once if nobody is signed in
  Task<bool> ReportScore(std::string leaderBoardId, int64_t score) override;
  Task<int64_t> LoadPlayerScore(std::string leaderBoardId) override;

 private:
  Ref<ScoresClient> _scores;
  Ref<SignInClient> _signIn;
};
