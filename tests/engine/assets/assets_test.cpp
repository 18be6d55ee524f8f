/*
 * Writes small JSON files into a temporary folder, opens it as content and checks what loading,
 * extending, adding to, spawning, unloading and checking these assets gives. The types at the top
 * exist for these tests only: assets that refer to each other in a circle, a picture whose content
 * arrives a frame later, and components with references and Guids. Problems come back as lists of
 * lines from Open and from the content check, or are fetched with TakeErrors once something is
 * loaded later. The lists are compared whole, so the wording and order of the messages count too.
 * Static counters outlive a test and have to be reset or balanced.
 */
#include "engine/assets/assets.hpp"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/assets/asset_ref.hpp"
#include "engine/assets/content_check.hpp"
#include "engine/assets/content_leads.hpp"
#include "engine/assets/late_content.hpp"
#include "engine/data/checker.hpp"
#include "engine/scene/scene.hpp"
#include "tests/logged.hpp"
#include "tests/support/temp_folder.hpp"

// An interface that is no component itself. A Ref to it can hold whichever component implements
// it, here AssetsTestBlade.
struct AssetsTestEdge {
  virtual ~AssetsTestEdge() = default;
};
// Needed ahead of its definition, because a stage points to a dungeon while a dungeon derives from
// a stage.
class AssetsTestDungeon;
// The late content test counts in Begun that this kind is loaded by opening alone, without anyone
// asking for it.
class AssetsTestSeason : public Asset, public ReadAtStart {
 public:
  static inline int Begun = 0;
  void Describe(Fields&) override {}
  void OnLoaded() override { ++Begun; }
};
// Lives inside a stage's list and has a Validate of its own, whose problems are told with the
// place in the list, as in "Tomb.prices[1] is below 0".
struct AssetsTestPrice {
  int Gold = 0;
  void Describe(Fields& f) { f("gold", Gold); }
  void Validate(Checker& check) const { check.Expect(Gold >= 0, "is below 0"); }
};
class AssetsTestStage : public Asset {
 public:
  Ptr<AssetsTestDungeon> Dungeon;  // which refers to its stages in turn
  // Loaded counts the calls of OnLoaded. It must stay at 1 even though a stage can be reached
  // again through its dungeon.
  int Level = 1, Loaded = 0;
  // Not empty by default, so a test that reads [4, 5] and expects exactly {4, 5} shows that a
  // file's list replaces this one instead of adding to it.
  std::vector<int> Rooms{1};
  std::vector<AssetsTestPrice> Prices;
  void Describe(Fields& f) override {
    f("dungeon", Dungeon);
    f("level", Level);
    f("rooms", Rooms);
    f("prices", Prices);
  }
  void OnLoaded() override { ++Loaded; }
  void Validate(Checker& check) const override { check.Expect(Level >= 0, "has a level below 0"); }
};
class AssetsTestDungeon : public AssetsTestStage {
 public:
  std::vector<Ptr<AssetsTestStage>> Stages;
  Ref<AssetsTestEdge> Model;
  // Unlike the Ptr and Ref fields above, this leaves its target unread until Load is called on it.
  AssetRef<Template> Door;
  ::Guid Guid;
  void Describe(Fields& f) override {
    // Without this call, a dungeon's file could not set the fields of a stage, such as level.
    AssetsTestStage::Describe(f);
    f("stages", Stages);
    f("model", Model);
    f("door", Door);
    f("guid", Guid, Fill::Required);
  }
};
class AssetsTestPicture : public Asset {  // a large asset, whose content is loaded separately
 public:
  static inline int InMemory = 0;
  bool IsHere = false;
  // No coroutine itself: if the content is here already, it returns an empty task and no frame is
  // waited for.
  Task<> LoadContent() override {
    if (!IsHere) return Read();
    return {};
  }
  // The exchange yields the old flag, so 1 is subtracted if the picture was here and 0 if not.
  // Freeing twice cannot push the count below its true value.
  void FreeContent() override { InMemory -= std::exchange(IsHere, false); }
  // Gives an object for a name that no asset has. Loading an unknown picture therefore logs an
  // error and still succeeds, while an unknown scene throws.
  static Ptr<AssetsTestPicture> StandIn(std::string_view key) {
    return Assets::Create<AssetsTestPicture>(std::string(key));
  }

