/*
 * Collects the routines that StartUp objects register when they are constructed, and runs those of
 * one moment in an order that doesn't depend on registration.
 */
#include "engine/core/start_up.hpp"

#include <algorithm>
#include <string_view>
#include <tuple>
#include <vector>

#include "engine/core/guarded.hpp"

namespace {
struct Routine {
  StartUpMoment Moment;
  void (*Run)();
  std::string_view File;
  uint32_t Line;
};
std::vector<Routine>& StartUps() {
  // Made at first use, because static StartUp objects in other .cpp files may register before this
  // file's own statics exist.
  static auto& all = *new std::vector<Routine>;
  return all;
}
}  // namespace

StartUp::StartUp(StartUpMoment moment, void (*routine)(), std::source_location where) {
  StartUps().push_back({moment, routine, where.file_name(), where.line()});
}

void StartUp::Run(StartUpMoment moment) {
  auto& all = StartUps();
  std::ranges::sort(all, {}, [](const Routine& r) { return std::tuple(r.File, r.Line); });
  if (RunsBackwards) std::ranges::reverse(all);
  for (auto& routine : all)
    if (routine.Moment == moment) Guarded(routine.Run);
}
