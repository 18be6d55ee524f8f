// How long frames take while a large pack is fetched and checked in the background: the player must not feel it.
#include <thread>

#include "benches/game/frame_times.hpp"
#include "engine/assets/assets.hpp"
#include "engine/core/log.hpp"
#include "engine/core/start_up.hpp"
#include "engine/core/workers.hpp"
#include "engine/data/data_writer.hpp"
#include "engine/platform/codec.hpp"
#include "engine/platform/files.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/content/packs/content_pack_service.hpp"
#include "game/content/packs/files/content_pack_folder.hpp"
#include "game/content/packs/files/content_pack_web_downloader.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/content_packs/content_pack_window_prompt.hpp"
#include "tests/support/loopback_server.hpp"
#include "tests/support/temp_folder.hpp"

namespace {
void HundredMegabytesOfPacks(benchmark::State& state) {
  constexpr int Files = 5;
  const std::string bytes(20 << 20, 'p');
  LoopbackServer server([&](auto&) { return LoopbackAnswer{.Body = bytes}; });
  ContentPackManifestEntry pack{.Id = "pack"};
  for (int i = 0; i < Files; ++i)
    pack.Files.push_back({std::to_string(i), int64_t(bytes.size()), Codec::Md5Hex(bytes)});

  const TempFolder data, content;
  ::Files::WriteFlushed(content / "content-packs.json", WriteJson(ContentPackManifest{.Packs = {pack}}));
  PlatformSettings settings;
  settings.Set("data", data.Path.string());
  settings.Set("network", "local");
  PlatformHost host(std::move(settings));
  Log::SetLevel(LogLevel::Errors);
  StartUp::Run(StartUpMoment::ResetStatics);
  Facade::Host = &host;
  (void)Assets::Open(content.Path);
  ContentPackServer::Override = server.Url("");
  FrameLoop::SetRepeatable(false);

  Workers::Run([] {}).Detach();  // in the game, the workers' threads have started long before
  Workers::Finish();

  FrameTimes times;
  {
    ContentPackFolder folder;
    ContentPackWebDownloader web;
    ContentPackWindowPrompt prompt;
    ContentPackService packs(folder, web, prompt);
    for (auto _ : state) {
      for (const auto download = packs.DownloadAllAsync(ContentPackPlace::Debug); !download.Done();) {
        times.Step();
        std::this_thread::sleep_for(std::chrono::milliseconds(4));
      }
    }
    if (!packs.GetStatus("pack").IsReady()) state.SkipWithError("the pack didn't come");
  }
  FrameLoop::End();
  FrameLoop::SetRepeatable(true);
  Facade::Host = nullptr;
  times.Report(state);
}
BENCHMARK(HundredMegabytesOfPacks)->Iterations(1)->Unit(benchmark::kMillisecond);
}  // namespace
