/*
 * Freezes a statue by stopping its animation and disabling its AI. GiveGaze adds the component to
 * marked spawns that have a MarbleStatueAI. From the first frame on, Watch checks at intervals
 * whether the hero looks and passes the answer to SetFrozen, until the statue dies.
 */
#include "game/dungeons/echoes/sentinels/echoes_gaze.hpp"

#include "engine/core/start_up.hpp"
#include "game/dungeons/echoes/sentinels/hero_watches.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_gaze_rules.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/enemies/giants/marble_statue_ai.hpp"

REGISTER_TYPE(EchoesGaze);

namespace {
void GiveGaze(AsyncObjectSpawner& spawner, SceneObject& enemy) {
  if (spawner.Overrides.Has(EchoesGaze::OverrideKey) && enemy.Find<MarbleStatueAI>()) enemy.FindOrAdd<EchoesGaze>();
}
START_UP(BeforeFirstScene, [] { DungeonHooks::EnemySpawned.Add(&GiveGaze); });
}  // namespace

void EchoesGaze::OnFirstFrame() {
  _ai = Find<AI>();
  // Without this, a statue killed while frozen would keep its animation speed of 0.
  _ai->Health()->Death.Add(this, [this](const DamageTakenEventArgs&) { SetFrozen(false); });
  Watch().Detach();
}

Task<> EchoesGaze::Watch() {
  while (_ai->Health()->IsAlive()) {
    // CanStop counts only for going still. It is false while the AI is disabled, so asking it of a
    // frozen statue would thaw it at the next check.
    SetFrozen(IsWatched() && (_isFrozen || CanStop()));
    co_await Wait::Seconds(EchoesGazeRules::CheckSeconds, this);
  }
}

bool EchoesGaze::IsWatched() const {
  const auto finder = _ai->TargetFinder();
  return finder && finder->Target() && HeroWatches(Tf().Position(), EchoesGazeRules::Range);
}

bool EchoesGaze::CanStop() const {
  CharacterAnimator& animator = *_ai->Animator();
  const Animator& figure = animator.Animator();
  const Name state = figure.Current(0).ShortName;
  return _ai->Enabled() && !animator.IsLocked() && !figure.InTransition(0) && (state == "Idle" || state == "Walk");
}

// The statue only freezes while nothing else has disabled its AI, so the AI can be enabled again here. A dead enemy's
// AI stays disabled.
void EchoesGaze::SetFrozen(bool frozen) {
  // Acts only on a change; otherwise an unwatched statue's AI would be enabled at each check, even
  // if something else had disabled it.
  if (std::exchange(_isFrozen, frozen) == frozen) return;
  _ai->Animator()->SpeedScaler.Set(OverrideKey, frozen ? 0 : 1);
  if (_ai->Health()->IsAlive()) _ai->SetEnabled(!frozen);
}
