#include "engine/app/end_signals.hpp"

EndSignals::EndSignals() {
  _come = 0;
  for (auto& [number, before] : _signals) {
    before = std::signal(number, [](int) { _come = 1; });
    if (before == SIG_IGN) std::signal(number, SIG_IGN);
  }
}

EndSignals::~EndSignals() {
  for (auto& [number, before] : _signals) std::signal(number, before);
}
