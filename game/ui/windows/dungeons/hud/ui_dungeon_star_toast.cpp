/*
 * Messages wait in a queue while one animation runs. Show starts PlayNext only if nothing is
 * playing; after that, the end of an animation calls PlayNext again, until it finds the queue
 * empty and hides the group.
 */
#include "game/ui/windows/dungeons/hud/ui_dungeon_star_toast.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/ui/windows/dungeons/parts/toast_animation.hpp"

REGISTER_TYPE(UIDungeonStarToast);

void UIDungeonStarToast::Describe(Fields& f) {
  f("group", _group, Fill::Child);
  f("objective", _objective, Fill::Required);
  f("hold", _hold);
}

void UIDungeonStarToast::OnCreated() {
  _group->SetAlpha(0);
  _group->Object().SetActive(false);
}

void UIDungeonStarToast::Show(const LocString& message) {
  _queue.push_back(message);
  if (!_sequence.Playing()) PlayNext();
}

void UIDungeonStarToast::PlayNext() {
  _group->Object().SetActive(!_queue.empty());
  if (_queue.empty()) return;
  // Taken out before pop_front, which destroys the element in the queue.
  const LocString message = std::move(_queue.front());
  _queue.pop_front();
  _objective->Object().SetActive(message.IsSet());
  _objective->Subscribe(message);
  _group->SetAlpha(0);
  _sequence = ToastAnimation{.HoldSeconds = _hold}.Play(*this, *_group, _group->Tf());
  _sequence.OnDone(this, &UIDungeonStarToast::PlayNext);
}
