/*
 * Lets the hero light and douse braziers and shows fire running between linked ones. The state
 * lives in the rolled BrazierPuzzle, while each DungeonBrazier only displays its part and passes
 * on interactions. Arrange must bind the braziers first, which gives each its index. From then on
 * Use leads to Touch, which changes the puzzle at once, updates the touched brazier and starts
 * detached tasks for a linked one.
 */
#include "game/dungeons/puzzles/dungeon_brazier_puzzle.hpp"

#include "engine/render/sprite.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/player/player.hpp"
#include "game/world/mechanisms/env_torch.hpp"

REGISTER_TYPE(DungeonBrazier);
REGISTER_TYPE(DungeonBrazierPuzzle);
DEBUG_COMMAND(&DungeonBrazierPuzzle::DebugTouch, {.Description = "Touch a brazier that is not as it should be"});
DEBUG_COMMAND(&DungeonBrazierPuzzle::WrongBraziers, {.Description = "How many braziers are not as they should be"});

void DungeonBrazier::Bind(DungeonBrazierPuzzle& puzzle, int index, bool isLit) {
  _puzzle = &puzzle;
  _index = index;
  _torch->Flag() = isLit;
}

void DungeonBrazier::Show(bool isLit) {
  if (isLit)
    _torch->Activate();
  else
    _torch->Deactivate();
  // The name depends on whether the brazier is lit, so the interaction has to be refreshed.
  InteractionsChanges.Raise(*this);
}

// Use relies on the check of _puzzle here, as it doesn't test the pointer itself.
bool DungeonBrazier::CanInteract() const { return Mechanism::CanInteract() && _puzzle && _puzzle->HasTask(); }

// Asks the puzzle and not the torch, so a linked brazier can change its name before its flame
// changes.
LocString DungeonBrazier::Name() const {
  const bool isLit = _puzzle && _puzzle->IsLit(_index);
  return isLit ? LocString("Master", "Dungeon Brazier Douse") : LocString("Master", "Lit");
}

Task<Ptr<Sprite>> DungeonBrazier::IconProvider() { return AssetRef<Sprite>("function_icon_fire").LoadSafe(); }

Task<> DungeonBrazier::Use(Ref<Player>) {
  _puzzle->Touch(_index);
  co_return;
}

void DungeonBrazier::Describe(Fields& f) { f("torch", _torch, Fill::Self); }

namespace {
// The two must form a pair in ChannelPairs. For 4 and 1 it looks for (1, 4). The result also
// indexes _channels, which must therefore be in the same order.
size_t ChannelBetween(int one, int other) {
  const auto& pairs = BrazierPuzzle::ChannelPairs;
  return size_t(std::ranges::find(pairs, std::pair<int, int>(std::minmax(one, other))) -
                pairs.begin());  // each pair has the smaller index first
}
}  // namespace

BrazierPuzzle DungeonBrazierPuzzle::Roll(const Guid& block, std::string_view key, int floor) const {
  // With the default of 5, floor 4 has no links and floor 5 has them.
  return BrazierPuzzle::Roll(block, key, floor >= _linkedFromFloor);
}

void DungeonBrazierPuzzle::Arrange() {
  const bool isLinked = Puzzle().Linked();
  for (int i = 0; auto& channel : _channels) {
    // A linked channel shows exactly one of its two directions, an unlinked one shows neither.
    const bool fromA = Puzzle().ChannelFlowsFromA(i++);
    channel.Stones->SetActive(isLinked);
    channel.FlowsFromA->SetActive(isLinked && fromA);
    channel.FlowsFromB->SetActive(isLinked && !fromA);
  }
  for (int i = 0; auto brazier : _braziers) {
    brazier->Bind(*this, i, IsLit(i));
    ++i;
  }
}

