// Keeps the system's bars off the game: a player may swipe them into view, and they go again.
#pragma once
#include "engine/core/ref.hpp"

class SystemBarsClient;

class AndroidSystemBars : public Entity {
 public:
  explicit AndroidSystemBars(SystemBarsClient& client);
  void Hide();

 private:
  Ref<SystemBarsClient> _client;
};
