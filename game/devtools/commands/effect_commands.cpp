// Commands that show the effects of powers, such as rings, domes and webs, and play their sounds.
#include "engine/particles/particle_system.hpp"
#include "engine/physics/physics.hpp"
#include "engine/render/renderer.hpp"
#include "game/devtools/commands/finding.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/remote/remote_hero.hpp"
#include "game/masteries/moves/finishers/player_coup_de_grace.hpp"
#include "game/mechanics/effects/falling_copies.hpp"
#include "game/mechanics/effects/ground_ring.hpp"
#include "game/mechanics/effects/leg_webs.hpp"
#include "game/mechanics/effects/lightning_line.hpp"
#include "game/mechanics/effects/lying_hold.hpp"
#include "game/mechanics/effects/mechanic_dome.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/effects/timer_ring.hpp"
#include "game/mechanics/effects/wall_detection.hpp"
#include "game/player/player.hpp"

namespace {
// The layers that count as ground for both the ring and the search for walls.
LayerMask Ground() { return Layers::Mask({"Default", "skip-navmesh", "destructible"}); }

// Takes the Result() of the load instead of awaiting it, so that the commands here can stay plain
// functions. ReleaseWithScene ties the loaded asset to the scene, so callers don't release it
// themselves.
template <class T> Ptr<T> Loaded(std::string_view key) { return Assets::Load<T>(key).ReleaseWithScene().Result(); }

struct WebOfConsole : LegWebLook {
  Ptr<::Template> Template() const override { return Loaded<::Template>("Power-LegWeb"); }
};

// A component on the hero's object, like the tracker of a power.
struct EffectsOfConsole : Component {
  // One pool for each template name, so that repeated plays of an effect share their copies.
  Table<std::string, std::unique_ptr<EffectPool>> Pools;
  // Declared before Webs, which receives it in its constructor: members are built in the order of
  // declaration and destroyed in reverse, so the look outlives its user.
  WebOfConsole Web;
  LegWebs Webs{Web};
  FadingDome Dome;
  LyingHold Lying{"console", this};
  // Ring and Lightning are null until their command runs for the first time. Later calls reuse the
  // same object, so there is at most one of each for a hero.
  Ref<GroundRing> Ring;
  Ref<LightningLine> Lightning;

  // EndsAt is a moment on the clock of Time::Now(), and Seconds is the whole length, kept to work
  // out what share is left.
  struct Timer {
    std::unique_ptr<TimerRing> Ring;
    double Seconds, EndsAt;
  };
  std::vector<Timer> Timers;

