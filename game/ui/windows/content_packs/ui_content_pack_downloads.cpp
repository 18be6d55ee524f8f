// A small button with the progress that is shown during downloads. It opens the window with the details.
#include "engine/data/types.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/content/packs/content_pack_progress.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/content_packs/content_pack_totals.hpp"
#include "game/ui/windows/content_packs/content_pack_window_prompt.hpp"

// Collects the state of single packs in _progress, and listens for changes only while enabled.
// Refresh then chooses between the totals of all packs, _progress and hiding the button.
class UIContentPackDownloads : public Component {
 public:
  void OnCreated() override {
    // Subscribed once: later calls of Show change only the numbers in _amount, and the label
    // follows them.
    _label->Subscribe(_amount.Text());
    _button->Clicked.Add(this, [] { ContentPackWindows::ShowDownloads(ContentPackPlace::Downloads).Detach(); });
  }
  void OnEnabled() override {
    IContentPacks& packs = *Facade::ContentPacks;
    packs.StatusChanged.Add(this, &UIContentPackDownloads::OnStatusChanged);
    packs.AutoChanged.Add(this, &UIContentPackDownloads::Refresh);
    // Catches up on downloads that began while this was disabled, as no events arrived then.
    for (const std::string& id : packs.PackIds()) Track(packs.GetStatus(id));
    Refresh();
  }
  void OnDisabled() override {
    // If the service is already gone, there is nothing left to unsubscribe from.
    if (!Facade::ContentPacks) return;
    Facade::ContentPacks->StatusChanged.Remove(this);
    Facade::ContentPacks->AutoChanged.Remove(this);
  }
  void Describe(Fields& f) override {
    f("pill", _pill, Fill::Required);
    f("button", _button, Fill::Required);
    f("label", _label, Fill::Required);
    f("fill", _fill, Fill::Required);
  }

 private:
  void OnStatusChanged(const ContentPackStatus& status) {
    Track(status);
    Refresh();
  }
  // A pack enters the count when it is seen downloading. Its later states go to Update, so that
  // packs which never started don't add to the total.
  void Track(const ContentPackStatus& status) {
    if (status.State == ContentPackState::Downloading)
      _progress.Track(status);
    else
      _progress.Update(status);
  }

  // The bar shows all content packs during a background download, otherwise only those whose download has begun.
  void Refresh() {
    if (Facade::ContentPacks->Auto().State == ContentPackAutoState::Downloading) {
      const ContentPackTotals totals(*Facade::ContentPacks);
      Show(totals.DoneBytes(), totals.Bytes);
    } else if (_progress.IsRunning()) {
      Show(_progress.DoneBytes(), _progress.Bytes());
    } else {
      _pill->SetActive(false);
      // Forgets the packs of the finished run, so the next download counts from zero instead of on
      // top of them.
      _progress.Clear();
    }
  }
  void Show(int64_t doneBytes, int64_t bytes) {
    _pill->SetActive(true);
    // Has to come before SetFill, which reads the new Share: 98 of 245 MB gives 0.4.
    _amount.Show(doneBytes, bytes);
    _fill->SetFill(_amount.Share);
  }

  Ref<SceneObject> _pill;
  Ref<UiButton> _button;
  Ref<UILocalizedLabel> _label;
  Ref<UiImage> _fill;
  ContentPackProgress _progress;
  ContentPackAmount _amount;
};
REGISTER_TYPE(UIContentPackDownloads);
