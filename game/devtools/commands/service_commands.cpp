// Commands that sign in, and that print what the game has sent to the local stand-ins of online services.
#include <sstream>

#include "engine/platform/files.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/platform/cloud/cloud_auth.hpp"
#include "game/services/facade.hpp"

namespace {
Task<std::string> SignInByHand() {
  co_return co_await Facade::CloudAuth->ManualLogIn() ? "signed in" : "not signed in";
}

// Returns how many events of this name the service was sent, and their values. Its stand-in writes a line for each
// event.
std::string SentEvents(std::string service, std::string name) {
  const auto lines = Files::Read(Facade::Host->Paths.Data / "services" / (service + ".jsonl"));
  int count = 0;
  std::string all;
  std::istringstream events(lines.value_or(""));
  for (std::string line; std::getline(events, line);) {
    if (!line.contains(fmt::format("\"kind\":\"event\",\"name\":\"{}\",", name))) continue;
    ++count;
    line.pop_back();  // the bracket that closes the line
    all += " " + line.substr(line.find("\"values\":") + 9);
  }
  return fmt::format("{}:{}", count, all);
}
}  // namespace

DEBUG_COMMAND(&SignInByHand, {.Name = "sign-in", .Description = "Sign in to the store's game services"});
DEBUG_COMMAND(&SentEvents, {.Prefix = "services",
                            .Name = "sent",
                            .Description = "Count and print the events <name> that a <service> has got: analytics, "
                                           "attribution or event-statistics",
                            .Options = {{"service"}, {"name"}}});
