/*
 * Shows a message by animating a group and switches the object off when the animation is done.
 * Show can be called while a message is still up: it stops the old animation before it starts a
 * new one with the full hold.
 */
#include "game/ui/windows/dungeons/parts/ui_dungeon_toast.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/ui/windows/dungeons/parts/toast_animation.hpp"

REGISTER_TYPE(UIDungeonToast);

void UIDungeonToast::Describe(Fields& f) {
  f("group", _group, Fill::Self);
  f("label", _label, Fill::Child);
  f("hold", _hold);
}

void UIDungeonToast::OnCreated() { _group->SetAlpha(0); }

void UIDungeonToast::Show(const LocString& message) {
  _sequence.Kill();
  Object().SetActive(true);
  _label->Subscribe(message);
  _sequence = ToastAnimation{.FadeInSeconds = 0.15, .HoldSeconds = _hold}.Play(*this, *_group, Tf());
  _sequence.OnDone(this, [this] { Object().SetActive(false); });
}