  // Drives all the effects that have a Tick of their own. Without this the commands would start
  // them, but nothing here would move them on.
  void OnFrame() override {
    for (const auto& [name, pool] : Pools) pool->Tick();
    Webs.Tick();
    Dome.Tick();
    // Passes the share of time that is left. A timer of 10 s started at 100 has EndsAt 110, so at
    // 104 its ring gets 6 / 10 = 0.6.
    for (const Timer& timer : Timers) timer.Ring->Set(float((timer.EndsAt - Time::Now()) / timer.Seconds));
    // Runs after the loop, so a ring still gets its last value of 0 or less in the frame in which
    // it expires. Erasing the entry also destroys its TimerRing, which the entry owns.
    std::erase_if(Timers, [](const Timer& timer) { return timer.EndsAt <= Time::Now(); });
  }
  void OnLateFrame() override { Webs.LateTick(); }
};

// The component is added on first use and then found again, so commands given one after another
// share its state. It belongs to the hero's object, so a new hero object starts with no effects.
EffectsOfConsole& Effects() { return RemoteHero::RequireHero().Object().FindOrAdd<EffectsOfConsole>(); }
Vec3 HeroPlace() { return RemoteHero::RequireHero().Tf().Position(); }

// Plays the effect from the pool of its name, at the hero's place plus the offset. The offset is
// added in world axes and doesn't turn with the hero.
std::string PlayEffect(std::string name, Vec3 offset, float seconds, float scale, std::optional<Color> tint) {
  auto& pool = Effects().Pools[name];
  if (!pool) pool = std::make_unique<EffectPool>(Loaded<Template>(name));
  // A length of 0 or less stands for "as long as it takes": the longest life is then worked out
  // from the template.
  const double lifetime = seconds > 0 ? seconds : EffectPool::LongestLifeOf(Loaded<Template>(name));
  pool->Play({HeroPlace() + offset, {}}, {.Lifetime = lifetime, .Scale = scale}, [&](SceneObject& effect) {
    const auto particles = effect.Find<ParticleSystem>();
    // Without a tint the effect keeps the colour of its template. With one, only the particle
    // system that Find returns is coloured, and an effect without particles is left as it is.
    if (tint && particles) particles->Main.StartColor = *tint;
  });
  return fmt::format("{} play, {} wait", pool->BusyCount(), pool->FreeCount());
}

void PlayOnSkin(std::string name, float seconds) {
  MinotaurMechanicFx::SpawnSkinVfx(AssetRef<Template>(name), &RemoteHero::RequireHero(), seconds);
}

void PlaySound(std::string name) { MinotaurMechanicFx::PlaySfx(AssetRef<AudioEffect>(name), HeroPlace()); }

// The first call creates the ring, and later ones move, tint and fill the same one again.
std::string ShowRing(float radius, float fill, Color color) {
  Ref<GroundRing>& ring = Effects().Ring;
  if (!ring) ring = &GroundRing::Create("console ring", Loaded<Material>("power-ring"), color, 0.16f);
  // The hero's place is read once, at this call, and the ring is planted there. His forward
  // direction goes along with it.
  ring->Plant(HeroPlace(), radius, Ground(), RemoteHero::RequireHero().Tf().Forward());
  // Needed although Create gets the colour too: a ring that exists already would otherwise keep
  // the colour of the first call.
  ring->Tint(color);
  ring->ShowFill(fill);
  return fmt::format("{} segments", ring->Segments());
}

void ShowDome(float radius, Color color, float fadeIn) {
  Effects().Dome.Show("console dome", Loaded<Material>("power-dome"), HeroPlace(), radius, {color, 1, fadeIn});
}
// Acts on the same dome that ShowDome raises, so the two commands belong together.
void LiftDome(Color color, float seconds) { Effects().Dome.Lift(color, seconds); }

void StrikeLightning(std::string name) {
  Ref<LightningLine>& bolt = Effects().Lightning;
  // Clones the template's line once, so the strikes change the copy and not the loaded template.
  if (!bolt) bolt = &Clone(*Loaded<Template>("Power-Lightning")->Get<LightningLine>());
  // Runs from 1.2 above the hero's position to 1 above the enemy's, so the bolt doesn't start and
  // end at the level of their origins. It deals no damage here.
  bolt->Strike(HeroPlace() + Vec3::Up * 1.2f, Finding::NearestEnemy(name).Tf().Position() + Vec3::Up);
}

// Each call adds a timer of its own, so several can run side by side, even on the same enemy.
// OnFrame counts them down and removes them.
void ShowTimer(std::string name, float seconds, Color color) {
  Transform& target = Finding::NearestEnemy(name).Tf();
  Effects().Timers.push_back(
      {std::make_unique<TimerRing>(&target, TimerRing::Look{color}), seconds, Time::Now() + seconds});
}

// Show and Fade go to the same LegWebs object that the component ticks, so a web can be let go by
// a later command.
int ShowWeb(std::string name, bool isShown) {
  const Ref<AI> enemy = &Finding::NearestEnemy(name);
  if (isShown) {
    Effects().Webs.Show(enemy);
  } else {
    Effects().Webs.Fade(enemy);
  }
  return Effects().Webs.Count();
}

std::string DropCopy(std::string name, float seconds) {
  Transform& source = Finding::Nearest(name);
  // The last argument points from the hero to the object and keeps its full length: for a hero at
  // (0, 0, 0) and an object at (3, 0, 4) it is (3, 0, 4). The result can be null, which the next
  // line reports.
  const Ref<SceneObject> copy = FallingCopies::Drop(&source, seconds, {}, source.Position() - HeroPlace());
  return copy ? copy->Name : "nothing to see";
}

void LeaveAfterImage(std::string name, float seconds) {
  const FallingCopies::Copy image = FallingCopies::Model(&Finding::Nearest(name), "after-image");
  // There may be no model to copy, and then there is nothing to tint or to remove later.
  if (!image.Root) return;
  // Every renderer gets as many ghost materials as it had materials before, so that no part of a
  // mesh keeps its old look or goes without one: three materials are replaced by three ghosts.
  for (const auto part : image.Root->FindAllBelow<Renderer>())
    part->SetMaterials(MaterialList(part->Materials().size(), Loaded<Material>("power-ghost")));
  // Schedules the removal right away, so nothing has to remember the image.
  image.Root->Destroy(seconds);
}

// Does nothing at once, but adds a handler that acts each time the enemy is knocked down.
void KeepLying(std::string name, float times) {
  EffectsOfConsole& effects = Effects();
  // The event is shared by all characters, so the handler has to compare who fell with its own
  // enemy. That enemy is looked up once, when the command runs: if another comes nearer later, the
  // handler still waits for the first.
  CharacterBase::S_KnockedDown.Add(&effects, [&effects, times, enemy = Ref<AI>(&Finding::NearestEnemy(name))](
                                                 CharacterBase& who, const DamageTakenEventArgs&) {
    // The hero and his finisher are looked up at each fall, not when the command runs, so the
    // handler uses the hero of that moment.
    const auto coupDeGrace = RemoteHero::RequireHero().Find<PlayerCoupDeGrace>();
    if (enemy.Get() == &who) effects.Lying.Hold(enemy, coupDeGrace->LyingWindows(), times, 2);
  });
}
bool IsKeptLying(std::string name) { return Effects().Lying.IsSlowing(&Finding::NearestEnemy(name)); }

// Searches in two steps, first for a wall behind the enemy and then for ground that leads up to
// it. The answer names the distance and one of three kinds.
std::string FindWall(std::string name, float metres) {
  AI& enemy = Finding::NearestEnemy(name);
  // The direction runs from the hero through the enemy. It is flattened, so a difference in height
  // between the two doesn't tilt the search.
  const Vec3 away = Normalized(Flat(enemy.Tf().Position() - HeroPlace()));
  const auto wall = WallDetection::TryFind(&enemy, away, metres, Ground(), 0.3f);
  if (!wall) return "no wall";
  // Checks the ground only as far as the wall that was found. An empty result means that the
  // ground breaks off before it.
  const auto level = WallDetection::HasGroundAlong(&enemy, away, wall->Distance, Ground(), 0.5f);
  // A wall is high if it rises to 1.5 above the level found: with a level of 0.2 it has to reach
  // 1.7. The check for `level` comes first because it is dereferenced here.
  const bool isHigh = level && WallDetection::RisesTo(&enemy, away, *wall, *level + 1.5f, Ground());
  // The gap is tested first, since isHigh is false then too and would wrongly read as a low wall.
  return fmt::format("{:.1f} m away, {}", wall->Distance,
                     !level   ? "beyond a gap"
                     : isHigh ? "a high one"
                              : "a low one");
}
}  // namespace

