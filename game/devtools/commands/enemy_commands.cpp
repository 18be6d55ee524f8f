// Commands that spawn enemies and other things, and print or change the state of the nearest enemy with a given name.
#include "game/animation/character_animator.hpp"
#include "game/combat/health/health.hpp"
#include "game/core/type_name.hpp"
#include "game/devtools/commands/finding.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/members/command_line_text.hpp"
#include "game/devtools/remote/remote_hero.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/player/player.hpp"

namespace {
constexpr float Clearance = 0.05f;  // metres above the ground

// Sets every field that the text can be read as: only the code that uses an override knows its type.
SpawnOverride ParseOverride(std::string_view name, std::string_view text) {
  // The raw text is kept in every case, also when it can be read as a number or a reference.
  SpawnOverride value{.Name = std::string(name), .String = std::string(text)};
  // "@Hero" refers to the nearest object with that name. If there is none, Nearest throws, and so
  // nothing is spawned.
  if (text.starts_with('@')) value.Object = &Finding::Nearest(text.substr(1)).Object();
  // The whole number is rounded from the decimal one: "3" gives 3.0 and 3, and "2.6" gives 2.6 and
  // 3.
  if (TypeOf<float>().Parse(text, &value.Float)) value.Int = RoundToInt(value.Float);
  // A bare word such as "stay" arrives with an empty text and counts as true. Any other text than
  // "true" counts as false, "3" included.
  value.Bool = text.empty() || text == "true";
  return value;
}

// Splits the free text behind the address into the wishes that Spawn handles itself and the
// overrides that it hands on. What isn't mentioned keeps the default, so no words at all mean 4
// metres straight ahead, facing the hero.
struct SpawnWishes {
  float Metres = 4, Bearing = 0, Turn = 0;
  std::string Name;
  SpawnOverrides Overrides;

  explicit SpawnWishes(std::string_view words) {
    for (const std::string& word : CommandLineText::SplitCommandLine(words)) {
      // Only the first '=' splits a word, so "a=b=c" has the key "a" and the text "b=c". Without
      // one, the whole word is the key and the text is empty.
      const size_t sign = word.find('=');
      const std::string key = word.substr(0, sign), text = sign == word.npos ? "" : word.substr(sign + 1);
      // The whole word is tried as a number first, so "6" is a distance while "level=3" goes on to
      // the keys. If there are several numbers, the last one counts. Any key not known here
      // becomes an override, so a misspelt "bearng=90" isn't rejected.
      if (float metres = 0; TypeOf<float>().Parse(word, &metres))
        Metres = metres;
      else if (key == "bearing")
        Bearing = ConvertFromString<float>(text);
      else if (key == "turn")
        Turn = ConvertFromString<float>(text);
      else if (key == "name")
        Name = text;
      else
        Overrides.Set(ParseOverride(key, text));
    }
    // Every spawn gets a newly made guid, so that two things made from the same address can be
    // told apart.
    Overrides.Add("guid", {.Name = "guid", .String = Guid::New().ToString()});
  }
};

Task<std::string> Spawn(std::string address, std::string words) {
  // Parsed before anything is created, so a wrong number or an unknown "@" name throws without
  // leaving a half-made object.
  const SpawnWishes wishes(words);
  const Transform& hero = RemoteHero::RequireHero().Tf();
  // Turns the hero's forward direction about the vertical axis: a bearing of 0 is ahead of him and
  // 180 is behind him.
  const Vec3 way = Quat::Euler(0, wishes.Bearing, 0) * hero.Forward();
  // GroundNear corrects the height, or moves the point to a walkable place if there is no ground
  // close by. The clearance then lifts it a little off the ground.
  const Vec3 position = Finding::GroundNear(hero.Position() + way * wishes.Metres) + Vec3::Up * Clearance;
  // Looking along -way faces the hero, and the turn is added to that, so 180 shows him its back.
  const Quat facing = Quat::Euler(0, wishes.Turn, 0) * Quat::Look(-way);

  const Ref<SceneObject> spawned = co_await Assets::Spawn(address, Place::At(position, facing));
  if (!wishes.Name.empty()) spawned->Name = wishes.Name;
  // Read after the wish for a name was applied, and copied before the next await, so the answer
  // doesn't depend on the object still being there afterwards.
  const std::string name = spawned->Name;
  co_await AsyncObjectSpawner::InitializeSpawned(spawned, wishes.Overrides, false,
                                                 {spawned.Get(), [] { return true; }});
  co_return "spawned " + name;
}

std::string KillEnemies(float metres) {
  // Called only for its check, as the result is dropped. Without a hero, DistanceFromHero measures
  // from the world's origin, and the wrong enemies would die.
  RemoteHero::RequireHero();
  int killed = 0;
  for (auto enemy : Scenes::FindAll<AI>()) {
    // The null check has to stay first, because the other two tests read the enemy. One at exactly
    // `metres` is still killed.
    if (!enemy || !enemy->Health()->IsAlive() || Finding::DistanceFromHero(enemy->Tf()) > metres) continue;
    if (enemy->Faction() == Faction::Humans) continue;  // on the hero's side
    enemy->Health()->Kill();
    // Adds 1 only if the enemy is dead after the call, so one that outlasts Kill() isn't counted.
    killed += !enemy->Health()->IsAlive();
  }
  return fmt::format("killed {}", killed);
}

// Sweeps four times a second, so enemies who arrive later die as well. The loop ends with the
// hero's life.
Task<> KeepKillingAround(Ref<Player> hero, float metres) {
  while (hero->Health()->IsAlive()) {
    KillEnemies(metres);
    co_await Wait::Seconds(0.25, hero);
  }
}

// Detach lets the command return at once while the loop runs on. Each call starts a loop of its
// own with its own radius.
void KeepKilling(float metres) { KeepKillingAround(&RemoteHero::RequireHero(), metres).Detach(); }

// A dead enemy is reported before its state machine is asked, whatever state that is still in.
std::string EnemyState(std::string name) {
  AI& enemy = Finding::NearestEnemy(name);
  if (!enemy.Health()->IsAlive()) return "Dead";
  const StateBase* state = enemy.StateMachine().CurrentState();
  // typeid on the dereferenced pointer names the actual class of the state, not StateBase.
  return state ? BareTypeName(typeid(*state)) : "None";
}

// The health is read after the change, so the text shows what was really stored, which may differ
// from the value asked for.
std::string EnemyHealth(std::string name, std::optional<int> value) {
  const auto health = Finding::NearestEnemy(name).Health();
  if (value) health->SetValue(*value);
  return fmt::format("{} of {}", health->Value(), health->MaxValue());
}

std::string EnemyAnimation(std::string name) {
  return std::string(Finding::NearestEnemy(name).Animator()->GetCurrentAnimation().Text());
}

void PlayOnEnemy(std::string name, std::string state) {
  const auto animator = Finding::NearestEnemy(name).Animator();
  const auto has = [&](int layer) { return animator->Animator().HasState(layer, Name(state)); };
  // Layer 0 is preferred. If it lacks the state, layer 1 is assumed, and the next line checks that
  // guess before anything is played.
  const int layer = has(0) ? 0 : 1;  // layer 1 only moves the upper body, for example to block
  if (!has(layer)) throw std::invalid_argument("it has no state '" + state + "'");
  animator->Play({.Animation = Name(state), .LockLayer = true, .IgnoreLocked = true, .TransitionToSelf = true}, layer);
}

// The limit includes `metres`, as in KillEnemies. Living enemies of the Humans faction are counted
// here though KillEnemies spares them, so the two numbers can differ.
int CountEnemies(std::string name, float metres) {
  return int(std::ranges::count_if(Finding::All<AI>(name), [&](auto enemy) {
    return enemy->Health()->IsAlive() && Finding::DistanceFromHero(enemy->Tf()) <= metres;
  }));
}

// Takes the nearest match whatever its faction, unlike KillEnemies.
void KillEnemy(std::string name) { Finding::NearestEnemy(name).Health()->Kill(); }
}  // namespace

