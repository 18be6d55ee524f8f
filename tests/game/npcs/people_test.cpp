#include "engine/data/data_reader.hpp"
#include "game/enemies/framework/spawning/spawned_initializer.hpp"
#include "game/npcs/crowd/npc_greeting.hpp"
#include "game/npcs/story_npc.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/ui/kit/loading/i_loading_screen.hpp"
#include "tests/game/items/item_test.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {
class People : public WithItems<HeroTest> {
 protected:
  void SetUp() override {
    HeroTest::SetUp();
    Spawn("DialogueOverlay");
  }
  static DialogueOverlay& Box() { return *Facade::DialogueOverlay; }
};

// Lets the tests see what the NPC says, and whether it still gesticulates.
struct Talker : StoryNpc {
  Talker() : StoryNpc({.Name = "Kallia", .Role = "Oracle"}) {}
  TalkList& NextList() override { return Lines; }
  void LineEnded(TalkList&, LineEnd) override { ++Ended; }
  Conversation& Speech() { return _speech; }
  TalkList Lines{_speech, "Kallia-{0}", 3};
  static inline int Ended = 0;  // static, since it is read after the NPC is destroyed
};
REGISTER_TYPE(Talker);
}  // namespace

TEST_F(People, WhoIsAskedAgainGoesOnWithTheNextLineAndKeepsTalking) {
  SceneObject& body = Spawn("Npc", {0, 0, 3});
  auto& person = body.Add<Talker>();
  Talker::Ended = 0;
  person.Speech().Animator = body.Find<CharacterAnimator>();
  Step(0.1);
  PlayerInteractor& hero = Hero().Interactor();
  person.Interact(hero);
  Step(0.5);
  person.Interact(hero);
  Step(0.5);
  EXPECT_EQ(person.Lines.Heard(), 2);
  EXPECT_EQ(Talker::Ended, 1) << "the first line has been cut short";
  EXPECT_TRUE(person.Speech().IsGesticulating());

  static_cast<IInteractableNotifyLost&>(person).Lost(hero);
  Step(0.5);
  EXPECT_FALSE(Box().IsShown());
  static_cast<IInteractableNotifyDetected&>(person).Detected(hero);
  Step(0.5);
  EXPECT_TRUE(Box().IsShown()) << "he hears the rest of it";
  Step(12);
  EXPECT_EQ(Talker::Ended, 2);
  EXPECT_FALSE(person.Speech().IsGesticulating());

  person.Interact(hero);
  Step(0.5);
  person.Interact(hero);
  Step(0.5);
  EXPECT_FALSE(Box().IsShown()) << "there is nothing to go on with";
  EXPECT_EQ(Talker::Ended, 3);
  person.Interact(hero);
  const NpcTalk& heard = person.Speech().Counter("{0}");
  body.Destroy();
  Step(12);
  EXPECT_EQ(Talker::Ended, 4) << "what was heard counts, although he has gone";
  EXPECT_EQ(heard.Progress, 4);
}

TEST_F(People, NeighboursDrawDifferentVoicesAndStayTheSame) {
  const auto talk = Define<NpcSmallTalk>("Talk", R"({"names": ["Master/yes"], "voices": ["a", "b", "c"]})");
  RandomStream random(7);
  auto voiceAt = [&](float x) {
    SceneObject& person = Create("person");
    person.Tf().SetPosition({x, 0, 0});
    return talk->PickVoice(random, person.Tf());
  };
  const std::set<Name> near{voiceAt(0), voiceAt(2), voiceAt(4)};
  EXPECT_EQ(near.size(), 3u);
  EXPECT_TRUE(near.contains(voiceAt(3))) << "there is no fourth";
}

TEST_F(People, ACivilianWhomASpawnerSummonedIsSilent) {
  SceneObject& spawner = Create("spawner");
  SpawnOverrides plain, summoned;
  plain.Set({.Name = "guid", .String = "2f1c"});
  summoned.Set({.Name = "summoned"});
  std::string names[2];
  for (std::string& name : names) {
    SceneObject& person = Spawn("Civilian-Man-1", {30, 0, 30});
    person.Find<ISpawnedInitializer>()->Initialize(plain);
    name = person.Find<ICharacter>()->CharacterName().Resolve();
    EXPECT_TRUE(person.Find<IInteractable>()->CanInteract());
    person.Destroy();
    Step(0.1);
  }
  EXPECT_EQ(names[0], names[1]);
  SceneObject& silent = Spawn("Civilian-Man-1", {30, 0, 30});
  silent.Tf().SetParent(&spawner.Tf());
  silent.Find<ISpawnedInitializer>()->Initialize(summoned);
  EXPECT_FALSE(silent.Find<IInteractable>()->CanInteract());
}

TEST_F(People, AGreetingComesOnceForEachApproach) {
  SceneObject& first = Spawn("Civilian-Man-1", {0, 0, 20});
  SceneObject& second = Spawn("Civilian-Woman-1", {1.5f, 0, 20});
  for (SceneObject* person : {&first, &second}) {
    person->Tf().SetRotation(Quat::Euler(0, 180, 0));
    Set(*person->Find<NpcGreeting>(), R"({"chance": 1, "cooldown": 30})");
  }
  Step(1);
  auto walkTo = [&](float z) {
    Hero().Tf().SetPosition({0, 0, z});
    const auto before = Box().LastLine();
    Step(1);
    return Box().LastLine() != before;
  };
  EXPECT_TRUE(walkTo(15));
  Step(10);
  EXPECT_FALSE(Box().IsShown()) << "it ends by itself";
  EXPECT_FALSE(walkTo(10)) << "not yet far enough";
  EXPECT_FALSE(walkTo(15));
  EXPECT_FALSE(walkTo(0));
  EXPECT_FALSE(walkTo(15)) << "anybody has greeted him less than 25 s ago";
  walkTo(0);
  Step(20);
  EXPECT_TRUE(walkTo(15));

  walkTo(0);
  Step(40);
  Facade::LoadingScreen->Observe(Wait::Seconds(2), "teleporting");
  EXPECT_FALSE(walkTo(15)) << "nobody would see who speaks";
  Step(3);
  EXPECT_TRUE(Box().IsShown());
}

TEST_F(People, APressLeadsFromAGreetingToATalkAndTheNextOneEndsIt) {
  SceneObject& person = Spawn("Civilian-Man-1", {0, 0, 20});
  person.Tf().SetRotation(Quat::Euler(0, 180, 0));
  Set(*person.Find<NpcGreeting>(), R"({"chance": 1})");
  Step(1);
  Hero().Tf().SetPosition({0, 0, 15});
  Step(1);
  const auto greeting = Box().LastLine();
  ASSERT_TRUE(greeting && Box().IsShown());

  auto ask = [&] { person.Find<IAdditionalInteraction>()->Interact(Hero().Interactor()); };
  ask();
  Step(0.5);
  EXPECT_TRUE(Box().LastLine() != greeting && Box().IsShown());
  ask();
  Step(0.5);
  EXPECT_FALSE(Box().IsShown());
}