// The puzzle's state changes at once, but a linked brazier only shows it when the fire has reached it.
void DungeonBrazierPuzzle::Touch(int brazier) {
  if (!HasTask()) return;
  Puzzle().Touch(brazier);
  _braziers[size_t(brazier)]->Show(IsLit(brazier));
  // A negative target means that no fire runs from this brazier.
  if (const int target = Puzzle().LinkTarget(brazier); target >= 0) {
    LightDelayed(target).Detach();
    RunAlong(ChannelBetween(brazier, target), brazier, target).Detach();
  }
  // Touches are ignored once the task is done, so only the touch that completes it gets past this
  // line.
  if (HasTask()) return;
  SoundManager::PlaySfx(std::string("AudioEffect-quest-updated"), Tf().Position()).Detach();
  Updated.RaiseLogged();
}

// Touches a wrong brazier, preferably one from which fire runs to another. That changes both, and the other one can be
// put right alone afterwards.
void DungeonBrazierPuzzle::DebugTouch() {
  // A candidate is replaced as long as no fire runs from it. If 0, 2 and 5 are wrong and only 2
  // and 5 have targets, 0 is taken first, then 2, and 5 no longer replaces it.
  int wrong = -1;
  for (int i = 0; i < int(_braziers.size()); ++i)
    if (!Puzzle().IsRight(IsLit(i)) && (wrong < 0 || Puzzle().LinkTarget(wrong) < 0)) wrong = i;
  if (wrong >= 0) Touch(wrong);
}

int DungeonBrazierPuzzle::WrongBraziers() const { return int(_braziers.size()) - Puzzle().Done(); }

Task<> DungeonBrazierPuzzle::LightDelayed(int brazier) {
  co_await Wait::Seconds(_channelDelay, this);
  // Read after the wait, so a brazier touched again in the meantime shows its latest state.
  _braziers[size_t(brazier)]->Show(IsLit(brazier));
}

Task<> DungeonBrazierPuzzle::RunAlong(size_t index, int from, int to) {
  constexpr double Afterglow = 0.3;
  Channel& channel = _channels[index];
  Transform& runner = *channel.Runner;
  // Numbers the runs of this channel. If a second begins before the first has finished, Runs is 2
  // while the first holds 1, so the first doesn't hide the flame that the second is moving.
  const int run = ++channel.Runs;
  auto above = [&](int brazier) {
    const Vec3 place = _braziers[size_t(brazier)]->Tf().Position();
    // Keeps the flame at its own height instead of that of the brazier.
    return Vec3(place.X, runner.Position().Y, place.Z);
  };
  runner.SetPosition(above(from));
  runner.Object().SetActive(true);
  // Takes as long as the wait in LightDelayed, so the flame arrives when the target changes.
  co_await Tweens::Move(runner, above(to), _channelDelay);
  co_await Wait::Seconds(Afterglow, this);
  if (run == channel.Runs) runner.Object().SetActive(false);
}

LocString DungeonBrazierPuzzle::TaskText() const {
  constexpr int Braziers = 6;
  // The key is built from goal and links, for example "Dungeon Braziers Douse All Linked". Each
  // combination needs its own text.
  std::string key =
      Puzzle().Goal() == BrazierGoal::LightAll ? "Dungeon Braziers Light All" : "Dungeon Braziers Douse All";
  if (Puzzle().Linked()) key += " Linked";
  return {"Master", Name(key), Puzzle().Done(), Braziers};
}

void DungeonBrazierPuzzle::Channel::Describe(Fields& f) {
  f("stones", Stones, Fill::Required);
  f("flowsFromA", FlowsFromA, Fill::Required);
  f("flowsFromB", FlowsFromB, Fill::Required);
  f("runner", Runner, Fill::Required);
}

void DungeonBrazierPuzzle::Describe(Fields& f) {
  RolledDungeonPuzzle::Describe(f);
  f("braziers", _braziers, Fill::Child);
  f("channels", _channels);
  f("linkedFromFloor", _linkedFromFloor);
  f("channelDelay", _channelDelay);
}