 private:
  Task<> Read() {
    // Makes every read last into the next frame, so tests can look at a load that has begun but
    // isn't done.
    co_await Wait::NextFrame();
    // Thrown before IsHere is set, so a failed picture doesn't count as loaded and a later load
    // reads again.
    if (AssetName() == "Broken") throw std::runtime_error("no picture");
    // Adds 1 only if the flag was still false; a second read that ends later adds 0.
    InMemory += !std::exchange(IsHere, true);
  }
};
class AssetsTestBlade : public Component, public AssetsTestEdge {
 public:
  float Length = 1;
  Ref<Transform> Tip;
  Ref<AssetsTestBlade> Other;
  std::vector<Ref<AssetsTestEdge>> Edges;
  ::Guid Guid;
  // Counts the calls of OnCreated, which tells living copies from the parts of a template and from
  // inactive objects: both stay at 0.
  int Woken = 0;
  void Describe(Fields& f) override {
    f("length", Length);
    f("tip", Tip);
    f("other", Other);
    // Filled from the object and those below it rather than from a file, and without the blade
    // itself.
    f("edges", Edges, Fill::Child);
    f("guid", Guid, Fill::Required);
  }
  void OnCreated() override { ++Woken; }
};
class AssetsTestSpawner : public Component {  // which may do without its Guid
 public:
  void Describe(Fields& f) override { f("guid", _guid); }

 private:
  Guid _guid;
};
REGISTER_TYPE(AssetsTestSpawner);

class AssetsTestLock : public Asset {  // all of its fields are required
 public:
  static inline bool HasUsualKey = false;
  AssetRef<Template> Door;
  // The flag is read whenever a lock is constructed, so a test can switch between a class that
  // leaves the key empty and one that fills it.
  Name Key = HasUsualKey ? Name("master") : Name();
  std::string Rune;
  void Describe(Fields& f) override {
    f("door", Door, Fill::Required);
    f("key", Key, Fill::Required);
    f("rune", Rune, Fill::Required);
  }
};
REGISTER_TYPE(AssetsTestLock);
REGISTER_TYPE(AssetsTestEdge);
REGISTER_TYPE(AssetsTestSeason);
REGISTER_TYPE(AssetsTestStage);
REGISTER_TYPE(AssetsTestDungeon);
REGISTER_TYPE(AssetsTestPicture);
REGISTER_TYPE(AssetsTestBlade);

namespace {
using Lines = std::vector<std::string>;
using Stage = AssetsTestStage;
using Dungeon = AssetsTestDungeon;
using Picture = AssetsTestPicture;
using Blade = AssetsTestBlade;

struct AssetsTest : testing::Test {
  TempFolder folder;
  Ptr<Scene> scene = Scenes::Create("Test", true);

  AssetsTest() {
    std::filesystem::create_directories(folder / "data");
    std::filesystem::create_directory(folder / "scenes");
  }
  ~AssetsTest() override {
    // Scenes go first, as their objects may still hold loads of assets. Tests create and load
    // further scenes, so the destructor unloads until none is left.
    scene = nullptr;
    while (!Scenes::All().empty()) Scenes::Unload(*Scenes::All().front());
    Assets::DropAll();
    FrameLoop::Step();
    FrameLoop::End();
  }
  // The stream is a temporary that closes at the end of the statement, so the text is on disk
  // before Open reads it.
  void Write(std::string file, std::string_view text) { std::ofstream(folder / file) << text; }
  // Returns the problems found; an empty list means the content is in order.
  Lines Open() { return Assets::Open(folder.Path); }
};
}  // namespace

