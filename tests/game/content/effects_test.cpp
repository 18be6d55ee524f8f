// The effects of the content folder that end by themselves.
#include "engine/assets/assets.hpp"
#include "engine/particles/effect_controller.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/scene/scene.hpp"

TEST(Effects, PlayAndEndByThemselves) {
  ASSERT_EQ(Assets::Open("content"), std::vector<std::string>());
  auto world = Scenes::Create("Effects", true);
  int count = 0;
  for (auto& entry : Assets::All()) {
    auto model = entry->Object.As<Template>();
    // Only templates with an effect controller are tested; the count at the end makes sure that
    // enough were found.
    if (!model || !model->Get<EffectController>()) continue;
    ++count;
    Ref<SceneObject> effect = &Clone(model->Root());
    int most = 0;
    // Each effect has 360 steps to end. Its reference turns empty when the object is destroyed,
    // which stops the loop early.
    for (int frame = 0; frame < 60 * 6 && effect; ++frame) {
      FrameLoop::Step();
      if (effect)
        for (auto& system : effect->FindAllBelow<ParticleSystem>()) most = std::max(most, system->Count());
    }
    EXPECT_GT(most, 0) << entry->Name << " shows nothing";
    EXPECT_FALSE(effect) << entry->Name << " doesn't end";
  }
  EXPECT_GT(count, 8);
  // The scene goes before the assets, since its objects were cloned from their templates.
  Scenes::Unload(*world);
  Assets::DropAll();
}
