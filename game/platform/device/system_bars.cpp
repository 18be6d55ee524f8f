/*
 * Hides the bars on construction, whenever the client reports them shown, and each time the
 * application regains focus.
 */
#include "game/platform/device/system_bars.hpp"

#include "engine/core/application.hpp"
#include "engine/platform/services/system.hpp"

AndroidSystemBars::AndroidSystemBars(SystemBarsClient& client) : _client(&client) {
  client.Shown->Add(this, &AndroidSystemBars::Hide);
  Application::FocusChanged.Add(this, [](AndroidSystemBars& self, bool focused) {
    if (focused) self.Hide();
  });
  Hide();
}

void AndroidSystemBars::Hide() {
  // Keeps a failed call from throwing into the events.
  Guarded([&] { _client->Hide(); });
}
