/*
 * Keeps the menu's notice in step with the background download. Changes of a pack, of the
 * automatic download or of the preview all lead to Refresh, which reads the whole state anew,
 * updates the numbers and calls Show only if the kind of notice differs. The notice that all is
 * done hides itself after DoneSeconds. The flag doneWasShown is shared by all instances, so a menu
 * that is opened again doesn't repeat that notice.
 */
#include "game/ui/windows/content_packs/ui_content_pack_menu_notice.hpp"

#include "engine/core/start_up.hpp"
#include "engine/core/wait.hpp"
#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "engine/ui/widgets/ui_slider.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/content_packs/content_pack_window_prompt.hpp"

REGISTER_TYPE(UIContentPackMenuNotice);

namespace {
constexpr ContentPackPlace Here = ContentPackPlace::MenuPanel;
constexpr int64_t PreviewTotal = 245 * Megabyte, PreviewDone = 98 * Megabyte, PreviewSpace = 1180 * Megabyte;

bool doneWasShown = false;  // since the game was started
std::optional<ContentPackNotice> preview;
Event<> previewChanged;
START_UP(ResetStatics, [] {
  doneWasShown = false;
  preview.reset();
  previewChanged.Clear();
});

[[maybe_unused]] void PreviewNotice(std::optional<ContentPackNotice> notice) {
  UIContentPackMenuNotice::SetPreview(notice);
}
}  // namespace

DEBUG_COMMAND(&PreviewNotice, {.Prefix = "packs",
                               .Name = "notice",
                               .Description = "Let the menu's notice show a <state>: Hidden, Downloading, Waiting, "
                                              "NoSpace, Done; without one the true state",
                               .Options = {{"state", ""}}});

// An empty notice ends the preview. The value is kept even if no notice is enabled to hear the
// event; one that is enabled later reads it in its first Refresh.
void UIContentPackMenuNotice::SetPreview(std::optional<ContentPackNotice> notice) {
  preview = notice;
  previewChanged.Raise();
}

void UIContentPackMenuNotice::OnCreated() {
  _barLabel->Subscribe(_amount.Text());
  _downloadNowTitle->Subscribe(LocString("Master", "ContentPack Download Now"));
  _downloadNowSize->Subscribe(LocString("Master", "ContentPack Megabytes", _missingMegabytes));
  _doneLabel->Subscribe(LocString("Master", "ContentPack Notice Done"));
  _cancel->Clicked.Add(this, [] { ContentPackWindows::CancelAll(Here); });
  // Passes itself as the asker, so a failed download opens no window once this notice is gone.
  _downloadNow->Clicked.Add(this,
                            [this] { ContentPackWindows::DownloadAll(this, Here, ContentPackChoice::Now).Detach(); });
}

void UIContentPackMenuNotice::OnEnabled() {
  Facade::ContentPacks->StatusChanged.Add(this, [this](const ContentPackStatus&) { Refresh(); });
  Facade::ContentPacks->AutoChanged.Add(this, &UIContentPackMenuNotice::Refresh);
  previewChanged.Add(this, &UIContentPackMenuNotice::Refresh);
  Refresh();
}

void UIContentPackMenuNotice::OnDisabled() {
  // This event doesn't belong to the service, so it is removed before the check that may return
  // early.
  previewChanged.Remove(this);
  if (!Facade::ContentPacks) return;
  Facade::ContentPacks->StatusChanged.Remove(this);
  Facade::ContentPacks->AutoChanged.Remove(this);
}

void UIContentPackMenuNotice::Refresh() {
  const IContentPacks& packs = *Facade::ContentPacks;
  const ContentPackAutoStatus status = packs.Auto();
  const ContentPackTotals totals(packs);
  // FinishedThisLaunch says only that the download ended; doneWasShown stops the notice after it
  // has had its time.
  const bool saysDone = status.FinishedThisLaunch && !doneWasShown;
  const auto notice = preview.value_or(ContentPackAuto::NoticeOf(status.State, totals.IsAnyDownloading, saysDone));
  // A preview replaces the numbers as well as the notice: 98 of 245 MB sets the share to 0.4 and
  // leaves 147 MB as missing.
  const int64_t total = preview ? PreviewTotal : totals.Bytes, done = preview ? PreviewDone : totals.DoneBytes();
  const int64_t space = preview ? PreviewSpace : ContentPackAuto::SpaceToFree(status.MissingBytes, status.FreeBytes);

  // Sets _amount.Share, which the bar reads below.
  _amount.Show(done, total);
  _missingMegabytes = RoundMegabytes(total - done);
  _spaceMegabytes = RoundMegabytes(space);
  _bar->SetValueQuietly(std::lerp(_bar->Min(), _bar->Max(), _amount.Share));
  // The new notice is stored before Show runs. _shown starts empty and so differs from any notice,
  // which makes the first Refresh call Show even for Hidden and put all parts in a defined state.
  if (std::exchange(_shown, notice) != notice) Show(notice);
}

void UIContentPackMenuNotice::Show(ContentPackNotice notice) {
  using enum ContentPackNotice;
  _panel->SetActive(notice != Hidden);
  _message->Object().SetActive(notice == Downloading || notice == Waiting || notice == NoSpace);
  _progress->SetActive(notice == Downloading);
  _cancel->Object().SetActive(notice == Downloading);
  _downloadNow->Object().SetActive(notice == Waiting);
  _done->SetActive(notice == Done);
  if (notice == Downloading) _message->Subscribe(LocString("Master", "ContentPack Notice Downloading"));
  if (notice == Waiting) _message->Subscribe(LocString("Master", "ContentPack Notice Waiting"));
  if (notice == NoSpace) _message->Subscribe(LocString("Master", "ContentPack Notice No Space", _spaceMegabytes));
  if (notice == Done) HideDoneLater().Detach();
}

Task<> UIContentPackMenuNotice::HideDoneLater() {
  // A previewed notice stays until the preview changes. It is tested first, because the exchange
  // would otherwise set the flag on a path that returns before `end` exists to clear it. The flag
  // keeps a second timer from starting while one runs.
  if (preview || std::exchange(_isHidingDone, true)) co_return;
  // Clears the flag however the coroutine ends, so a wait that is broken off doesn't block the
  // next one.
  const Finally end{[&] { _isHidingDone = false; }};
  co_await Wait::Seconds(DoneSeconds, this, Clock::Unscaled);
  // Must be set before Refresh, which otherwise would find the download just finished and choose
  // Done again.
  doneWasShown = true;
  Refresh();
}

void UIContentPackMenuNotice::Describe(Fields& f) {
  f("panel", _panel, Fill::Required);
  f("message", _message, Fill::Required);
  f("progress", _progress, Fill::Required);
  f("bar", _bar, Fill::Required);
  f("barLabel", _barLabel, Fill::Required);
  f("cancel", _cancel, Fill::Required);
  f("downloadNow", _downloadNow, Fill::Required);
  f("downloadNowTitle", _downloadNowTitle, Fill::Required);
  f("downloadNowSize", _downloadNowSize, Fill::Required);
  f("done", _done, Fill::Required);
  f("doneLabel", _doneLabel, Fill::Required);
}
