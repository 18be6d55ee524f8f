// Commands that hold or throw an enemy as powers do, and that print what holds it and which key has set that.
#include "engine/assets/assets.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/combat/statuses/rooting.hpp"
#include "game/devtools/commands/finding.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/remote/remote_hero.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/mechanics/enemies/enemy_head.hpp"
#include "game/mechanics/enemies/enemy_reactions.hpp"
#include "game/mechanics/marks/enemy_marks.hpp"
#include "game/mechanics/statuses/enemy_blindness.hpp"
#include "game/mechanics/statuses/enemy_facing_lock.hpp"
#include "game/mechanics/statuses/enemy_frenzy.hpp"
#include "game/mechanics/statuses/enemy_petrification.hpp"
#include "game/mechanics/statuses/enemy_stand.hpp"
#include "game/mechanics/statuses/enemy_terror.hpp"
#include "game/mechanics/statuses/enemy_time_stop.hpp"
#include "game/player/player.hpp"

namespace {
// The commands below look up an enemy through Finding::NearestEnemy and begin a hold on it under a
// key, end one, make it react to a blow, or list what holds it. HoldKinds maps each typed kind to
// a pair of functions, and BeginHold and EndHold both go through KindCalled to pick from it. Each
// command looks up its enemy anew, so a release ends a hold only if it reaches the same enemy with
// the same kind and key. HoldsOn reads the enemy itself, so it also shows holds that were set
// elsewhere.
constexpr float FrenzyMetres = 20;
constexpr double FrenzySignSeconds = 3;
constexpr Color StoppedTint{0.55f, 0.75f, 1.3f, 1};

SceneObject& HeroObject() { return RemoteHero::RequireHero().Object(); }

BlindLook DustInItsEyes() { return {Assets::Load<Template>("vfx-enemy-blind").ReleaseWithScene().Result(), 0.1f}; }

// Has the signature of HoldKind::Begin, so that the table can take its address without a lambda
// around it.
bool PetrifyByHero(AI& enemy, Name key, float seconds) {
  return EnemyPetrification::TryPetrify(&enemy, key, seconds, Make<DamagerWrapper>(&HeroObject(), &HeroObject()).Get());
}

struct MarksOfConsole : Component {  // added to the hero's object
  // Null until ConsoleMarks fills it, since the marks need arguments that FindOrAdd doesn't pass.
  std::unique_ptr<EnemyMarks> Marks;
};

// Makes the marks at the first call and returns the same ones afterwards, so setting and clearing
// a mark work on one object. They belong to the hero's object, so another hero object gets marks
// of its own.
EnemyMarks& ConsoleMarks() {
  Player& hero = RemoteHero::RequireHero();
  auto& marks = hero.Object().FindOrAdd<MarksOfConsole>().Marks;
  if (!marks)
    marks = std::make_unique<EnemyMarks>(
        hero, "console", Assets::Load<Template>("EnemyMark").ReleaseWithScene().Result(), EnemyMark::DefaultColor);
  return *marks;
}

struct HoldKind {
  std::string_view Name;
  // Returns whether the enemy took the hold. The type is written ::Name because the member Name
  // hides it in here. It's a plain function pointer, so lambdas in the table can't capture
  // anything.
  bool (*Begin)(AI& enemy, ::Name key, float seconds);
  void (*End)(AI& enemy, ::Name key);
};
// A kind that can't use the key or the seconds leaves that parameter unnamed. Only blindness and
// stone pass the seconds on. The names from stand to facing are also the labels in HoldsOn, so
// what it prints can be typed into a release.
constexpr HoldKind HoldKinds[] = {
    {"stand", [](AI& enemy, Name key, float) { return EnemyStand::Begin(&enemy, key); },
     [](AI& enemy, Name key) { EnemyStand::End(&enemy, key); }},
    {"terror",
     [](AI& enemy, Name key, float) {
       return EnemyTerror::Begin(&enemy, key, {.Vfx = AssetRef<Template>("vfx-enemy-terror")}, &HeroObject());
     },
     [](AI& enemy, Name key) { EnemyTerror::End(&enemy, key); }},
    {"blindness",
     [](AI& enemy, Name key, float seconds) {
       return EnemyBlindness::Blind(&enemy, key, seconds, DustInItsEyes(), &HeroObject());
     },
     [](AI& enemy, Name key) { EnemyBlindness::End(&enemy, key); }},
    {"frenzy",
     [](AI& enemy, Name key, float) {
       // The sign is played only once the frenzy has begun; a refusal returns before it.
       if (!EnemyFrenzy::Begin(&enemy, key, EnemyFrenzy::NearestVictim(&enemy, FrenzyMetres))) return false;
       // Nothing keeps this effect, so a release ends the frenzy but doesn't touch the sign, which
       // has its own duration.
       Effects::Play("vfx-enemy-frenzy", {EnemyHead::PositionOf(enemy)}, FrenzySignSeconds).Detach();
       return true;
     },
     [](AI& enemy, Name key) { EnemyFrenzy::End(&enemy, key); }},
    {"time-stop", [](AI& enemy, Name key, float) { return EnemyTimeStop::TryStop(&enemy, key, StoppedTint); },
     [](AI& enemy, Name key) { EnemyTimeStop::Release(&enemy, key); }},
    {"stone", &PetrifyByHero, [](AI& enemy, Name key) { EnemyPetrification::End(&enemy, key); }},
    {"facing",
     [](AI& enemy, Name key, float) {
       // The hero's position is read when the command runs, so the enemy turns away from where he
       // stood then.
       return EnemyFacingLock::Lock(&enemy, key, EnemyFacingLock::AwayFrom(enemy, HeroObject().Tf().Position()), 0.3f);
     },
     [](AI& enemy, Name key) { EnemyFacingLock::Unlock(&enemy, key); }},
    {"roots",
     [](AI& enemy, Name key, float) {
       // Activate gives no answer to pass on, so this kind reports "held" whenever it gets here.
       enemy.RootHold().Activate(key);
       return true;
     },
     [](AI& enemy, Name key) { enemy.RootHold().TryDeactivate(key); }},
    {"mark",
     [](AI& enemy, Name, float) {
       // Marks ignore the key: one set under key a is also cleared by a release under key b.
       ConsoleMarks().Set(&enemy, true);
       return true;
     },
     [](AI& enemy, Name) { ConsoleMarks().Set(&enemy, false); }}};

// Names must match exactly. The reference stays valid after the return, since the table lasts as
// long as the program.
const HoldKind& KindCalled(std::string_view name) {
  auto kind = std::ranges::find(HoldKinds, name, &HoldKind::Name);
  if (kind != std::end(HoldKinds)) return *kind;
  std::string known;
  // Each name brings its own leading space, which gives "there are: stand terror blindness" and so
  // on.
  for (const HoldKind& one : HoldKinds) known.append(" ").append(one.Name);
  throw std::invalid_argument("there are:" + known);
}

// An unknown kind throws before any enemy is looked for, since the function is picked before its
// arguments are evaluated. A refusal by the enemy is an ordinary answer, not an error.
std::string BeginHold(std::string name, std::string kind, std::string key, float seconds) {
  return KindCalled(kind).Begin(Finding::NearestEnemy(name), Name(key), seconds) ? "held" : "refused";
}

void EndHold(std::string name, std::string kind, std::string key) {
  KindCalled(kind).End(Finding::NearestEnemy(name), Name(key));
}

std::string Throw(std::string name, std::string how) {
  AI& enemy = Finding::NearestEnemy(name);
  const EnemyReactions::Source hero(RemoteHero::RequireHero());
  auto tell = [](bool happens) { return happens ? "it does" : "refused"; };
  if (how == "fall") return tell(EnemyReactions::TryKnockDown(hero, &enemy));
  if (how == "slam") return tell(EnemyReactions::TrySlamDown(hero, &enemy));
  if (how == "stun") return tell(EnemyReactions::TryStun(hero, &enemy));
  if (how == "stagger") return tell(EnemyReactions::TryStaggerOrFlinch(hero, &enemy));
  // Reached only by an unknown word, as each known one has returned by now. A new reaction needs a
  // line above, a word here and one in the command's description.
  throw std::invalid_argument("there are: fall slam stun stagger");
}

// Adds one entry for each key, so two keys on one stand give two entries. An enemy without this
// status adds nothing.
template <class Status> void AddKeys(const AI& enemy, std::string_view label, std::vector<std::string>& words) {
  const Ref<Status> status = enemy.Find<Status>();
  if (!status) return;
  for (const auto& [key, held] : status->All()) words.push_back(fmt::format("{} by {}", label, key.Text()));
}

std::vector<std::string> HoldsOn(std::string name) {
  AI& enemy = Finding::NearestEnemy(name);
  std::vector<std::string> words;
  AddKeys<EnemyStand>(enemy, "stand", words);
  AddKeys<EnemyTerror>(enemy, "terror", words);
  AddKeys<EnemyBlindness>(enemy, "blindness", words);
  AddKeys<EnemyFrenzy>(enemy, "frenzy", words);
  AddKeys<EnemyTimeStop>(enemy, "time-stop", words);
  AddKeys<EnemyPetrification>(enemy, "stone", words);
  AddKeys<EnemyFacingLock>(enemy, "facing", words);

  // May be null, which is why both uses below check it.
  const auto finder = enemy.TargetFinder();
  // Roots have no AddKeys call above, so they show up only as a count here, such as "rooted 2".
  // Marks aren't listed at all.
  const std::pair<std::string_view, int> stacks[] = {{"attacks-blocked", enemy.AttackBlocker.StackState()},
                                                     {"turning-blocked", enemy.TurnBlocker.StackState()},
                                                     {"mover-disabled", enemy.MoverDisabler.StackState()},
                                                     {"movement-off", enemy.MovementDeactivator.StackState()},
                                                     {"time-stopped", enemy.TimeStopper.StackState()},
                                                     {"frenzied", enemy.OwnSideHits.StackState()},
                                                     {"rooted", enemy.RootHold().StackState()},
                                                     {"blind", finder ? finder->Blindness.StackState() : 0}};
  for (const auto& [label, count] : stacks)
    if (count > 0) words.push_back(fmt::format("{} {}", label, count));
  // A factor of exactly 1 changes nothing and is left out. Others are cut to three significant
  // digits: 0.3333 prints as x0.333.
  for (const auto& [key, factor] : enemy.Animator()->SpeedScaler.Values())
    if (factor != 1) words.push_back(fmt::format("animation x{:.3g} by {}", factor, key.Text()));
  if (finder && finder->IsRedirected()) words.push_back("lured by " + finder->CurrentRedirect()->Name);
  // Must stay last, so that "none" appears only if no check above has added anything.
  if (words.empty()) words.emplace_back("none");
  return words;
}
}  // namespace

