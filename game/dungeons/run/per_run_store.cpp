#include "game/dungeons/run/per_run_store.hpp"

#include <utility>

#include "engine/core/start_up.hpp"

namespace {
int launches = 0;
}
START_UP(ResetStatics, [] { ++launches; });

bool RunMark::IsAnother() { return std::exchange(_launch, launches) != launches; }
