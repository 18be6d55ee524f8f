/*
 * Collects the enabled benders in one list and sends their world positions to the shaders late in
 * each frame. The first bender to be enabled creates the object that does the sending; it survives
 * scene loads and serves later benders too.
 */
#include "game/props/grass_bender.hpp"

#include <array>

#include "engine/core/start_up.hpp"
#include "engine/data/types.hpp"
#include "engine/render/rendering.hpp"
#include "engine/scene/scene.hpp"

REGISTER_TYPE(GrassBender);

namespace {
std::vector<Ref<GrassBender>> enabledBenders;

class GrassBenderShaderUpdater : public Component {
 public:
  void OnLateFrame() override {
    // Unused slots stay zero, so W tells them apart: with three benders, slots 3 to 9 have W = 0.
    std::array<Vec4, GrassBender::Most> positions{};
    for (size_t i = 0; i < std::min(positions.size(), enabledBenders.size()); ++i) {
      const Vec3 at = enabledBenders[i]->Tf().Position();
      positions[i] = {at.X, at.Y, at.Z, 1};
    }
    Render::SetGlobalList("_GrassBenders", positions);
  }
};
Ref<GrassBenderShaderUpdater> benderUpdater;
}  // namespace

START_UP(ResetStatics, [] {
  enabledBenders.clear();
  benderUpdater = nullptr;
});

void GrassBender::OnEnabled() {
  enabledBenders.push_back(this);
  if (benderUpdater) return;
  SceneObject& holder = Scenes::Active().Create("[GrassBenderShaderUpdater]");
  holder.SurviveSceneLoads();
  benderUpdater = &holder.Add<GrassBenderShaderUpdater>();
}

void GrassBender::OnDisabled() { std::erase(enabledBenders, Ref<GrassBender>(this)); }