TEST_F(AssetsTest, EveryWayToAnAssetLeadsToTheSameObject) {
  // Crypt in b.json refers to First in a.json, which refers back to Crypt. Neither the order of
  // the files nor the circle may matter.
  Write("data/b.json", R"([
    {"$type": "AssetsTestDungeon", "$name": "Crypt", "$labels": ["dungeons"], "stages": ["First", "Second"],
     "guid": "6f0c1d5e-0000-4000-8000-00000000000a", "$id": "00000000-0000-4000-8000-000000000001"},
    {"$type": "AssetsTestStage", "$name": "Second", "$extends": "First", "$labels": ["dungeons"], "level": 5}])");
  Write("data/a.json",
        R"({"$type": "AssetsTestStage", "$name": "First", "dungeon": "Crypt", "level": 3, "rooms": [4, 5]})");
  EXPECT_EQ(Open(), Lines());
  auto crypt = Assets::Load<Dungeon>("Crypt").Result();
  ASSERT_TRUE(crypt && crypt->Loaded == 1);
  EXPECT_EQ(crypt->Stages[0]->Dungeon, crypt);
  EXPECT_EQ(Assets::Load<Dungeon>("00000000-0000-4000-8000-000000000001").Result(), crypt);
  auto all = Assets::LoadAll<Stage>("dungeons").Result();
  ASSERT_EQ(all.size(), 2u);
  EXPECT_TRUE(all[0] == crypt && all[1] == crypt->Stages[1]);
  // The label is on two assets, but only Crypt is a dungeon, so the type asked for narrows the
  // result to one.
  EXPECT_EQ(Assets::LoadAll<Dungeon>("dungeons").Result().size(), 1u);
  // Second is reached by its name and again by its label. The result is 2, not 3, because an asset
  // is listed once.
  EXPECT_EQ(Assets::LoadAny<Stage>(Lines{"Second", "dungeons"}).Result().size(), 2u);
  // Second's record sets only the level; its rooms and dungeon come from First, which it extends.
  EXPECT_TRUE(all[1]->Level == 5 && all[1]->Rooms == (std::vector<int>{4, 5}) && all[1]->Dungeon == crypt);

  auto copy = Assets::Copy<Stage>(*crypt);
  // The copy is asked for as a Stage, yet has the full type of the original, a Dungeon.
  EXPECT_TRUE(copy.As<Dungeon>() && copy->Level == crypt->Level && copy != crypt && copy->AssetName() == "Crypt");
  Assets::Destroy(*crypt);
  // Pointers to a destroyed asset turn empty by themselves, even inside other assets.
  EXPECT_FALSE(all[1]->Dungeon);
}

TEST_F(AssetsTest, LateContentIsReadWhenItIsAskedForWithAllThatItRefersTo) {
  Write("data/a.json", R"([
    {"$type": "AssetsTestSeason", "$name": "Spring"},
    {"$type": "AssetsTestStage", "$name": "First", "dungeon": "Crypt", "level": 3},
    {"$type": "AssetsTestDungeon", "$name": "Crypt", "$extends": "First", "stages": ["First"], "model": "Guard", "door": "Gate",
     "guid": "6f0c1d5e-0000-4000-8000-00000000000a"},
    {"$type": "Template", "$name": "Guard", "$extends": "Soldier", "root": {}},
    {"$type": "Template", "$name": "Soldier", "root": {"components": [{"$type": "AssetsTestBlade", "length": 2}]}},
    {"$type": "Template", "$name": "Gate", "root": {"hight": 3}},
    {"$type": "AssetsTestStage", "$name": "Last", "levle": 3}])");
  // The counter is static and would carry over from an earlier test.
  AssetsTestSeason::Begun = 0;
  EXPECT_EQ(LateContent::Open(folder.Path), Lines());
  EXPECT_EQ(AssetsTestSeason::Begun, 1);
  auto levelOf = [](size_t i) { return Assets::All()[i]->Object.As<Stage>()->Level; };
  // First exists already but hasn't been read: its level is the class's 1, not the 3 of the file.
  EXPECT_EQ(levelOf(1), 1);

  const auto crypt = Assets::Load<Dungeon>("Crypt").Result();
  // Crypt takes its level 3 from First, while First points back to Crypt. Loading one brings both,
  // each told once that it is loaded.
  EXPECT_TRUE(crypt->Loaded == 1 && crypt->Level == 3 && crypt->Stages[0]->Loaded == 1);
  EXPECT_EQ(crypt->Stages[0]->Dungeon, crypt);
  EXPECT_EQ(crypt->Model.As<Blade>()->Length, 2);
  EXPECT_EQ(TakeErrors(), Lines());  // the door isn't loaded yet

  // Only now is Gate read, and so only now is its misspelt field noticed.
  crypt->Door.Load().Result();
  EXPECT_EQ(TakeErrors(), Lines{"data/a.json: Object has no field \"hight\""});
  // Reads what nobody asked for, here Last. Crypt was read before and must not be told a second
  // time that it is loaded, as the last line checks.
  LateContent::ReadRest();
  EXPECT_EQ(TakeErrors(), Lines{"data/a.json: Last has no field \"levle\""});
  EXPECT_EQ(crypt->Loaded, 1);
}

