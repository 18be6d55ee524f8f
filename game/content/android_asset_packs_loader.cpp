/*
 * Downloads the missing asset packs through the store's delivery client and turns its change
 * events into one awaitable result. DownloadAllAsync collects the packs that aren't installed,
 * gives each a completion source in a Delivery, subscribes and then starts the download. From then
 * on Delivery::OnChanged passes progress to the caller and settles the sources, while the
 * coroutine waits for them one after another.
 */
#include "game/content/android_asset_packs_loader.hpp"

#include "engine/core/completion_source.hpp"
#include "engine/core/enum_names.hpp"
#include "engine/core/log.hpp"
#include "engine/core/table.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/services/facade.hpp"

namespace {
using StoreState = AssetPackState::Kind;

AssetDeliveryClient& Store() { return *Facade::Host->AssetDelivery; }

// States without a stage of their own, such as waiting for Wi-Fi, give nullopt, and OnChanged then
// sends no report.
std::optional<AssetPacksProgressReport::State> StageOf(StoreState state) {
  using enum AssetPacksProgressReport::State;
  switch (state) {
    case AssetPackState::Pending: return Pending;
    case AssetPackState::Downloading: return Downloading;
    case AssetPackState::Transferring: return Transferring;
    default: return std::nullopt;
  }
}

std::optional<bool> OutcomeOf(StoreState state) {  // nullopt while the pack is on its way
  switch (state) {
    case AssetPackState::Completed: return true;
    case AssetPackState::Failed:
    // A cancelled or unknown pack has to count as a failure, or the coroutine would wait for it
    // forever.
    case AssetPackState::Canceled:
    case AssetPackState::Unknown: return false;
    default: return std::nullopt;
  }
}

// The packs that were missing, each with a task that ends once the store has delivered it or failed.
struct Delivery : Entity {
  Table<std::string, CompletionSource<bool>> Packs;
  IAssetPacksLoader::Progress Progress;

  void OnChanged(const AssetPackState& pack) {
    Log::Info("[PAD] DownloadAssetPackAsync {}, p {}b / {}b", pack.Pack, pack.DownloadedBytes, pack.SizeBytes);
    // Waiting for Wi-Fi is neither a stage nor an outcome, so the pack's task stays open while the
    // download goes on over mobile data.
    if (pack.State == AssetPackState::WaitingForWifi) Store().AllowMobileData();
    if (const auto stage = StageOf(pack.State))
      Progress({*stage, pack.SizeBytes, pack.DownloadedBytes, pack.TransferProgress});
    // The store may report packs that this call didn't ask for. They have no entry and settle
    // nothing.
    const auto* arrival = Packs.Find(pack.Pack);
    const auto outcome = OutcomeOf(pack.State);
    if (arrival && outcome) arrival->TrySet(*outcome);
  }
};
}  // namespace

bool AndroidAssetPacksLoader::IsLoaded(AssetPackName pack) const {
  // Stays false unless the query completes, so a pack whose state can't be read is requested
  // again.
  bool isInstalled = false;
  Guarded([&] { isInstalled = Store().IsInstalled(EnumName(pack)); });
  return isInstalled;
}

Task<bool> AndroidAssetPacksLoader::DownloadAllAsync(Progress progress) {
  try {
    Delivery delivery;
    delivery.Progress = progress;
    std::vector<std::string> pending;
    for (const AssetPackName pack : AssetPackNames) {
      if (IsLoaded(pack)) continue;
      pending.emplace_back(EnumName(pack));
      delivery.Packs.Add(pending.back(), CompletionSource<bool>(this));
    }
    // With nothing to fetch, the store is neither subscribed to nor asked.
    if (pending.empty()) co_return true;

    // Subscribing comes before the request, and the table is already full by then, so that no
    // early change is lost.
    Store().Changed->Add(&delivery, &Delivery::OnChanged);
    Store().Download(pending);
    bool haveAllCome = true;
    // Unlike &&, this keeps waiting after a failure, so Delivery stays alive until all packs have
    // an outcome. One failed pack makes the whole result false.
    for (const auto& [name, arrival] : delivery.Packs) haveAllCome &= co_await arrival.Task();
    co_return haveAllCome;
  } catch (const std::exception& error) { Log::Exception(error, this); }
  co_return false;
}
