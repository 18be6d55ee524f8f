/*
 * Runs particle systems through real frames and checks their births, deaths, movement, collisions,
 * callbacks and drawing. Most tests make an inactive system with the fixture, set it up, wake it
 * and then step the loop, because waking starts the emission. Magnet changes particles from within
 * the system's step, and Witness writes down the hits it is told of. Expected counts follow from
 * rate, lifetime and elapsed time, with a tolerance of one where a birth or death may fall on
 * either side of a frame.
 */
#include "engine/core/random.hpp"
#include "engine/core/start_up.hpp"
#include "engine/particles/effect_controller.hpp"
#include "engine/particles/particle_renderer.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "tests/engine/particles/particle_fixture.hpp"
#include "tests/engine/render/render_test_support.hpp"

namespace {
// Pulls particles to a place, as coins are pulled to the hero. Those that arrive are removed and counted.
struct Magnet : Component {
  Vec3 Target;
  int Arrived = 0;

  void OnEnabled() override { Find<ParticleSystem>()->Stepped.Set(this, &Magnet::Pull); }
  void Pull(ParticleSystem& system, float seconds) {
    for (Particle& particle : system.Live()) {
      float distance = Distance(particle.Position, Target);
      // The speed is half the distance per second but at least 5, so far coins hurry and near ones
      // don't slow to a crawl.
      particle.Velocity = (Target - particle.Position) / distance * std::max(distance / 2, 5.f);
      particle.Position += particle.Velocity * seconds;
      if (distance >= 1) continue;
      // Age counts in lifetimes, and 1 or more means dead. The particle is therefore removed
      // before the next pull and isn't counted twice.
      particle.Age = 9.99f;
      ++Arrived;
    }
  }
};

struct Witness : Component {  // records what was hit and how often, as "wall 3"
  std::vector<std::string> Lines;
  void Watch(ParticleSystem& system) { system.Hit.Add(this, &Witness::Note); }
  void Note(SceneObject& object, std::span<const ParticleHit> hits) {
    Lines.push_back(fmt::format("{} {}", object.Name, hits.size()));
    // All hits passed in one call must belong to the object the call is about.
    for (auto& hit : hits) EXPECT_EQ(&hit.With->Object(), &object);
  }
};
}  // namespace

TEST_F(ParticleTest, CoinsArriveOnceEachAtAnyFrameRate) {
  for (double frame : {1. / 60, 1. / 20}) {
    ParticleSystem& coins = Make();
    // The lifetime is much longer than the flight of 6 m, so a coin that vanishes has arrived and
    // not merely expired.
    coins.Main.StartLifetime = 8;
    coins.Main.StartSpeed = 3;
    coins.Main.Duration = 1;
    coins.Main.Loop = false;
    coins.Emission.Bursts = {{.Count = 5}};
    auto& magnet = coins.Object().Add<Magnet>();
    magnet.Target = {0, 0, 6};
    Wake(coins);
    while (magnet.Arrived < 3) FrameLoop::Step(frame);
    int before = magnet.Arrived;
    // The pause falls while some coins may still be under way, and a hundred frames without game
    // time must not move them.
    Time::SetScale(0);
    for (int i = 0; i < 100; ++i) FrameLoop::Step(frame);
    EXPECT_EQ(magnet.Arrived, before) << "a paused game pays nothing";
    Time::SetScale(1);
    Run(4, frame);
    EXPECT_EQ(magnet.Arrived, 5);
    EXPECT_EQ(coins.Count(), 0);
  }
}

TEST_F(ParticleTest, WhatIsSetBeforeWakingHoldsForTheFirstBurst) {
  auto& model = SceneObject::MakeTemplate("sparks");
  auto& sparks = model.Add<ParticleSystem>();
  sparks.Main.StartSpeed = 0;
  sparks.Emission.Bursts = {{.Count = 40}};
  // The callback runs before the copy wakes, so its settings already apply to the burst at time 0.
  auto& copy = Clone(sparks, Place::At({10, 0, 0}), [](ParticleSystem& system) {
    EXPECT_EQ(system.Emit(1), 0);  // the copy hasn't woken yet
    system.Shape = {.Kind = ParticleShapeKind::Sphere, .Radius = 2, .Thickness = 0};
    system.Main.Space = ParticleSpace::World;
    system.Main.StartColor = Color{1, 0, 0, 1};
  });
  FrameLoop::Step();
  ASSERT_EQ(copy.Count(), 40);
  for (Particle& particle : copy.Live()) {
    // A thickness of 0 puts the particles on the sphere's surface, exactly one radius from the
    // clone's place.
    EXPECT_NEAR(Distance(particle.Position, {10, 0, 0}), 2, 1e-4);
    EXPECT_EQ(particle.Tint, Color32(255, 0, 0));
  }
  EXPECT_EQ(sparks.Shape.Kind, ParticleShapeKind::Cone) << "the template keeps its own";
  model.DestroyNow();
}