TEST_F(AssetsTest, ProblemsNameFileAssetAndField) {
  Write("data/a.json", R"([
    {"$type": "AssetsTestDungeon", "$name": "Crypt", "stages": ["Nowhere", "Hero"], "levle": 1, "door": "Crypt"},
    {"$type": "AssetsTestStage", "$name": "Crypt"}, {"$type": "Stge", "$name": "Third"}, {"$name": 5},
    {"$type": "AssetsTestStage", "$name": "A", "$extends": "B"}, {"$type": "AssetsTestStage", "$name": "B", "$extends": "A"},
    {"$type": "Template", "$name": "Hero", "root": {"name": "Hero", "colour": "red", "layer": "Nowhere", "active": 1,
      "components": [{"$type": "AssetsTestBlade", "other": "#tip"}, {"$type": "Blde"}],
      "children": [{"id": "tip", "template": "Hero"}]}}])");
  // The comma promises another field, so the error is at the closing brace, the 15th character.
  Write("data/b.json", "{\"$name\": \"x\",}");
  // Of two assets with one name the first stays, which is why the door is said to lead to a
  // dungeon and not to a stage. The circle of A and B is told once. Hero may not contain itself,
  // so its child "tip" gets no blade and "#tip" finds none there.
  EXPECT_EQ(Open(), Lines({
                        "data/a.json has a second \"Crypt\", which is in data/a.json already",
                        "data/a.json has \"Third\" of the unknown \"$type\": \"Stge\": no REGISTER_TYPE names it",
                        "data/a.json: $name should be a text",
                        "data/b.json is no JSON at line 1, column 15",
                        "data/a.json: Crypt.stages[0] leads to no asset \"Nowhere\"",
                        "data/a.json: Crypt.stages[1] leads to \"Hero\", which is no AssetsTestStage but a Template",
                        "data/a.json: Crypt has no field \"levle\"",
                        "data/a.json: Crypt.door leads to \"Crypt\", which is no Template but a AssetsTestDungeon",
                        "data/a.json: Crypt.guid is missing",
                        "data/a.json: B extends \"A\", which extends it",
                        "data/a.json: Hero has the unknown layer \"Nowhere\"",
                        "data/a.json: Hero has the unknown component \"Blde\": no REGISTER_TYPE names it",
                        "data/a.json has the template \"Hero\" inside itself",
                        "data/a.json: Hero has no field \"colour\"",
                        "data/a.json: Hero.active should be true or false",
                        "data/a.json: Hero AssetsTestBlade.other leads to \"#tip\", which has no AssetsTestBlade",
                    }));
}

TEST_F(AssetsTest, OtherFilesAddToAnAsset) {
  // The additions stand in a.json and what they add to in b.json, so they can be applied only once
  // all files are known.
  Write("data/a.json", R"([
    {"$adds": "Soldier", "root": {"components": [{"$type": "AssetsTestBlade", "length": 3}, {"$type": "AssetsTestBlade", "tip": "#hand"}],
      "children": [{"id": "hand", "children": [{"id": "ring"}]}]}},
    {"$adds": "First", "level": 7},
    {"$adds": "Nobody", "level": 7}, {"$adds": "Second", "colour": 1},
    {"$adds": "Soldier", "root": {"components": [{"$type": "AssetsTestBlade", "length": 3, "lenth": 3}]}}])");
  Write("data/b.json", R"([
    {"$type": "Template", "$name": "Guard", "$extends": "Soldier", "root": {}},
    {"$type": "Template", "$name": "Soldier", "root": {"components": [{"$type": "AssetsTestBlade", "length": 2}], "children": [{"id": "hand"}]}},
    {"$type": "AssetsTestStage", "$name": "First", "level": 3, "rooms": [4]},
    {"$type": "AssetsTestStage", "$name": "Second", "$extends": "First"}])");
  // An addition may change what the asset's own record says, such as length 2 to 3. Two additions
  // that set the same field are a problem even if they agree: both say 3 here.
  EXPECT_EQ(Open(), (Lines{"data/a.json adds to \"Nobody\", which isn't there",
                           "data/a.json sets AssetsTestBlade/length of \"Soldier\", as data/a.json does",
                           "data/a.json: Object AssetsTestBlade has no field \"lenth\"",
                           "data/a.json: Second has no field \"colour\""}));
  for (auto name : {"Soldier", "Guard"}) {  // Guard extends Soldier, so it gets the additions too
    auto& root = Assets::Load<Template>(name).Result()->Root();
    auto blades = root.FindAll<Blade>();
    ASSERT_EQ(blades.size(), 2u) << name;
    // Components are matched by type and order: the first added blade changes Soldier's own one,
    // and the second has no counterpart and becomes a new one.
    EXPECT_TRUE(blades[0]->Length == 3 && blades[1]->Tip == root.Tf().FindChild("hand")) << name;
    // The child "hand" is matched by its id, so ring lands below the existing hand instead of
    // below a second one.
    EXPECT_TRUE(root.Tf().FindChild("hand")->FindChild("ring")) << name;
  }
  auto second = Assets::Load<Stage>("Second").Result();
  // Second extends First and so gets the 7 added to it, along with the rooms from First's own
  // record. Its own unknown field doesn't prevent that.
  EXPECT_TRUE(second->Level == 7 && second->Rooms == std::vector<int>{4});
}

