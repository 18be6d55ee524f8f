#include "game/ui/windows/masteries/window_masteries.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/masteries/mastery_data.hpp"
#include "game/ui/windows/masteries/window_mastery.hpp"

REGISTER_TYPE(Window_Masteries);
REGISTER_TYPE(UISelectMasteryButton);

void UISelectMasteryButton::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("masteryData", _masteryData, Fill::Required);
  f("selected", _selected, Fill::Required);
}

void UISelectMasteryButton::OnCreated() {
  _button->Clicked.Add(this, &UISelectMasteryButton::OpenTree);
  _selected->SetActive(_masteryData->IsActive());
}

Task<> UISelectMasteryButton::OpenTree() {
  const Ptr<MasteryData> tree = _masteryData;
  if (const auto overview = FindAbove<Window_Masteries>()) overview->Close();
  co_await Window_Mastery::OpenTree(tree, MasteryWindowMode::Upgrade);
}
