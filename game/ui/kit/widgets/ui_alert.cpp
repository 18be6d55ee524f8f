/*
 * The badge looks up its source once, on its first frame, and from then on redraws when the source
 * raises Updated.
 */
#include "game/ui/kit/widgets/ui_alert.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"

REGISTER_TYPE(IAlertSource);
REGISTER_TYPE(UIAlert);

void UIAlert::OnFirstFrame() {
  _alertSource = FindAbove<IAlertSource>(true);
  if (!_alertSource) {
    Object().SetActive(false);
    return;
  }
  _alertSource->Updated.Add(this, &UIAlert::Update);
  Update();
}

void UIAlert::Update() {
  const int count = _alertSource->Count();
  // For 0 this may write "!" too, but the object is hidden right after.
  if (_countLabel) _countLabel->SetText(count > 1 || _numberForOne ? std::to_string(count) : "!");
  Object().SetActive(count > 0);
}