TEST_F(AssetsTest, TemplatesBuildOnEachOther) {
  // Guard changes the hand it takes from Soldier, holds another Soldier as dog, and changes the
  // hand inside that one too. The bell refers to "#guard:2", although the id "guard" is given only
  // in Soldier's root: ids are inherited as well.
  Write("data/a.json", R"([
    {"$type": "Template", "$name": "Guard", "$extends": "Soldier", "root": {"name": "Guard", "position": [1, 0, 0],
      "components": [{"$type": "AssetsTestBlade"}, {"$type": "AssetsTestBlade", "length": 5}],
      "children": [{"id": "hand", "active": false, "children": [{"id": "ring", "components": [{"$type": "AssetsTestBlade"}]}]},
                   {"id": "dog", "template": "Soldier", "children": [{"id": "hand", "position": [0, 9, 0]}]},
                   {"name": "bell", "components": [{"$type": "AssetsTestBlade", "tip": "#dog/hand", "other": "#guard:2"}]}]}},
    {"$type": "Template", "$name": "Soldier", "root": {"id": "guard", "name": "Soldier",
      "components": [{"$type": "AssetsTestBlade", "length": 2, "tip": "#hand"}], "children": [{"id": "hand"}]}},
    {"$type": "AssetsTestDungeon", "$name": "Crypt", "model": "Guard", "door": "Guard",
      "guid": "6f0c1d5e-0000-4000-8000-00000000000a"}])");
  EXPECT_EQ(Open(), Lines());
  auto guard = Assets::Load<Template>("Guard").Result();
  auto& root = guard->Root();
  auto blades = root.FindAll<Blade>();
  ASSERT_EQ(blades.size(), 2u);
  // The dog's entry gives no name, so it is found under its template's, "Soldier". The hand has no
  // name either and is found by its id.
  auto *hand = root.Tf().FindChild("hand"), *dog = root.Tf().FindChild("Soldier");
  ASSERT_TRUE(hand && dog && hand->FindChild("ring"));
  EXPECT_TRUE(root.Name == "Guard" && blades[0]->Length == 2 && blades[0]->Tip == hand && blades[1]->Length == 5);
  EXPECT_FALSE(hand->Object().ActiveSelf());
  // Each use of a template keeps its references to itself: the dog's blade points to the dog's
  // hand, not to Guard's.
  EXPECT_TRUE(dog->Find<Blade>()->Tip == dog->FindChild("hand"));
  EXPECT_EQ(dog->FindChild("hand")->LocalPosition(), (Vec3{0, 9, 0}));
  auto bell = root.Tf().FindChild("bell")->Find<Blade>();
  EXPECT_TRUE(bell->Tip == dog->FindChild("hand") && bell->Other == blades[1]);
  // Guard holds five blades: two on its root and one each on ring, dog and bell. A blade doesn't
  // list itself, which leaves 4.
  EXPECT_EQ(blades[0]->Edges.size(), 4u);  // found anew, among the parts that were added
  EXPECT_EQ(Assets::Load<Dungeon>("Crypt").Result()->Model, guard->Get<AssetsTestEdge>());

  auto copy = Assets::Spawn("Guard", Place::At({5, 0, 0})).Result();
  // The references inside a copy lead to the copy's own parts, not back into the template.
  EXPECT_TRUE(copy->Find<Blade>()->Woken == 1 && copy->Find<Blade>()->Edges[0] == copy->FindAll<Blade>()[1]);
  EXPECT_EQ(blades[0]->Woken, 0);
  // The spawned copy holds this one load and gives it back when it is destroyed; the test's own
  // pointers to Guard don't count.
  EXPECT_EQ(Assets::Find("Guard")->Loads(), 1);
  copy->DestroyNow();
  EXPECT_EQ(Assets::Find("Guard")->Loads(), 0);
  // The path counts children from the root: 1 is the dog, and 0 below it is its hand. After the
  // colon comes the component's place on its object, 0 for the Transform and 2 for the second
  // blade.
  EXPECT_EQ(Assets::ToText(*bell), R"({"length":1,"tip":"#/1/0:0","other":"#:2","edges":[],)"
                                   R"("guid":"00000000-0000-0000-0000-000000000000"})");
}