TEST_F(ParticleTest, StopLetsLiveOnesFinish) {
  auto& parent = World->Create("parent");
  ParticleSystem& smoke = Make("smoke", &parent.Tf());
  smoke.Emission.RateOverTime = 60;
  ParticleSystem& child = Make("child", &smoke.Tf());
  child.Emission.RateOverTime = 60;
  Wake(child);
  Wake(smoke);
  Run(0.5f);
  EXPECT_NEAR(smoke.Count(), 30, 1);
  smoke.Stop();
  // Smoke leaves its parent before the parent is destroyed, so it outlives it and takes its own
  // child along.
  smoke.Tf().SetParent(nullptr);
  smoke.Object().Destroy(1.2);
  parent.Destroy();
  Run(0.6f);
  // At 1.1 seconds the particles born in the first 0.1 have passed their lifetime of 1. Those from
  // 0.1 to 0.5 remain: 0.4 * 60 = 24. The child has as many, so Stop reached it too.
  EXPECT_NEAR(smoke.Count(), 24, 1);
  EXPECT_EQ(child.Count(), smoke.Count());
  Run(0.5f);
  EXPECT_EQ(smoke.Count(), 0);
  Ref<ParticleSystem> left = &smoke;
  EXPECT_TRUE(left);
  // Destroy was asked for 1.2 seconds after the stop. 1.1 have passed so far, and this run goes
  // beyond it.
  Run(0.2f);
  EXPECT_FALSE(left);
}

TEST_F(ParticleTest, AFullSystemDropsNewOnes) {
  ParticleSystem& prints = Wake(Make());
  prints.Main.MaxParticles = 96;
  for (uint32_t i = 1; i <= 96; ++i)
    ASSERT_EQ(prints.Emit(1, {.Position = Vec3{float(i), 0, 0}, .Lifetime = i == 7 ? 0.5f : 9.f, .Seed = i}), 1);
  EXPECT_EQ(prints.Emit(3, {.Seed = 97}), 0);
  EXPECT_EQ(prints.Count(), 96);
  EXPECT_EQ(prints.Live().front().Seed, 1);
  EXPECT_EQ(prints.Live().back().Seed, 96);
  Run(0.6f);
  // The seventh particle lived for 0.5 seconds, so a single place is free and one of three is
  // taken. The new one goes to the end, and seed 8 moves up to index 6.
  EXPECT_EQ(prints.Emit(3, {.Velocity = Vec3::Up, .Seed = 98}), 1);
  EXPECT_EQ(prints.Live().back().Seed, 98);
  EXPECT_EQ(prints.Live()[6].Seed, 8) << "the order stays";
  EXPECT_EQ(prints.Live()[6].Position, Vec3(8, 0, 0));
}

TEST_F(ParticleTest, HitsAreToldOnceForEachObjectAndStep) {
  auto wall = [&](const char* name, float x, int layer) {
    auto& object = World->Create(name);
    object.SetLayer(layer);
    object.Tf().SetPosition({x, 0, 5.5f});
    object.Add<BoxCollider>().SetSize({2, 20, 1});
  };
  wall("wall", -2, 0);
  wall("hero", 2, 8);
  wall("ghost", 0, 9);
  ParticleSystem& scream = Wake(Make("scream"));
  scream.Main.StartLifetime = 60;
  // The mask holds layers 0 and 8, so the ghost on layer 9 is passed through. A lifetime loss of 1
  // kills a particle at its first hit.
  scream.Collision = ParticleCollision{.Layers = {1 | 1 << 8}, .Bounce = 0, .Friction = 1, .LifetimeLoss = 1};
  auto& bat = World->Create("bat").Add<Witness>();
  auto& dead = World->Create("dead").Add<Witness>();
  dead.Watch(scream);
  bat.Watch(scream);
  // The first listener is destroyed while still registered; the hits must reach the other one
  // regardless.
  dead.Object().DestroyNow();
  for (float x : {-2.f, 2.f, -2.1f, 0.f, 2.1f, -1.9f})
    scream.Emit(1, {.Position = Vec3{x, 0, 0}, .Velocity = Vec3{0, 0, 40}});
  // At 40 m/s the particles are at z = 4 after this step and would be at 8 after the next. The
  // walls stand from 5 to 6, so hits are found along the way and not at its end.
  FrameLoop::Step(0.1);
  EXPECT_EQ(bat.Lines, std::vector<std::string>());
  FrameLoop::Step(0.1);
  EXPECT_EQ(bat.Lines, (std::vector<std::string>{"wall 3", "hero 2"}));
  EXPECT_EQ(scream.Count(), 1) << "the one that flies through the ghost";
  scream.Simulate(0.5f, true, false);
  EXPECT_EQ(bat.Lines.size(), 2);
}

