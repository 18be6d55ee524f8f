#include "engine/core/application.hpp"

#include "engine/core/start_up.hpp"

START_UP(ResetStatics, [] {
  Application::PauseChanged.Clear();
  Application::FocusChanged.Clear();
  Application::LowMemory.Clear();
  Application::MemoryLevelChanged.Clear();
  Application::Quitting.Clear();
  Application::Quits = false;
});
