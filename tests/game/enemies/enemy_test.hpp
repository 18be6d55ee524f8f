// The hero on flat ground, and real enemies to set on him.
#pragma once
#include "engine/data/data_reader.hpp"
#include "game/combat/over_time/dot.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "tests/game/support/hero_test.hpp"

class EnemyTest : public HeroTest {
 protected:
  static constexpr float FacingHero = 180;  // the yaw of an enemy north of him

  // Spawns an enemy with these overrides. It hasn't had its first frame.
  static AI& Enemy(std::string_view address, Vec3 position, std::initializer_list<SpawnOverride> given = {},
                   float yaw = FacingHero) {
    SceneObject& object = Spawn(address, position, Quat::Euler(0, yaw, 0));
    SpawnOverrides overrides;
    for (const SpawnOverride& one : given) overrides.Set(one);
    AsyncObjectSpawner::InitializeSpawned(&object, overrides, false, [] { return true; }).Result();
    return *object.Find<AI>();
  }

  // An enemy that stays where it is put, whatever it sees: its state machine is pinned, but its animator runs.
  static AI& Statue(std::string_view address, Vec3 position, std::initializer_list<SpawnOverride> given = {},
                    float yaw = FacingHero) {
    AI& enemy = Enemy(address, position, given, yaw);
    StateMachine& machine = enemy.StateMachine();
    machine.Pin(&machine.AddState<Still>());
    machine.GoTo(machine.PinnedState);
    Step(2 * Frame);
    return enemy;
  }
  static AI& Ally(Vec3 position) {
    return Statue("Enemy-Zombie", position, {{.Name = "faction", .PlainObject = Faction::Humans}});
  }

  static Ptr<DamageValidationEventArgs> Hit(AI& victim, int damage, SceneObject& by, Tags tags = {}) {
    return victim.Health()->TakeDamage(damage, {&by, &by}, std::move(tags));
  }
  static void Freeze(AI& enemy) {
    for (const DamageType element : {DamageType::Water, DamageType::Cold})
      for (const auto status : enemy.AllDots())
        if (DamageType::FromGuid(status->DotTypeGuid()).Is(element)) status->TryStart(0, 40, 1);
    Step(0.1);
    ASSERT_TRUE(enemy.IsFrozen());
  }
  static SceneObject* TargetOf(const AI& enemy) { return enemy.TargetFinder()->Target().Get(); }
  static std::string_view Shows(const AI& enemy, int layer = 0) {
    return enemy.Animator()->GetCurrentAnimation(layer).Text();
  }
  static int Experience() { return HeroSave().Progress.Player.Level.Experience; }
  static Decimal Gold() { return HeroSave().Wallet[CurrencyType::Gold].Amount.Value(); }

  // Sets fields as a file would; the references "0", "1", … lead to the given objects.
  template <class T> static T& Configure(T& what, std::string_view json, std::vector<Entity*> objects = {}) {
    Numbered references;
    references.All = std::move(objects);
    DataReader reader("test", &references);
    reader.ReadFields(&what, JsonDocument(json).Root(), what.DescribedFields());
    EXPECT_EQ(reader.Problems, std::vector<std::string>());
    return what;
  }

 private:
  struct Numbered final : References {
    Entity* Find(std::string_view text, const TypeInfo&, DataReader&) override { return All.at(size_t(text[0] - '0')); }
    void Check(std::string_view, const TypeInfo*, DataReader&) override {}
    std::vector<Entity*> All;
  };
  struct Still : StateBase {
    StateBase* Update() override { return this; }
  };
};
