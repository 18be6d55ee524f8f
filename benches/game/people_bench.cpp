// What a crowd costs in each frame: the difference between 40 people and none. The hero stands among them.
#include "benches/game/field.hpp"

namespace {
void PeopleAround(benchmark::State& state) {
  constexpr std::string_view Kinds[]{"Civilian-Man-1", "Civilian-Woman-1", "Npc-Kallia", "Civilian-Man-3",
                                     "Npc-Evander"};
  Field field;
  Field::Spawn("DialogueOverlay", {});
  for (int i = 0; i < state.range(); ++i)
    Field::Spawn(Kinds[size_t(i) % std::size(Kinds)], Quat::Euler(0, float(i * 41), 0) * Vec3{0, 0, 3 + float(i) / 5});
  Field::Run(2);
  MeasureFrames(state);
}
BENCHMARK(PeopleAround)->ArgName("people")->Arg(0)->Arg(40)->Iterations(2000)->Unit(benchmark::kMicrosecond);
}  // namespace