DEBUG_COMMAND(&HoldsOn, {.Prefix = "enemy",
                         .Name = "holds",
                         .Description = "Print what powers do to it, by their keys, and which of its switches are on",
                         .Options = {{"name", ""}}});
// The list of kinds is written out by hand, so a new entry in HoldKinds must be added here too.
DEBUG_COMMAND(&BeginHold,
              {.Prefix = "enemy",
               .Name = "hold",
               .Description = "Do to it what powers do, by a <key>. <kind>: stand, terror, blindness, frenzy, "
                              "time-stop, stone, facing, roots, mark. Blindness and stone last for <seconds>",
               .Options = {{"name"}, {"kind"}, {"key", "console"}, {"seconds", "10"}}});
// The key has the same default as in "hold", so a hold begun without a key can be ended without
// one.
DEBUG_COMMAND(&EndHold, {.Prefix = "enemy",
                         .Name = "release",
                         .Description = "End what such a <key> does",
                         .Options = {{"name"}, {"kind"}, {"key", "console"}}});
DEBUG_COMMAND(&Throw, {.Prefix = "enemy",
                       .Name = "throw",
                       .Description = "Let it react as to a heavy blow. <how>: fall, slam, stun, stagger",
                       .Options = {{"name"}, {"how", "fall"}}});