// An empty tint leaves the optional unset, and 0 seconds lets PlayEffect work out the length.
DEBUG_COMMAND(&PlayEffect,
              {.Prefix = "power",
               .Name = "effect",
               .Description = "Play an effect, so far from the hero. 0 <seconds>: as long as its particles live",
               .Options = {{"template"}, {"offset", "(0, 1, 0)"}, {"seconds", "0"}, {"scale", "1"}, {"tint", ""}}});
DEBUG_COMMAND(&PlayOnSkin, {.Prefix = "power",
                            .Name = "skin-effect",
                            .Description = "Play an effect out of the hero's skin",
                            .Options = {{"template", "Power-SkinGlow"}, {"seconds", "3"}}});
DEBUG_COMMAND(&PlaySound,
              {.Prefix = "power", .Name = "sound", .Description = "Play an AudioEffect", .Options = {{"name"}}});
DEBUG_COMMAND(&ShowRing, {.Prefix = "power",
                          .Name = "ring",
                          .Description = "Draw a ring on the ground around the hero",
                          .Options = {{"radius", "3"}, {"fill", "1"}, {"color", "#ffd25a"}}});
DEBUG_COMMAND(&ShowDome, {.Prefix = "power",
                          .Name = "dome",
                          .Description = "Raise a dome over the hero",
                          .Options = {{"radius", "4"}, {"color", "#5fa8ff"}, {"fade-in", "0.5"}}});
DEBUG_COMMAND(&LiftDome, {.Prefix = "power",
                          .Name = "lift-dome",
                          .Description = "Let it turn into a colour and go",
                          .Options = {{"color", "#ffffff"}, {"seconds", "1"}}});
DEBUG_COMMAND(&StrikeLightning, {.Prefix = "power",
                                 .Name = "lightning",
                                 .Description = "Strike an enemy with a bolt that only looks so",
                                 .Options = {{"name"}}});
DEBUG_COMMAND(&ShowTimer, {.Prefix = "power",
                           .Name = "timer",
                           .Description = "Show a ring about an enemy that runs out",
                           .Options = {{"name"}, {"seconds", "10"}, {"color", "#b58cff"}}});
DEBUG_COMMAND(&ShowWeb, {.Prefix = "power",
                         .Name = "web",
                         .Description = "Put a web about an enemy's legs, or let it go. Prints how many there are",
                         .Options = {{"name"}, {"shown", "true"}}});
DEBUG_COMMAND(&DropCopy, {.Prefix = "power",
                          .Name = "drop-copy",
                          .Description = "Let a double of an object fall to the ground",
                          .Options = {{"name"}, {"seconds", "5"}}});
DEBUG_COMMAND(&LeaveAfterImage, {.Prefix = "power",
                                 .Name = "after-image",
                                 .Description = "Leave a ghost of an object in the pose that it has now",
                                 .Options = {{"name", "Hero"}, {"seconds", "5"}}});
DEBUG_COMMAND(&KeepLying, {.Prefix = "power",
                           .Name = "keep-lying",
                           .Description = "Let an enemy lie so many times as long whenever it falls",
                           .Options = {{"name"}, {"times", "2"}}});
DEBUG_COMMAND(&IsKeptLying, {.Prefix = "power",
                             .Name = "keeps-lying",
                             .Description = "Whether that works now",
                             .Options = {{"name"}}});
DEBUG_COMMAND(&FindWall, {.Prefix = "power",
                          .Name = "wall",
                          .Description = "Look for a wall behind an enemy, seen from the hero",
                          .Options = {{"name"}, {"metres", "4"}}});
