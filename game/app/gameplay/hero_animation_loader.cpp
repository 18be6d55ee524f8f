/*
 * Gives all heroes one animation controller and starts the loading of its clips. The first hero to
 * be created makes the controller and the watcher for nearby animations, and later heroes find
 * both in HeroesShare. On the first frame a hero outside the menu also gets a preload of his own
 * that follows him, and he is registered with the shared watcher. Both receive the same task from
 * Gameplay.
 */
#include "game/app/gameplay/hero_animation_loader.hpp"

#include "engine/core/start_up.hpp"
#include "game/app/gameplay/gameplay.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/player/animation/hero_animations_nearby.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/loading/i_loading_screen.hpp"

REGISTER_TYPE(HeroAnimationLoader);

namespace {
struct SharedByHeroes {
  Ptr<LazyAnimatorOverrideController> Lazy;
  Ptr<HeroAnimationsNearby> Nearby;
};
// Allocated on first use and never deleted, so its pointers aren't released while other statics
// are destroyed at exit.
SharedByHeroes& HeroesShare() {
  static auto& shared = *new SharedByHeroes;
  return shared;
}

bool IsWorldLoading() {
  return WorldStreamer::IsLoading() || DungeonBlock::IsLoading() ||
         (Facade::LoadingScreen && Facade::LoadingScreen->IsInProcess());
}

bool IsStreaming() { return WorldStreamer::IsStreaming() || DungeonBlock::IsLoading(); }
}  // namespace

// With the pair emptied, the next hero to be created builds a new one.
START_UP(ResetStatics, [] { HeroesShare() = {}; });

Ptr<LazyAnimatorOverrideController> HeroAnimationLoader::LazyController() { return HeroesShare().Lazy; }

void HeroAnimationLoader::OnCreated() {
  auto& [lazy, nearby] = HeroesShare();
  // Both pointers are set and reset together, so testing one is enough.
  if (!lazy) {
    lazy = Make<LazyAnimatorOverrideController>(_animatorReferences->OriginAnimatorController, _animatorReferences);
    nearby = Make<HeroAnimationsNearby>(lazy, HeroAnimationPreload::Nearby::All, &IsWorldLoading);
  }
  _animator->SetController(lazy);
}

void HeroAnimationLoader::OnFirstFrame() {
  if (_player->IsMenuPlayer()) return;
  const Task<> startLoadsDone = Gameplay::StartLoadsDone();
  _preload = std::make_unique<HeroAnimationPreload>(LazyController(), startLoadsDone, &IsStreaming);
  _preload->Follow(*_player);
  HeroesShare().Nearby->WatchAsync(&Tf(), startLoadsDone).Detach();
}

void HeroAnimationLoader::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("animator", _animator, Fill::Self);
  f("animatorReferences", _animatorReferences, Fill::Required);
}

void HeroAnimationLoader::Validate(Checker& check) const {
  // Once OnCreated has installed the shared controller, the animator no longer holds the source,
  // so the comparison is skipped.
  if (!_animator || !_animatorReferences || LazyAnimatorOverrideController::Of(*_animator)) return;
  check.Expect(_animator->Controller() == _animatorReferences->Source(),
               "has references whose source is another controller than that of his animator");
}