// The wishes take the rest of the line with its spaces, and SpawnWishes splits them itself.
DEBUG_COMMAND(&Spawn,
              {.Description =
                   "Make the template of an <address> before the hero, as a spawner does. <wishes>: "
                   "metres, bearing=90, turn=180 (its back to him), name=Bob, and overrides: level=3 stay target=@Hero",
               .Options = {{"address"}, {.Name = "wishes", .Default = "", .TakesTheRest = true}}});
DEBUG_COMMAND(&KillEnemies,
              {.Description = "Kill all enemies within <metres> of the hero", .Options = {{"metres", "20"}}});
DEBUG_COMMAND(&KeepKilling,
              {.Description = "For as long as the hero lives, kill every enemy who is within <metres> of him",
               .Options = {{"metres", "25"}}});
DEBUG_COMMAND(&EnemyState, {.Prefix = "enemy",
                            .Name = "state",
                            .Description = "Print the state of the nearest enemy of a <name>",
                            .Options = {{"name", ""}}});
// An empty value leaves the optional unset, so the health is only printed.
DEBUG_COMMAND(&EnemyHealth, {.Prefix = "enemy",
                             .Name = "health",
                             .Description = "Print its health, or set it to a <value>",
                             .Options = {{"name", ""}, {"value", ""}}});
DEBUG_COMMAND(&EnemyAnimation, {.Prefix = "enemy",
                                .Name = "animation",
                                .Description = "Print what it plays",
                                .Options = {{"name", ""}}});
DEBUG_COMMAND(&PlayOnEnemy, {.Prefix = "enemy",
                             .Name = "play",
                             .Description = "Let it play an animation <state> to its end",
                             .Options = {{"name"}, {.Name = "state", .TakesTheRest = true}}});
DEBUG_COMMAND(&KillEnemy, {.Prefix = "enemy", .Name = "kill", .Description = "Kill it", .Options = {{"name", ""}}});
DEBUG_COMMAND(&CountEnemies, {.Prefix = "enemy",
                              .Name = "count",
                              .Description = "Print how many of a <name> live within <metres>",
                              .Options = {{"name", ""}, {"metres", "30"}}});
