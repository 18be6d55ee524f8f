/*
 * Turns watched ads into a payment and shows its progress. Initialize takes a counter and a
 * maximum, picks the single or multiple look, and builds a segmented bar only if more than one ad
 * is needed. After that, a reward from the ad button goes through CountAd, which raises the
 * counter, redraws and then tells the listeners. The counter is shared with the caller, so code
 * that changes it elsewhere has to call UpdateUI.
 */
#include "game/ui/windows/shop/ui_multiple_ad_watch.hpp"

#include <fmt/format.h>

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/layout/ui_stack.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/economy/shop/rewarded_ad_button.hpp"

REGISTER_TYPE(UIMultipleAdWatch);

void UIMultipleAdWatch::Describe(Fields& f) {
  f("rewardedAdButton", _rewardedAdButton, Fill::Required);
  f("singleAdContent", _singleAdContent);
  f("multipleAdContent", _multipleAdContent);
  f("emptyLayout", _emptyLayout, Fill::Required);
  f("delimiterTemplate", _delimiterTemplate, Fill::Required);
  f("filledLayout", _filledLayout, Fill::Required);
  f("leftTemplate", _leftTemplate, Fill::Required);
  f("centerTemplate", _centerTemplate, Fill::Required);
  f("rightTemplate", _rightTemplate, Fill::Required);
  f("countLabel", _countLabel);
  f("maxCountLabel", _maxCountLabel);
  f("remainingCountLabel", _remainingCountLabel);
}

void UIMultipleAdWatch::OnCreated() { _rewardedAdButton->RewardReceived.Add(this, &UIMultipleAdWatch::CountAd); }

void UIMultipleAdWatch::CountAd() {
  if (!_watchedCount.Watched) return;
  *_watchedCount.Watched += 1;
  // The redraw comes first, so the bar is shown full before a listener of RewardReceived lowers
  // the count. With MaxAds at 3, the third ad raises both events.
  UpdateUI();
  RewardedAdEnded.Raise();
  if (_watchedCount.Count() >= _watchedCount.MaxAds) RewardReceived.Raise();
}

void UIMultipleAdWatch::Initialize(WatchedAdCountAdapter watchedCount) {
  _watchedCount = watchedCount;
  const int most = _watchedCount.MaxAds;
  if (_singleAdContent) _singleAdContent->SetActive(most == 1);
  if (_multipleAdContent) _multipleAdContent->SetActive(most > 1);
  for (auto layout : {_emptyLayout, _filledLayout}) TransformExtensions::DestroyAllChild(layout->Tf());
  // UpdateUI tints what is in this list, so it has to be emptied together with the layouts.
  _segments.clear();
  if (most > 1) BuildSegments(most);
  UpdateUI();
}

// The dividers split the track into equal parts.
void UIMultipleAdWatch::BuildSegments(int count) {
  auto& track = static_cast<UiRect&>(_emptyLayout->Tf());
  // The width of the track is read below, so its layout has to be current.
  UiCanvas::RebuildNow(track);
  auto add = [](const Ref<UiImage>& model, UiStack& to) -> UiImage& {
    UiImage& copy = Clone(*model, Place::Under(to.Tf()));
    copy.Object().SetActive(true);
    return copy;
  };
  for (int i = 1; i < count; ++i) add(_delimiterTemplate, *_emptyLayout);
  const float divider = static_cast<UiRect&>(_delimiterTemplate->Tf()).Length(Axis::X);
  // Divider plus spacing makes one part: a track of 300 for 3 ads with dividers 6 wide gets a
  // spacing of 94.
  _emptyLayout->SetSpacing(track.Length(Axis::X) / float(count) - divider);

  for (int i = 0; i < count; ++i) {
    const auto& model = i == 0 ? _leftTemplate : i == count - 1 ? _rightTemplate : _centerTemplate;
    _segments.push_back(&add(model, *_filledLayout));
  }
}

void UIMultipleAdWatch::UpdateUI() {
  const int count = _watchedCount.Count(), most = _watchedCount.MaxAds;
  for (int i = 0; i < int(_segments.size()); ++i) {
    Color tint = _segments[size_t(i)]->Tint();
    // Segments still to be earned turn transparent but stay active, so they keep their places in
    // the stack.
    tint.A = i < count ? 1.f : 0.f;
    _segments[size_t(i)]->SetTint(tint);
  }
  if (_countLabel) _countLabel->SetText(fmt::format("{}/{}", count, most));
  if (_maxCountLabel) _maxCountLabel->SetText(fmt::format("{}", most));
  if (_remainingCountLabel) _remainingCountLabel->SetText(fmt::format("{}", most - count));
}
