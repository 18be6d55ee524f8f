/*
 * Shows the download of the asset packs as a status line, a text and a slider.
 * LoadAllAssetPacksAsync hands OnProgress to the loader, and each report passes through Show,
 * which sets slider and text together.
 */
#include "game/app/loading/asset_packs_loading_progress_reporter.hpp"

#include <fmt/format.h>

#include "engine/data/types.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "engine/ui/widgets/ui_slider.hpp"
#include "game/content/asset_packs_loader.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(AssetPacksLoadingProgressReporter);

// Counts a megabyte as 1,000,000 bytes, so 12,345,678 bytes become "12.35MB".
static std::string Megabytes(uint64_t bytes) { return NumberText(float(bytes) / 1e6f, "0.##") + "MB"; }

void AssetPacksLoadingProgressReporter::OnFirstFrame() { Show(0, 1, "0/0"); }

Task<> AssetPacksLoadingProgressReporter::LoadAllAssetPacksAsync() {
  co_await Facade::AssetPackLoader->DownloadAllAsync({this, &AssetPacksLoadingProgressReporter::OnProgress});
  // The component may have been destroyed during the download, and then there is no object left to
  // destroy.
  if (Alive()) Object().Destroy();
}

void AssetPacksLoadingProgressReporter::OnProgress(const AssetPacksProgressReport& report) {
  using enum AssetPacksProgressReport::State;
  switch (report.Status) {
    case Pending:
      _status->Subscribe(LocString("Master", "PAD Pending"));
      Show(0, 1, "");
      return;
    case Downloading:
      _status->Subscribe(LocString("Master", "PAD Downloading"));
      // The slider runs in bytes here: 50,000,000 of 200,000,000 fill a quarter.
      Show(float(report.DownloadedSizeBytes), float(report.SizeBytes),
           fmt::format("{} / {}", Megabytes(report.DownloadedSizeBytes), Megabytes(report.SizeBytes)));
      return;
    case Transferring:
      _status->Subscribe(LocString("Master", "PAD Transferring"));
      // A fraction from 0 to 1, so 0.42 reads "42%".
      Show(report.TransferringProgress, 1, NumberText(report.TransferringProgress, "0%"));
      return;
  }
}

void AssetPacksLoadingProgressReporter::Show(float value, float most, std::string text) {
  // The range changes between states, so it comes first: a byte count would lie outside the
  // earlier range of 0 to 1.
  _slider->SetRange(0, most);
  _slider->SetValue(value);
  _progress->SetText(text);
}

void AssetPacksLoadingProgressReporter::Describe(Fields& f) {
  f("status", _status, Fill::Required);
  f("progress", _progress, Fill::Required);
  f("slider", _slider, Fill::Required);
}
