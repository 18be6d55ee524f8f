// Wherever the hero falls on the open ground, he also gets away again.
#include "engine/land/ground_grid.hpp"
#include "engine/land/land.hpp"
#include "tests/game/support/whole_game_test.hpp"

namespace {
using LandTraps = WholeGameTest;
using GroundPlace = std::pair<int, int>;  // in whole metres

class Walks {
 public:
  explicit Walks(const GroundGrid& ground) : _ground(ground), _area(ground.Area()) {}

  enum class Way { Onward, Back };
  // All places that the hero can reach from one of `next`, or with Way::Back all from which he can reach one of them.
  std::set<GroundPlace> Reach(std::vector<GroundPlace> next, Way way) const {
    std::set<GroundPlace> seen(next.begin(), next.end());
    while (!next.empty()) {
      const GroundPlace here = next.back();
      next.pop_back();
      for (int x = -1; x <= 1; ++x)
        for (int z = -1; z <= 1; ++z) {
          const GroundPlace there{here.first + x, here.second + z};
          if (!IsOpen(there) || !(way == Way::Onward ? Climbs(here, there) : Climbs(there, here))) continue;
          if (seen.insert(there).second) next.push_back(there);
        }
    }
    return seen;
  }
  bool IsOpen(GroundPlace at) const {
    return _area.Contains({at.first, at.second}) && _ground.At(at.first, at.second).Beyond < Landform::Border;
  }

 private:
  bool Climbs(GroundPlace from, GroundPlace to) const {
    constexpr float Steepest = 1.1f;  // slope that he can climb, as a rise for each metre
    const Vec3 low = _ground.At(from.first, from.second).Position, high = _ground.At(to.first, to.second).Position;
    return high.Y - low.Y <= Steepest * Distance(Flat(low), Flat(high));
  }

  const GroundGrid& _ground;
  RectInt _area;
};

TEST_F(LandTraps, WhoFallsGetsUpAgain) {
  constexpr RectInt FortressPit{{41, 158}, {55, 160}};  // this pit kills the hero, who then respawns
  BootToWorld();
  const auto land = Land::Current();
  const auto form = land->Form();
  const Rect area = land->Area();
  const GroundGrid ground(*form, {{int(area.Min.X), int(area.Min.Y)}, {int(area.Max.X), int(area.Max.Y)}});
  const Walks walks(ground);
  std::vector<GroundPlace> spots;
  for (const Ptr<LandSquare>& square : land->Squares())
    for (const LandSpot& spot : square->Spots)
      if (const GroundPlace at{RoundToInt(spot.At.X), RoundToInt(spot.At.Y)}; walks.IsOpen(at)) spots.push_back(at);

  const auto returns = walks.Reach(spots, Walks::Way::Back);
  for (auto [x, z] : walks.Reach(spots, Walks::Way::Onward))
    EXPECT_TRUE(returns.contains({x, z}) || FortressPit.Contains({x, z})) << "caught at " << x << ", " << z;
}
}  // namespace
