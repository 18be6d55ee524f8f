// Whatever is added to the content is at least woken once, also under the sanitizers. A template that can't live by
// itself has the label "part": it is woken with those that hold or extend it.
#include "engine/assets/assets.hpp"
#include "engine/assets/late_content.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {
constexpr int Shares = 4;  // of the templates, so that several processes can work on them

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
    if (Facade::Player.Get() != hero.Get()) {  // it was another hero
      hero->Object().DestroyNow();
      SpawnHero();
    }
  }
}
INSTANTIATE_TEST_SUITE_P(, EveryTemplate, testing::Range(0, Shares));
}  // namespace