TEST_F(AssetsTest, LoadsAreSharedAndReleasedWithTheirOwner) {
  Write("data/a.json",
        R"([{"$type": "AssetsTestPicture", "$name": "Sky"}, {"$type": "AssetsTestPicture", "$name": "Broken"}])");
  EXPECT_EQ(Open(), Lines());
  auto& owner = scene->Create("owner");
  auto first = Assets::Load<Picture>("Sky").ReleaseWith(owner),
       second = Assets::Load<Picture>("Sky").ReleaseWithScene();
  // Both handles share one load. Until it is done, Result gives null instead of waiting.
  EXPECT_TRUE(first == second && !first.IsDone() && !first.Result());
  auto task = AssetRef<Picture>("Sky").LoadSafe(&owner);
  FrameLoop::Step();
  // Three loads were asked for, but the content was read once, so InMemory is 1.
  EXPECT_TRUE(first.Status() == LoadStatus::Succeeded && task.Result() == first.Result() && Picture::InMemory == 1);
  first.Release();
  second.Release();
  task = {};
  owner.DestroyNow();
  Assets::UnloadUnused().Detach();
  // The handles, the task and the owner are gone, but the scene still has the load that
  // ReleaseWithScene gave it. Sky therefore stays in memory until the next scene is created.
  EXPECT_TRUE(Assets::Find("Sky")->Loads() == 1 && Picture::InMemory == 1);
  Scenes::Create("Next", true);
  Assets::UnloadUnused().Detach();
  EXPECT_TRUE(Assets::Find("Sky")->Loads() == 0 && Picture::InMemory == 0);

  // A reference that names nothing is done at once, with null as its result, and is no error.
  EXPECT_TRUE(AssetRef<Picture>().LoadSafe().Done() && !AssetRef<Picture>().LoadSafe().Result());
  for (int i = 0; i < 2; ++i) {  // a later load tries again
    auto broken = Assets::Load<Picture>("Broken");
    FrameLoop::Step();
    // The exception thrown inside Read is kept and reaches whoever asks for the result.
    EXPECT_THROW((void)broken.Wait().Result(), std::runtime_error);
  }
  EXPECT_TRUE(Assets::Load<Picture>("Nowhere").IsValid());
  EXPECT_EQ(TakeErrors(), Lines{"there is no AssetsTestPicture \"Nowhere\": something stands in for it"});
  EXPECT_THROW((void)Assets::Load<Template>("Sky").Wait().Result(), std::runtime_error);
  EXPECT_THROW((void)Assets::LoadAll<Template>("nothing").Wait().Result(), std::runtime_error);
}