TEST_F(ParticleTest, CoinsComeToRestOnTheGround) {
  World->Create("ground").Add<BoxCollider>().SetSize({20, 2, 20});  // up to y = 1
  for (auto space : {ParticleSpace::World, ParticleSpace::Local}) {
    ParticleSystem& coins = Make();
    // A tilted and scaled system shows whether gravity, radius and collisions are converted
    // properly when particles live in local space.
    coins.Tf().SetPose({3, 4, 0}, Quat::Euler(30, 40, 50));
    coins.Tf().SetLocalScale({2, 2, 2});
    coins.Main.Space = space;
    coins.Main.StartLifetime = 30;
    coins.Main.StartSpeed = {1, 4};
    coins.Main.Gravity = 1;
    coins.Shape.Kind = ParticleShapeKind::Sphere;
    coins.Shape.Radius = 0.1f;
    coins.Collision = ParticleCollision{.Radius = 0.1f};
    Wake(coins).Emit(30);
    Run(6);
    ASSERT_EQ(coins.Count(), 30);
    for (Particle& coin : coins.Live()) {
      Vec3 place = space == ParticleSpace::World ? coin.Position : coins.ToWorld().Point(coin.Position);
      // Coins rest one radius above the ground, at 1 + 0.1, whatever the system's scale. Those
      // that rolled over the edge at 10 m are left out.
      if (std::abs(place.X) < 10 && std::abs(place.Z) < 10) EXPECT_NEAR(place.Y, 1.1f, 0.05f);
    }
  }
}

TEST_F(ParticleTest, WakingAgainBeginsAnew) {
  ParticleSystem& burst = Make();
  burst.Main.Duration = 1;
  burst.Main.Loop = false;
  burst.Main.StartLifetime = 10;
  burst.Emission.Bursts = {{.Time = 0.1f, .Count = 3}};
  Wake(burst);
  for (int i = 0; i < 30; ++i) {
    // If Play started over each time, the burst at 0.1 seconds would not come due in these 30
    // frames.
    burst.Play();  // no change while it emits
    FrameLoop::Step();
  }
  EXPECT_EQ(burst.Count(), 3);
  burst.Object().SetActive(false);
  EXPECT_EQ(burst.Count(), 0);
  // Deactivating has dropped the particles, and Play has no effect until the object is active
  // again.
  burst.Play();
  FrameLoop::Step();
  EXPECT_FALSE(burst.IsEmitting());
  burst.Object().SetActive(true);
  FrameLoop::Step();
  EXPECT_EQ(burst.Count(), 0);
  Run(1.2f);
  EXPECT_EQ(burst.Count(), 3);
  EXPECT_FALSE(burst.IsEmitting());
  burst.Play();  // it had finished, so it starts again
  Run(0.2f);
  // The three from the previous round live for 10 seconds and are still there beside the three new
  // ones.
  EXPECT_EQ(burst.Count(), 6);
}

TEST_F(ParticleTest, LyingCoinsShowAtOnce) {
  ParticleSystem& pile = Make();
  pile.Main.Duration = 2;
  pile.Main.StartLifetime = 1.5f;
  pile.Emission.RateOverTime = 20;
  auto& witness = pile.Object().Add<Magnet>();
  // The target is so far away that no particle arrives within the second played below, which would
  // lower the count.
  witness.Target = {0, 0, 1000};
  Wake(pile).Simulate(2, false);
  // At 20 a second and a lifetime of 1.5, 30 are alive after 2 seconds. Their velocity is still
  // zero, so Simulate didn't call the magnet.
  EXPECT_NEAR(pile.Count(), 30, 1);
  EXPECT_EQ(pile.Live()[0].Velocity, Vec3()) << "nobody hears of it";
  pile.Play();
  Run(1);
  EXPECT_NEAR(pile.Count(), 30, 1);
}

