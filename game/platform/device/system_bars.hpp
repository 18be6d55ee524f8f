// Hides the system's bars. If the player swipes them into view, they are hidden again.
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
