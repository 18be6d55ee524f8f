/*
 * Plays a timeline once the supports of some scenery give way. Start listens for the death of each
 * support and also checks them after each of the first frames. Both paths lead to Update, which
 * asks the subclass through GivesWay and lets only the first success through.
 */
#include "game/world/breakables/collapse.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(FallingPillar);
REGISTER_TYPE(CuttableRootTree);

Task<> Collapse::Start() {
  constexpr int FramesForSpawners = 3;
  for (const auto support : _supports)
    if (support) support->Death.Add(this, [this](const DamageTakenEventArgs&) { Update(false); });
  for (int frame = 0; frame < FramesForSpawners; ++frame) {
    co_await Wait::NextFrame(this);
    Update(true);
  }
}

void Collapse::Update(bool jumpToEnd) {
  constexpr double PastTheEnd = 100;
  if (_hasFallen || !GivesWay()) return;  // breaking its own supports as it falls must not start the timeline again
  _hasFallen = true;
  if (jumpToEnd) _director->StartTime = PastTheEnd;
  _director->Play();
}

void FallingPillar::OnCreated() { _events->EventFired.Add(this, &FallingPillar::OnAnimationEvent); }

void FallingPillar::OnAnimationEvent(const AnimationEvent& event) const {
  const int last = int(_supports.size()) - 1;
  for (int i = 0; i <= last; ++i) {
    const bool isMeant =
        event.Text == "break-all" || (event.Text == "break-block" && i == std::clamp(event.Integer, 0, last));
    // The index is clamped: with three supports, "break-block" 7 breaks the last and -1 the first.
    // Supports that are already gone are skipped.
    if (isMeant && _supports[size_t(i)]) _supports[size_t(i)]->Kill();
  }
}

void FallingPillar::Describe(Fields& f) {
  f("director", _director, Fill::Self);
  f("events", _events, Fill::Self);
  f("supports", _supports);
}

void CuttableRootTree::Describe(Fields& f) {
  f("director", _director, Fill::Self);
  f("roots", _supports);
}