TEST_F(AssetsTest, ScenesLoadAloneOrBesideOthers) {
  Write(
      "data/a.json",
      R"([{"$type": "Template", "$name": "Soldier", "root": {"name": "soldier", "components": [{"$type": "AssetsTestBlade"}]}}])");
  Write("scenes/start.json", R"({"$type": "Scene", "$name": "Start", "roots": [
    {"name": "sleeper", "active": false, "components": [{"$type": "AssetsTestBlade", "other": "#s",
      "guid": "6f0c1d5e-0000-4000-8000-00000000000a"}]},
    {"id": "s", "template": "Soldier", "components": [{"$type": "AssetsTestBlade", "length": 3}]}]})");
  EXPECT_EQ(Open(), Lines());
  auto handle = Assets::LoadScene("Start", SceneMode::Added), second = Assets::LoadScene("Start", SceneMode::Added);
  // A scene being loaded isn't listed yet; only the fixture's own is.
  EXPECT_TRUE(handle.IsValid() && !handle.IsDone() && Scenes::All().size() == 1);
  Assets::UnloadScene(second).Detach();  // while it is being loaded
  FrameLoop::Step();
  FrameLoop::Step();
  // One line for each of the two loads: the one given up halfway was built far enough to complain
  // as well. The soldier's blade has a Guid neither in the scene nor in its template.
  EXPECT_EQ(TakeErrors(), Lines(2, "scenes/start.json: Start/soldier AssetsTestBlade.guid is missing"));
  EXPECT_EQ(Scenes::All().size(), 2u);
  ASSERT_EQ(handle.Status(), LoadStatus::Succeeded);
  auto roots = handle.Result()->Roots();
  ASSERT_EQ(roots.size(), 2u);
  auto sleeper = roots[0]->Find<Blade>(), soldier = roots[1]->Find<Blade>();
  // References are set on inactive objects too, but OnCreated waits until the object becomes
  // active.
  EXPECT_TRUE(sleeper->Woken == 0 && sleeper->Other == soldier && soldier->Woken == 1 && soldier->Length == 3);
  roots[0]->SetActive(true);
  EXPECT_EQ(sleeper->Woken, 1);

  Assets::UnloadScene(handle).Detach();
  // Unloading takes effect with the next step, so the objects are still there right after the
  // call.
  EXPECT_TRUE(soldier);
  FrameLoop::Step();
  EXPECT_TRUE(!soldier && !handle.IsValid() && !handle.Result() && scene->Awake());
  auto alone = Assets::LoadScene("Start", SceneMode::Alone);
  FrameLoop::Step();
  FrameLoop::Step();
  // Loading a scene alone makes it the active one and puts the fixture's scene to sleep. There is
  // one error this time, for one load.
  EXPECT_TRUE(alone.Result() == &Scenes::Active() && !scene->Awake() && TakeErrors().size() == 1);
  EXPECT_THROW((void)Assets::LoadScene("Nowhere", SceneMode::Alone).Wait().Result(), std::runtime_error);
}

TEST_F(AssetsTest, ARuleOfTheContentCheckCanFollowWhatScenesAndAssetsName) {
  Write("data/a.json", R"([
    {"$type": "AssetsTestStage", "$name": "Cellar", "$labels": ["stages"]},
    {"$type": "AssetsTestDungeon", "$name": "Crypt", "guid": "6f0c1d5e-0000-4000-8000-00000000000a", "stages": ["Cellar"], "door": "Door"},
    {"$type": "Template", "$name": "Hinge", "root": {}},
    {"$type": "Template", "$name": "Door", "root": {"name": "stages", "children": [{"template": "Hinge"}]}},
    {"$type": "Scene", "$name": "Start", "roots": [{"template": "Door"}]}])");
  // Static, so that the lambda below can fill it without capturing anything; it must be emptied,
  // as it outlives the test.
  static Lines found;
  found.clear();
  const auto tell = [](const ContentLeads& leads, ContentCheck&) {
    for (auto& asset : Assets::All())
      for (auto& lead : leads.Of(*asset))
        found.push_back(fmt::format("{} {}.{} {}", asset->Name, lead.Class, lead.Field, lead.To->Name));
  };
  EXPECT_EQ(ContentCheck::Run(folder.Path, false, tell).Problems, Lines());
  // A template placed inside another has neither class nor field, which leaves the lone dot.
  // Door's root is merely named like the label "stages", and that makes no lead.
  EXPECT_EQ(found, Lines({"Crypt AssetsTestDungeon.stages Cellar", "Crypt AssetsTestDungeon.door Door", "Door . Hinge",
                          "Start . Door"}));
}

TEST_F(AssetsTest, ARequiredFieldOfAnyTypeIsMissingUnlessAFileFillsIt) {
  Write("data/a.json",
        R"([{"$type": "AssetsTestLock", "$name": "Lock"}, {"$type": "Template", "$name": "Door", "root": {}},
    {"$type": "AssetsTestLock", "$name": "Whole", "door": "Door", "key": "small", "rune": "X"}])");
  const Lines missing{"data/a.json: Lock.door is missing", "data/a.json: Lock.key is missing",
                      "data/a.json: Lock.rune is missing"};
  EXPECT_EQ(ContentCheck::Run(folder.Path).Problems, missing);

  // Resets the flag even if at(0) throws on an empty list; otherwise later tests would construct
  // locks with a key.
  Finally restore{[] { AssetsTestLock::HasUsualKey = false; }};
  AssetsTestLock::HasUsualKey = true;
  EXPECT_EQ(ContentCheck::Run(folder.Path).Problems.at(0),
            "AssetsTestLock.key is required, but its class fills it: nobody would notice that a file lacks it");
}

