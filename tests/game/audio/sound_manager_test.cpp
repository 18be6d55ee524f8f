// The sound manager with the real content: its effects, moods and track stacks.
#include <fstream>

#include "engine/core/application.hpp"
#include "engine/core/start_up.hpp"
#include "engine/sound/sound_source.hpp"
#include "game/audio/music/track_stack.hpp"
#include "game/core/pause_stack.hpp"
#include "tests/allocations.hpp"
#include "tests/logged.hpp"
#include "tests/support/temp_folder.hpp"

namespace {
using Names = std::vector<std::string>;

// Runs the real sound manager on a copy of the game's sounds, to which the constructor adds three
// small music templates.
struct Sounds : testing::Test {
  Sounds() {
    StartUp::Run(StartUpMoment::ResetStatics);
    // Also makes the folder that test.json is written to next, since a file stream creates no
    // directories.
    std::filesystem::copy("content/sounds", Content / "sounds");
    std::ofstream(Content / "sounds/test.json") << R"([
      {"$type": "Template", "$name": "Sea", "root": {"components": [
        {"$type": "AmbientPlayer", "music": "clip-sea", "volumeScaler": 0.6}]}},
      {"$type": "Template", "$name": "Playlist", "root": {"components": [
        {"$type": "PlaylistMusicPlayer", "music": ["clip-wind"]}]}},
      {"$type": "Template", "$name": "NowAndThen", "root": {"components": [
        {"$type": "LoopMusicPlayer", "music": ["clip-cicadas"]}]}}])";
    EXPECT_EQ(Assets::Open(Content.Path), Names());
    World = Scenes::Create("Sounds", true);
    Spawn("SoundManager");
    Manager = SoundManager::Instance;
    FrameLoop::Step();
  }
  // Some tests end with "menu" still paused, so the pause is lifted first. The assets go last,
  // after the scene and the frame loop.
  ~Sounds() override {
    PauseStack::ForceRestoreAndUnpause();
    Scenes::Unload(*World);
    FrameLoop::End();
    Assets::DropAll();
  }

  // Rounds to whole frames of 0.05 s: Pass(0.2) runs four of them, and a span under 0.025 s runs
  // none.
  static void Pass(double seconds) {
    for (int i = 0; i < RoundToInt(seconds * 20); ++i) FrameLoop::Step(0.05);
  }
  static SceneObject& Spawn(std::string key) { return *Assets::Spawn(key).Result(); }
  // Makes a new effect at each call, because one effect asked for twice in a moment sounds only
  // once. A lower priority number means a more important sound.
  static Ptr<AudioEffect> Effect(float length, int priority = 128) {
    auto effect = Assets::Create<AudioEffect>("effect");
    effect->Clips = {Assets::Create<SoundClip>("clip")};
    effect->Clips[0]->SetLength(length);
    effect->Priority = priority;
    return effect;
  }
  Names Heard() const {  // such as "clip-sea 0.6", with the volume
    Names heard;
    for (auto source : Manager->FindAllBelow<SoundSource>())
      if (source->IsPlaying()) heard.push_back(fmt::format("{} {:.1f}", source->Clip->AssetName(), source->Volume));
    return heard;
  }

  TempFolder Content;
  Ptr<Scene> World;
  Ref<SoundManager> Manager;
};
}  // namespace

TEST_F(Sounds, AChannelIsAsLoudAsAllItsFactorsAndSilentWhileAnybodyMutesIt) {
  auto decibels = [] { return SoundMixer::Get("MasterVolume", 0); };
  Manager->ChannelMaster.VolumeScalers.Set("settings", 0.5f);
  // The level is 20 times the natural logarithm of the gain: 20 * ln 0.5 = -13.863.
  EXPECT_NEAR(decibels(), -13.863, 0.001);
  Application::PauseChanged.Raise(true);
  // Losing and regaining the focus during a pause must lift only the focus's own mute. With one
  // flag for both, the returning focus would end the silence.
  Application::FocusChanged.Raise(false);
  Application::FocusChanged.Raise(true);
  // Silence reads as a gain of 0.001, since 20 * ln 0.001 = -138.155.
  EXPECT_NEAR(decibels(), -138.155, 0.001);
  Application::PauseChanged.Raise(false);
  EXPECT_NEAR(decibels(), -13.863, 0.001);

  PauseStack::Pause("menu");
  Manager->ChannelMusic.VolumeScalers.Set("settings", 0.5f);
  Manager->ChannelMusic.Fade("menu", 0);
  Pass(0.02);
  EXPECT_GT(Manager->ChannelMusic.VolumeScalers.Multiplier(), 0.4f) << "a fade begins with what is heard";
  Pass(0.6);
  EXPECT_EQ(SoundMixer::Through(Manager->ChannelBossMusic.Group.Get()).Gain, 0) << "a boss's music is music too";

  Manager->DistructingLowpassCutoffNormalizedValueScaler.Set("stun", 0);
  EXPECT_LT(SoundMixer::Through(Manager->ChannelFX.Group.Get()).Lowpass, 500);
}