TEST_F(ParticleTest, MovingEmittersLeaveAnEvenTrail) {
  ParticleSystem& trail = Make();
  trail.Main.StartLifetime = 10;
  trail.Emission.RateOverDistance = 10;
  Wake(trail);
  trail.Tf().SetPosition({5, 0, 0});  // its first position, which isn't a movement
  FrameLoop::Step();
  EXPECT_EQ(trail.Count(), 0);
  for (int i = 0; i < 4; ++i) {
    trail.Tf().SetPosition(trail.Tf().Position() + Vec3{0, 0, 0.5f});
    FrameLoop::Step();
  }
  // Each frame covers 0.5 m at 10 particles a metre, so four frames give 20. They must lie 0.1 m
  // apart along the way instead of five to a spot.
  ASSERT_EQ(trail.Count(), 20);
  auto all = trail.Live();
  for (size_t i = 0; i < all.size(); ++i) EXPECT_NEAR(all[i].Position.Z, 0.1f * float(i + 1), 0.01f);
}

TEST_F(ParticleTest, BornOnTheSkinOfWhoMoves) {
  auto mesh = Assets::Create<Mesh>("arm");
  mesh->Positions = {{0, 0, 0}, {0, 1, 0}, {1, 0, 0}};  // seen from -z
  mesh->Indices = {0, 1, 2};
  // All corners hang on bone 1, the hand, so the triangle follows the hand and not the hero's own
  // transform.
  mesh->Skins = {{.Bones = {1}}, {.Bones = {1}}, {.Bones = {1}}};
  mesh->Changed();
  auto& hero = World->Create("hero").Add<SkinnedRenderer>();
  auto& hand = World->Create("hand");
  hand.Tf().SetPose({10, 0, 0}, Quat::Euler(0, 90, 0));
  hero.SetShape(mesh);
  hero.Bones = {&hero.Tf(), &hand.Tf()};

  for (auto space : {ParticleSpace::World, ParticleSpace::Local}) {
    ParticleSystem& fire = Make();
    fire.Tf().SetPosition({0, 5, 0});
    fire.Main.Space = space;
    fire.Main.StartSpeed = 1;
    fire.Shape.Kind = ParticleShapeKind::Surface;
    Wake(fire);
    EXPECT_EQ(fire.Emit(1), 0) << "there is no surface yet";
    fire.Shape.Source = &hero;
    EXPECT_EQ(fire.Emit(50), 50);
    for (Particle& flame : fire.Live()) {
      Vec3 at = space == ParticleSpace::World ? flame.Position : fire.ToWorld().Point(flame.Position);
      // The hand's quarter turn about Y sends +x to -z and the facing from -z to -x. The triangle
      // thus lies in the plane x = 10, and particles leave it towards -x.
      EXPECT_NEAR(at.X, 10, 1e-4);
      EXPECT_GE(at.Y, -1e-4);
      EXPECT_LE(at.Z, 1e-4);
      EXPECT_NEAR(flame.Velocity.X, -1, 1e-4);
    }
  }
}

TEST_F(ParticleTest, EffectsEndByThemselves) {
  auto make = [&](EffectEnd end) -> EffectController& {
    ParticleSystem& sparks = Make();
    sparks.Main.Duration = 0.1f;
    sparks.Main.Loop = false;
    sparks.Main.StartDelay = 0.3f;
    sparks.Emission.Bursts = {{.Count = 3}};
    auto& controller = sparks.Object().Add<EffectController>();
    controller.WhenFinished = end;
    Wake(sparks);
    return controller;
  };
  Ref<EffectController> gone = &make(EffectEnd::Destroy);
  auto &asleep = make(EffectEnd::Disable), &there = make(EffectEnd::Nothing);
  // Delay 0.3, duration 0.1 and a lifetime of 1 add up to 1.4 seconds: nothing has ended at 1.2,
  // and everything has at 1.5.
  Run(1.2f);
  EXPECT_TRUE(gone && asleep.Object().ActiveSelf());
  Run(0.3f);
  EXPECT_FALSE(gone);
  EXPECT_FALSE(asleep.Object().ActiveSelf());
  EXPECT_TRUE(there.Object().ActiveSelf());
  // Waking starts the effect over, delay included, so the burst is visible again after 0.5
  // seconds.
  asleep.Object().SetActive(true);
  Run(0.5f);
  EXPECT_EQ(asleep.Find<ParticleSystem>()->Count(), 3);
}

