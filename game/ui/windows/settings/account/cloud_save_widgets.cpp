// The label that shows the state of the cloud saves, and the button that saves to the cloud now.
#include "engine/core/local_time.hpp"
#include "engine/data/types.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/ui/windows/settings/account/cloud_save_status_source.hpp"

// Base of the widgets that draw the cloud status. It redraws when enabled, on each event from
// Listen, and when IsOffline differs from the value last drawn, which no event reports and OnFrame
// therefore compares. A subclass that overrides OnCreated must still call this one, or it misses
// the events.
class CloudSaveWidget : public Component {
 public:
  void OnCreated() override { CloudSaveStatusSource::Listen(*this, {this, &CloudSaveWidget::Refresh}); }
  void OnEnabled() override { Refresh(); }
  void OnFrame() override {
    if (_isOffline != CloudSaveStatusSource::IsOffline()) Refresh();
  }

 protected:
  void Refresh() {
    // Stored along with the drawing, so that the next OnFrame sees no difference and doesn't
    // redraw again.
    _isOffline = CloudSaveStatusSource::IsOffline();
    Show(CloudSaveStatusSource::Current());
  }

 private:
  virtual void Show(const CloudSaveStatus& status) = 0;
  bool _isOffline = false;
};

class CloudSaveStatusLabel : public CloudSaveWidget {
 public:
  void OnCreated() override {
    // Read before the base subscribes, because a later Refresh may replace the tint with the
    // problem color.
    _usualColor = _label->Label().Tint();
    CloudSaveWidget::OnCreated();
  }
  void Describe(Fields& f) override {
    f("label", _label, Fill::Self);
    f("isDescription", _isDescription);
    f("problemColor", _problemColor);
    f("savedMark", _savedMark);
  }

 private:
  void Show(const CloudSaveStatus& status) override {
    const bool isFailing = CloudSaveStatusSource::IsSavingFailing();
    // A failing save on the device outranks the cloud state: the description gets a key of its
    // own, and the short label borrows the one of Off.
    const std::string_view key = _isDescription
                                     ? isFailing ? "saving-fails" : CloudSaveStatus::DescriptionKey(status.State)
                                     : CloudSaveStatus::ShortKey(isFailing ? CloudSaveState::Off : status.State);
    // Only the short label carries the time, and only if the status has one, so SavedAt is
    // dereferenced just when it is set.
    const std::string time =
        _isDescription || !status.SavedAt ? "" : CloudSaveStatus::Time(ToLocal(*status.SavedAt), DateTime::Now());
    _label->Subscribe(LocString("Master", Name(key), time).With("service", LocString("Master", "Sign In PlayGames")));
    // The comparison relies on the order of CloudSaveState: every state declared after Saving is
    // tinted as a problem.
    _label->Label().SetTint(isFailing || status.State > CloudSaveState::Saving ? _problemColor : _usualColor);
    if (_savedMark) _savedMark->SetActive(status.State == CloudSaveState::Saved && !isFailing);
  }

  Ref<UILocalizedLabel> _label;
  bool _isDescription = false;
  Color _problemColor = Color::FromBytes(250, 176, 55), _usualColor;
  Ref<SceneObject> _savedMark;
};
REGISTER_TYPE(CloudSaveStatusLabel);

class CloudSaveNowButton : public CloudSaveWidget {
 public:
  void OnCreated() override {
    CloudSaveWidget::OnCreated();
    _button->Clicked.Add(this, &CloudSaveNowButton::Save);
  }
  void Describe(Fields& f) override { f("button", _button, Fill::Self); }

 private:
  void Show(const CloudSaveStatus& status) override { _button->SetInteractable(!_isSaving && status.CanSaveNow()); }

  // The flag is set before Refresh, so that Show disables the button at once. The Finally block
  // also runs when SaveNow throws, so a failed save doesn't leave the flag set, and it skips the
  // redraw if the widget was destroyed during the wait.
  Task<> Save() {
    _isSaving = true;
    Refresh();
    Finally saved{[this] {
      _isSaving = false;
      if (Alive()) Refresh();
    }};
    co_await CloudSaveStatusSource::SaveNow();
  }

  Ref<UiButton> _button;
  bool _isSaving = false;
};
REGISTER_TYPE(CloudSaveNowButton);