TEST_F(Sounds, TheLastMoodHoldsUntilItsOwnerGoes) {
  SceneObject& npc = World->Create("npc");
  Manager->PushSnapshot(&npc, Manager->NpcTalkSnapshot, 0);
  PauseStack::Pause("menu");
  EXPECT_EQ(Manager->CurrentSnapshot(), Manager->PauseSnapshot);
  PauseStack::TryUnpause("menu");
  EXPECT_EQ(Manager->CurrentSnapshot(), Manager->NpcTalkSnapshot);
  // The owner goes without popping its mood, and the manager has one frame to drop it.
  npc.DestroyNow();
  FrameLoop::Step();
  EXPECT_EQ(Manager->CurrentSnapshot(), Manager->DefaultSnapshot);
}

TEST_F(Sounds, AnEffectSoundsOnceInAMomentAndCostsNoMemory) {
  const auto effect = Effect(0.1f);
  for (int i = 0; i < 25; ++i) {  // until every 3D source has played
    SoundManager::PlaySfx(effect, {});
    Pass(0.1);
  }
  const long before = Allocations();
  // The declarators run from left to right, so the second call meets an effect that has just
  // begun. It gets nothing, although it asks for 2D sound.
  const auto first = SoundManager::PlaySfx(effect, {1, 2, 3}), second = SoundManager::PlaySfx2D(effect);
  EXPECT_EQ(Allocations(), before);
  EXPECT_EQ(first->Tf().Position(), (Vec3{1, 2, 3}));
  EXPECT_FALSE(second);
}

TEST_F(Sounds, AFullPoolGivesUpTheLeastImportantSoundThatIsNearestToItsEnd) {
  std::vector<SoundManager::Playing> busy;
  // Sounds 0, 7 and 14 get priority 150, the least important here, and the others 100. Of those
  // three, 7 lasts 1 s instead of 2, so it is the first to lose its source.
  for (int i = 0; i < 20; ++i) busy.push_back(SoundManager::PlaySfx(Effect(i == 7 ? 1 : 2, i % 7 ? 100 : 150), {}));
  EXPECT_EQ(SoundManager::PlaySfx(Effect(1, 0), {}), busy[7]);
  EXPECT_EQ(SoundManager::PlaySfx(Effect(1, 0), {}), busy[14]);
  // Sources 7 and 14 now carry sounds of priority 0, which leaves 0 as the least important. The
  // new sound matters even less, 200 against 150, and still gets a source.
  EXPECT_EQ(SoundManager::PlaySfx(Effect(1, 200), {}), busy[0]);

  busy[3]->Object().DestroyNow();
  Pass(2.5);  // the sounds last 2 s, or a little more if their random pitch is low
  EXPECT_EQ(Manager->FindAllBelow<CustomAudioSource3D>().size(), 30);
  EXPECT_EQ(Heard(), Names());
}

TEST_F(Sounds, APauseHoldsOnlySourcesInTheWorldAndALoopLastsUntilItIsDisposed) {
  const auto inWorld = SoundManager::PlaySfx(Effect(1), {}), flat = SoundManager::PlaySfx2D(Effect(1));
  const auto loop = SoundManager::PlaySfx("AudioEffect-fire-burning", {}, true).Result();
  PauseStack::Pause("menu");
  Pass(10);
  EXPECT_FALSE(inWorld->IsDisposed);
  EXPECT_TRUE(flat->IsDisposed);
  EXPECT_TRUE(loop->Source().IsPlaying());

  // The second call must not hand the source back twice. If it did, both loops asked for below
  // would be given the same source.
  loop->Dispose();
  loop->Dispose();
  EXPECT_EQ(SoundManager::PlaySfx(Effect(1), {}, true), loop);
  EXPECT_NE(SoundManager::PlaySfx(Effect(1), {}, true), loop);
}

