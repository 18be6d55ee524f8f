// Commands for content packs, and for trying out downloads without a server.
#include "engine/core/enum_names.hpp"
#include "engine/core/start_up.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/content/content_packs.hpp"
#include "game/content/packs/content_pack_plan.hpp"
#include "game/content/packs/content_pack_sources.hpp"
#include "game/content/packs/files/content_pack_simulation.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/remote/remote_commands.hpp"
#include "game/services/facade.hpp"

namespace {
using Simulation = ContentPackSimulation;

// Steers content packs in two ways. Some commands call the pack service directly, and their
// downloads run detached, so progress is seen by asking for the status again. The others set
// static fields of the simulation, which keep their values from one command to the next.
// SimulatePacks joins the two, as it makes the pack sources use the simulation; a setting can do
// the same at start-up.
std::vector<std::string> TellPacks() {
  const IContentPacks& packs = *Facade::ContentPacks;
  std::vector<std::string> lines;
  for (const std::string& id : packs.PackIds()) lines.push_back(ToString(packs.GetStatus(id)));
  if (lines.empty()) lines.emplace_back("there are no packs");
  return lines;
}

// Downloads the pack, or all packs if the id is empty. Returns at once; the download continues in the background.
void DownloadPacks(std::string id) {
  // The service outlives this call, as the detached download needs: the function returns while the
  // work goes on. The id is moved into the request for the same reason, since the parameter is
  // gone by then.
  IContentPacks& packs = *Facade::ContentPacks;
  if (id.empty())
    packs.DownloadAllAsync(ContentPackPlace::Debug).Detach();
  else
    packs.DownloadAsync({std::move(id)}, ContentPackPlace::Debug).Detach();
}

// Uses the same place, Debug, under which DownloadPacks starts its downloads. The two must stay
// alike, or cancelling would ask for another place than the one that was used.
void CancelPacks() { Facade::ContentPacks->CancelAll(ContentPackPlace::Debug); }
void DeletePack(std::string id) { Facade::ContentPacks->Delete(id); }

// Off by default. It is read once, after the first scene, so changing it later has no effect in
// the same run; the simulate command is there for that.
const Setting<bool> SimulateMissing{"ContentPacks.SimulateMissing", "false",
                                    "begin as if no part of the game had been downloaded"};

// The sources are switched whatever the argument is. With false the packs no longer count as
// missing, but the simulation stays in use, and no command here goes back from it.
void SimulatePacks(bool missing) {
  ContentPackSources::UseForSimulation();
  Simulation::SetMissing(missing);
}

START_UP(AfterFirstScene, [] {
  if (Facade::Host->Settings[SimulateMissing]) SimulatePacks(true);
});

// Without an argument it just reports: after "Server" has been set, a call with nothing prints
// "Server" again and changes nothing. To end the failures, None has to be given by name.
std::string PackError(std::optional<ContentPackError> error) {
  if (error) Simulation::Error = *error;
  return std::string(EnumName(Simulation::Error));
}

// The optional is stored as it comes, so leaving out the kind clears an earlier pretence. That
// differs from PackError, where leaving out the argument keeps the old value.
void PretendNetwork(std::optional<ContentPackNetworkKind> kind) { Simulation::Network = kind; }
// Zero and nothing are different here: 0 pretends a full device, while no value brings back the
// real number.
void PretendFreeBytes(std::optional<int64_t> bytes) { Simulation::FreeBytes = bytes; }
}  // namespace

DEBUG_COMMAND(&TellPacks, {.Prefix = "packs", .Name = "status", .Description = "Print how all packs stand"});
DEBUG_COMMAND(&DownloadPacks, {.Prefix = "packs",
                               .Name = "download",
                               .Description = "Begin to download the pack <id>, or all",
                               .Options = {{"id", ""}}});
DEBUG_COMMAND(&CancelPacks, {.Prefix = "packs", .Name = "cancel", .Description = "Give up all downloads"});
DEBUG_COMMAND(&DeletePack, {.Prefix = "packs",
                            .Name = "delete",
                            .Description = "Delete the files of the pack <id> from the device",
                            .Options = {{"id"}}});
DEBUG_COMMAND(&SimulatePacks, {.Prefix = "packs",
                               .Name = "simulate",
                               .Description = "Pretend that all packs are <missing>, and download them from nowhere",
                               .Options = {{"missing"}}});
DEBUG_COMMAND(&PackError, {.Prefix = "packs",
                           .Name = "error",
                           .Description = "Let simulated downloads fail with an <error>: None, NoInternet, NoSpace, "
                                          "Interrupted, Server",
                           .Options = {{"error", ""}}});
DEBUG_COMMAND(&PretendNetwork, {.Prefix = "packs",
                                .Name = "network",
                                .Description = "Pretend a <kind> of network for packs: None, Cellular, Metered, Wifi; "
                                               "without one the real network counts",
                                .Options = {{"kind", ""}}});
DEBUG_COMMAND(&PretendFreeBytes, {.Prefix = "packs",
                                  .Name = "free-bytes",
                                  .Description = "Pretend so many free <bytes> on the device; without them the real "
                                                 "ones count",
                                  .Options = {{"bytes", ""}}});
