// Wherever the hero can stand, all land that the camera shows is loaded.
#include "engine/camera/camera.hpp"
#include "engine/land/land.hpp"
#include "game/app/streaming/world_streaming_trigger.hpp"
#include "game/player/player.hpp"
#include "tests/game/support/whole_game_test.hpp"

namespace {
using Horizon = WholeGameTest;

// Returns where the view ends on land, or nullopt if it ends in deep sea, which hides the land under it.
std::optional<Vec2> LandSeenAlong(const Landform& form, Ray view) {
  for (float metres = 10;; metres += 2) {
    const Vec3 point = view.At(metres);
    const LandSample ground = form.At(FromAbove(point));
    if (point.Y < ground.Height) return FromAbove(point);
    if (point.Y < form.SeaLevel() && form.WaterDepth(ground) > 3) return std::nullopt;
  }
}

bool IsLoaded(const Land& land, Vec2 seen, Vec3 hero) {
  const auto square = std::ranges::find_if(land.Squares(), [&](auto& one) { return one->Area().Contains(seen); });
  return square != land.Squares().end() && std::ranges::any_of(WorldStreamingTrigger::AllTriggers(), [&](auto volume) {
           return volume->Contains(hero) && volume->Scenes().front().Key() == (*square)->SceneName;
         });
}

TEST_F(Horizon, TheEdgeOfTheLandIsNeverSeen) {
  constexpr float Spacing = 4, Pit = 3;
  const Finally restore{[size = Screen::Size()] { Screen::SetSize(size); }};
  BootToWorld();
  Screen::SetSize({2400, 1080});  // a wide phone
  Step(2);
  const Ptr<Land> land = Land::Current();
  const auto form = land->Form();
  std::vector<Ray> corners;  // of the screen, for a hero at the origin
  for (Vec2 corner : {Vec2{0, 0}, {1, 0}, {0, 1}, {1, 1}}) {
    corners.push_back(Camera::Main()->ScreenRay(corner * Screen::Size()));
    corners.back().Origin -= Facade::Player->Tf().Position();
  }

  std::string seenFrom;
  for (float z = land->Area().Min.Y; z < land->Area().Max.Y; z += Spacing)
    for (float x = land->Area().Min.X; x < land->Area().Max.X; x += Spacing) {
      const LandSample ground = form->At({x, z});
      if (ground.Beyond > 0 || form->WaterDepth(ground) > Pit) continue;
      const Vec3 hero{x, ground.Height, z};
      for (Ray corner : corners)
        if (const auto seen = LandSeenAlong(*form, {corner.Origin + hero, corner.Direction}))
          if (!IsLoaded(*land, *seen, hero))
            seenFrom += fmt::format("At ({}, {}) the camera shows ({:.0f}, {:.0f}), which isn't loaded there\n", x, z,
                                    seen->X, seen->Y);
    }
  EXPECT_TRUE(seenFrom.empty()) << seenFrom;
}
}  // namespace
