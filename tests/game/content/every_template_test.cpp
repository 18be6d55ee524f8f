// Creates each template of the content, except those that can't work on their own, which have the label "part".
#include "engine/assets/assets.hpp"
#include "engine/assets/late_content.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {
constexpr int Shares = 4;  // the templates are tested in this many parts, so that several processes can run them

struct EveryTemplate : HeroTest, testing::WithParamInterface<int> {};

TEST_P(EveryTemplate, LivesForASecondAndGoes) {
  LateContent::ReadRest();
  std::vector<Ptr<Template>> all;
  for (auto& entry : Assets::All())
    if (auto model = entry->Object.As<Template>(); model && !std::ranges::count(entry->Labels, "part"))
      all.push_back(model);
  ASSERT_GT(all.size(), 100u);

  for (size_t i = size_t(GetParam()); i < all.size(); i += Shares) {
    const Ref<Player> hero = &Hero();
    const Ref<SceneObject> copy = &Clone(all[i]->Root(), Place::At({0, 0, 25}));
    Step(1);
    if (copy) copy->Destroy();
    Step();
    for (auto& error : TakeErrors()) ADD_FAILURE() << all[i]->Address() << ": " << error;
    if (Facade::Player.Get() != hero.Get()) {  // the template was another hero
      hero->Object().DestroyNow();
      SpawnHero();
    }
  }
}
INSTANTIATE_TEST_SUITE_P(, EveryTemplate, testing::Range(0, Shares));
}  // namespace