TEST_F(Sounds, ADeepVoiceIsHeardToItsEnd) {
  const auto roar = Effect(1);
  roar->Pitch = 0.4f;
  roar->Delay = 0.3f;
  const auto playing = SoundManager::PlaySfx(roar, {});
  // At pitch 0.4 a clip of 1 s lasts 2.5 s, and the delay makes that 2.8 s: still heard after 2.7
  // s, given back by 2.9 s.
  Pass(2.7);
  EXPECT_TRUE(playing->Source().IsPlaying());
  Pass(0.2);
  EXPECT_TRUE(playing->IsDisposed);
}

TEST_F(Sounds, AnAddressThatIsNoEffectPlaysNothing) {
  EXPECT_FALSE(SoundManager::PlaySfx("clip-sea", {}).Result());
  EXPECT_EQ(TakeErrors().size(), 1);
  EXPECT_EQ(SoundManager::PlaySfx2D("clip-sea").State(), TaskState::Failed);
  TakeErrors();
  EXPECT_FALSE(SoundManager::PlaySfx2D(AssetRef<AudioEffect>()).Result());
  EXPECT_TRUE(SoundManager::PlaySfx2D(AssetRef<AudioEffect>("AudioEffect-ui-click")).Result());
}

TEST_F(Sounds, OnlyTheTopTrackIsHeard) {
  auto& music = *Manager->MusicPlayer;
  music.Push("area", {.clipAddress = "clip-sea"});
  Pass(1);
  music.Push("boss", {.clipAddress = "clip-wind", .volumeScaler = 0.8f});
  // "boss" is already in the stack, so this push changes nothing: the wind stays, at its own 0.8.
  music.Push("boss", {.clipAddress = "clip-cicadas"});
  Pass(1.2);
  EXPECT_EQ(Heard(), Names{"clip-wind 0.8"});
  music.Remove("boss");
  Pass(1.2);
  EXPECT_EQ(Heard(), Names{"clip-sea 1.0"});

  music.Push("boss", {.clipAddress = "clip-wind"});
  music.Remove("boss");  // before the track has begun
  Pass(1.2);
  EXPECT_EQ(Heard(), Names{"clip-sea 1.0"});
  music.Push("boss", {.clipAddress = "clip-wind"});
  music.Clear();
  Pass(1.2);
  EXPECT_EQ(Heard(), Names());
}

TEST_F(Sounds, TheSameTrackGoesOnWhenItsSceneIsLoadedAgain) {
  SceneObject& first = Spawn("Sea");
  Pass(1);
  first.DestroyNow();
  Pass(0.2);
  Spawn("Sea");
  Pass(1);
  EXPECT_EQ(Heard(), Names{"clip-sea 0.6"});
}

TEST_F(Sounds, MusiciansRestWhileTheyAreSwitchedOff) {
  SceneObject& musicians = Spawn("NowAndThen");
  Pass(11);
  EXPECT_EQ(Heard(), Names{"clip-cicadas 1.0"});
  musicians.SetActive(false);
  Pass(1);
  // 150 s is longer than the longest silence that the next test allows, 120 s, so a player that
  // kept counting while switched off would be heard here.
  for (int i = 0; i < 150; ++i) {
    Pass(1);
    ASSERT_EQ(Heard(), Names()) << i;
  }
  musicians.SetActive(true);
  Pass(1);
  EXPECT_EQ(Heard(), Names{"clip-cicadas 1.0"});
}

TEST_F(Sounds, MusicThatPlaysNowAndThenKeepsItsSilences) {
  for (auto [player, clip, length] :
       {std::tuple("Playlist", "clip-wind 1.0", 20), {"NowAndThen", "clip-cicadas 1.0", 16}}) {
    SCOPED_TRACE(player);
    SceneObject& object = Spawn(player);
    Pass(9.5);
    EXPECT_EQ(Heard(), Names());
    Pass(1.5);
    EXPECT_EQ(Heard(), Names{clip});
    // Covers what is left of the clip. If it still sounded afterwards, the count below would stay
    // at 0 and fail the check.
    Pass(length);
    int silence = 0;
    for (; silence < 200 && Heard().empty(); ++silence) Pass(1);
    EXPECT_TRUE(silence >= 29 && silence <= 120) << silence;
    object.DestroyNow();
    Pass(150);
    EXPECT_EQ(Heard(), Names());
  }
}
