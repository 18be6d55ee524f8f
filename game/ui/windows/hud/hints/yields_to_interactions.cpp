#include "game/ui/windows/hud/hints/yields_to_interactions.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_rect.hpp"
#include "game/ui/windows/hud/hints/ui_interactions_panel.hpp"

REGISTER_TYPE(YieldsToInteractions);

void YieldsToInteractions::OnLateFrame() {
  constexpr float Faded = 0.15f, PerSecond = 5;
  const bool isReached = UIInteractionsPanel::TopOnScreen() > Find<UiRect>()->ScreenRect().Min.Y;
  _group->SetAlpha(MoveTowards(_group->Alpha(), isReached ? Faded : 1, PerSecond * float(Time::Delta())));
}
