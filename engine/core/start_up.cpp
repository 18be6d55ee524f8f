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
  static auto& all = *new std::vector<Routine>;
  return all;
}

// Returns the part of the path inside the project. Object files that the compiler's cache took from another checkout
// have the paths of that one.
std::string_view PathInProject(std::string_view file) {
  for (std::string_view folder : {"/engine/", "/game/", "/tests/"})
    if (const size_t at = file.find(folder); at != file.npos) return file.substr(at);
  return file;
}
}  // namespace

StartUp::StartUp(StartUpMoment moment, void (*routine)(), std::source_location where) {
  StartUps().push_back({moment, routine, PathInProject(where.file_name()), where.line()});
}

void StartUp::Run(StartUpMoment moment) {
  auto& all = StartUps();
  std::ranges::sort(all, {}, [](const Routine& r) { return std::tuple(r.File, r.Line); });
  if (RunsBackwards) std::ranges::reverse(all);
  for (auto& routine : all)
    if (routine.Moment == moment) Guarded(routine.Run);
}