TEST_F(AssetsTest, AnOptionalGuidIsUniqueWithinItsClass) {
  Write("data/a.json",
        R"({"$type": "AssetsTestDungeon", "$name": "Tomb", "guid": "6f0c1d5e-0000-4000-8000-00000000000a"})");
  Write("scenes/start.json", R"({"$type": "Scene", "$name": "Start", "roots": [
    {"name": "a", "components": [{"$type": "AssetsTestSpawner", "guid": "6f0c1d5e-0000-4000-8000-00000000000a"}]},
    {"name": "b", "components": [{"$type": "AssetsTestSpawner", "guid": "6f0c1d5e-0000-4000-8000-00000000000a"}]},
    {"name": "c", "components": [{"$type": "AssetsTestSpawner"}]}, {"name": "d", "components": [{"$type": "AssetsTestSpawner"}]}]})");
  // Only b is told, as it repeats a's Guid in the same class. Tomb has the same one in another
  // class, which is no problem for an optional Guid, and c and d don't clash by both having none.
  EXPECT_EQ(ContentCheck::Run(folder.Path).Problems,
            Lines({"scenes/start.json: Start/b AssetsTestSpawner.guid is that of scenes/start.json: Start/a "
                   "AssetsTestSpawner.guid too: 6f0c1d5e-0000-4000-8000-00000000000a"}));
}

TEST_F(AssetsTest, TheContentCheckFindsWhatPlayersWouldAndWritesMissingGuids) {
  Write("data/a.json", R"([
    {"$type": "AssetsTestDungeon", "$name": "Crypt"},
    {"$type": "AssetsTestDungeon", "$name": "Vault", "$extends": "Tomb", "level": 1},
    {"$type": "AssetsTestDungeon", "$name": "Tomb", "guid": "6f0c1d5e-0000-4000-8000-00000000000a", "level": -1,
     "prices": [{"gold": 1}, {"gold": -2}]},
    {"$type": "AssetsTestDungeon", "$name": "Annex", "$extends": "Tomb", "guid": "6f0c1d5e-0000-4000-8000-00000000000b"},
    {"$type": "Template", "$name": "Soldier", "root": {"name": "soldier", "components": [{"$type": "AssetsTestBlade"}]}}])");
  Write("scenes/start.json", R"({"$type": "Scene", "$name": "Start", "roots": [
    {"name": "wall", "components": [{"$type": "AssetsTestBlade", "guid": "6f0c1d5e-0000-4000-8000-00000000000a"}]},
    {"name": "gate", "components": [{"$type": "AssetsTestBlade"}]}, {"template": "Soldier"}]})");
  // A Guid isn't inherited, so Vault lacks one though Tomb has it. Required Guids are compared
  // across classes, hence the clash of a blade with Tomb. Tomb's faulty level and prices are told
  // for Tomb alone, not for Annex and Vault.
  EXPECT_EQ(ContentCheck::Run(folder.Path, true).Problems,
            Lines({
                "data/a.json: Crypt.guid is missing",
                "data/a.json: Vault.guid is missing",
                "scenes/start.json: Start/gate AssetsTestBlade.guid is missing",
                "scenes/start.json: Start/wall AssetsTestBlade.guid is that of data/a.json: Tomb.guid too: "
                "6f0c1d5e-0000-4000-8000-00000000000a",
                "scenes/start.json: Start/soldier AssetsTestBlade.guid is missing: --write-guids writes it once the "
                "object's own record has this component",
                "data/a.json: Tomb has a level below 0",  // and not again for those that extend it
                "data/a.json: Tomb.prices[1] is below 0",
            }));
  auto again = ContentCheck::Run(folder.Path);
  // The first run wrote Guids for Crypt, Vault and the gate, so 7 - 3 = 4 problems are left: the
  // wall, the soldier and Tomb's two.
  EXPECT_TRUE(again.Problems.size() == 4 && again.Assets == 5 && again.Scenes == 1);
}
