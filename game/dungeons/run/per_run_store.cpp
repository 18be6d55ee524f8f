#include "game/dungeons/run/per_run_store.hpp"

#include "engine/core/start_up.hpp"

START_UP(ResetStatics, [] {
  PerRunStores::EmptyAll();
  PerRunStores::Emptied.Clear();
});

void PerRunStores::EmptyAll() {
  for (auto store = _first; store; store = store->_next) store->Empty();
  Emptied.RaiseGuarded();
}