TEST_F(ParticleTest, ChanceIsTheSameWithoutAWindowAndNotTheGames) {
  auto play = [&](bool makesMore) {
    // Statics are reset so that both plays begin from the same state, whatever earlier tests or
    // the first play left behind.
    StartUp::Run(StartUpMoment::ResetStatics);
    Random::Seed(7);
    std::vector<Vec3> places;
    for (int i = 0; i < 3; ++i) {
      // Setting a port and making a texture stand for the extra work of a run with a window;
      // neither may shift the chance that particles get.
      if (makesMore) Render::SetPort(std::make_unique<NullPort>());
      std::vector<Ptr<Texture>> ofAWindow;
      if (makesMore) ofAWindow.push_back(Texture::Create(1, 1));
      ParticleSystem& sparks = Make();
      sparks.Main.StartSpeed = {1, 5};
      sparks.Shape = {.Kind = ParticleShapeKind::Sphere};
      sparks.Emission.RateOverTime = 100;
      sparks.Emission.Bursts = {{.Count = {1, 20}}};
      Wake(sparks);
      Run(0.5f);
      for (Particle& spark : sparks.Live()) places.push_back(spark.Position);
      sparks.Object().DestroyNow();
    }
    // Particles must draw from a source of their own, so the game's random state is still the
    // seed.
    EXPECT_EQ(Random::State(), 7);
    return places;
  };
  auto first = play(false);
  // Each of the three rounds emits about 50 by rate and at least one by its burst.
  EXPECT_GT(first.size(), 150);
  EXPECT_EQ(first, play(true));
}

struct ParticleRendererTest : RenderTest {};

TEST_F(ParticleRendererTest, ShowsWhatIsThere) {
  auto& object = World->Create("sparks");
  auto& sparks = object.Add<ParticleSystem>();
  auto& shown = object.Add<ParticleRenderer>();
  shown.SetMaterial(Material::Create("particle"));
  sparks.Main.StartSize = 0.5f;
  object.Tf().SetPosition({0, 0, -50});
  object.Tf().SetLocalScale({2, 2, 2});

  size_t vertices = 0;
  Bounds drawn;
  struct Port : NullPort {
    // Render takes ownership of the port, so the port writes what it was given to draw into the
    // test's locals, which must outlive its use.
    size_t& Vertices;
    Bounds& Drawn;
    Port(size_t& vertices, Bounds& drawn) : Vertices(vertices), Drawn(drawn) {}
    void Draw(const CameraView& view) override {
      Vertices = view.Vertices.size();
      Drawn = Bounds::Nothing();
      for (auto& vertex : view.Vertices) Drawn = Drawn.With(vertex.Position);
    }
  };
  Render::SetPort(std::make_unique<Port>(vertices, drawn));
  FrameLoop::Step();
  EXPECT_EQ(vertices, 0);
  EXPECT_FALSE(shown.IsVisible());

  auto emit = [&](Vec3 at, float lifetime) {
    // Particles are placed in the system's own space, so the wanted world position is taken back
    // through the inverse matrix.
    sparks.Emit(1, {.Position = Inverse(sparks.ToWorld()).Point(at), .Velocity = Vec3(), .Lifetime = lifetime});
  };
  emit({0, 0, 10}, 9);
  emit({0, 3, 10}, 9);
  EXPECT_TRUE(shown.IsVisible()) << "though its object is behind the camera";
  FrameLoop::Step();
  EXPECT_EQ(vertices, 8);
  // A size of 0.5 at a scale of 2 is 1 m, so particles at y = 0 and 3 reach from -0.5 to 3.5. Each
  // takes four vertices.
  EXPECT_NEAR(drawn.Min.Y, -0.5f, 1e-3);
  EXPECT_NEAR(drawn.Max.Y, 3.5f, 1e-3);

  sparks.Live()[0].Age = 1;  // dead, though the next step hasn't removed it yet
  // With time standing still no step removes the dead particle, so the renderer has to leave it
  // out by itself.
  Time::SetScale(0);
  FrameLoop::Step();
  Time::SetScale(1);
  EXPECT_EQ(vertices, 4);

  shown.Body = Meshes::Cube();
  FrameLoop::Step();
  // Just the particle at y = 3 is left, now drawn as a cube with an edge of 1 m, whose lowest
  // point is at 2.5.
  EXPECT_EQ(vertices, Meshes::Cube()->Positions.size());
  EXPECT_NEAR(drawn.Min.Y, 2.5f, 1e-3);
}
