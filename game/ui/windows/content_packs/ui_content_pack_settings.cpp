// Shows in the settings how much of the downloadable content is on this device. A button downloads the rest.
#include "engine/data/types.hpp"
#include "engine/ui/layout/ui_layout_element.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "engine/ui/widgets/ui_slider.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/content_packs/content_pack_totals.hpp"
#include "game/ui/windows/content_packs/content_pack_window_prompt.hpp"

// Each status change recomputes the totals of all packs, and the visible parts follow from them
// alone. No state is carried over from one Refresh to the next, so the order of the events doesn't
// matter.
class UIContentPackSettings : public Component {
 public:
  void OnCreated() override {
    constexpr ContentPackPlace here = ContentPackPlace::Settings;
    // Both labels are subscribed once and share the numbers in _amount; they differ only in the
    // text entry.
    _status->Subscribe(_amount.Text("ContentPack Parts Status"));
    _barLabel->Subscribe(_amount.Text());
    _downloadSize->Subscribe(LocString("Master", "ContentPack Megabytes", _missingMegabytes));
    // The lambdas can use `here` without capturing it because it is constexpr. `this` is the
    // asker, so a failure opens the window only while the settings still exist.
    _download->Clicked.Add(
        this, [this] { ContentPackWindows::DownloadAll(this, here, ContentPackChoice::Everything).Detach(); });
    _cancel->Clicked.Add(this, [] { ContentPackWindows::CancelAll(here); });
  }
  void OnEnabled() override {
    Facade::ContentPacks->StatusChanged.Add(this, [this](const ContentPackStatus&) { Refresh(); });
    // Changes that happened while this was disabled raised no call here, so the state is read
    // again.
    Refresh();
  }
  void OnDisabled() override {
    if (Facade::ContentPacks) Facade::ContentPacks->StatusChanged.Remove(this);
  }
  void Describe(Fields& f) override {
    f("layout", _layout, Fill::Self);
    f("content", _content, Fill::Required);
    f("status", _status, Fill::Required);
    f("download", _download, Fill::Required);
    f("downloadSize", _downloadSize, Fill::Required);
    f("progress", _progress, Fill::Required);
    f("bar", _bar, Fill::Required);
    f("barLabel", _barLabel, Fill::Required);
    f("cancel", _cancel, Fill::Required);
    f("done", _done, Fill::Required);
  }

 private:
  void Refresh() {
    const ContentPackTotals totals(*Facade::ContentPacks);
    // ContentPackTotals starts with IsAllReady true, so without this check a game with no
    // downloadable content would be shown as fully downloaded. Instead the section is hidden and
    // also takes no room in the layout.
    const bool hasPacks = totals.Bytes > 0;
    _layout->SetIgnored(!hasPacks);
    _content->SetActive(hasPacks);
    if (!hasPacks) return;
    // Comes before the bar is set, as it computes the Share used there. With 98 of 245 MB done,
    // the labels get 98 and 245, the button 147 and the bar 0.4 of its range.
    _amount.Show(totals.DoneBytes(), totals.Bytes);
    _missingMegabytes = RoundMegabytes(totals.MissingBytes);
    _bar->SetValueQuietly(std::lerp(_bar->Min(), _bar->Max(), _amount.Share));
    _status->Object().SetActive(!totals.IsAllReady);
    // The button and the progress are never active together. After a failure with no other pack
    // downloading, the button returns, so the player can try again.
    _download->Object().SetActive(!totals.IsAllReady && !totals.IsAnyDownloading);
    _progress->SetActive(totals.IsAnyDownloading);
    _done->SetActive(totals.IsAllReady);
  }

  Ref<UiLayoutElement> _layout;
  Ref<SceneObject> _content, _progress, _done;
  Ref<UILocalizedLabel> _status, _downloadSize, _barLabel;
  Ref<UiButton> _download, _cancel;
  Ref<UiSlider> _bar;
  ContentPackAmount _amount;
  LocInt _missingMegabytes;
};
REGISTER_TYPE(UIContentPackSettings);
