// The root of the gameplay scene: asks `Facade::GameMode` to spawn the hero, and loads the HUD.
#pragma once
#include <optional>
#include <string>

#include "engine/core/completion_source.hpp"
#include "game/app/streaming/world_streamer.hpp"

class ReviveFountainPoint;

// A component of the HUD's root object.
class IHud {
 public:
  virtual ~IHud() = default;
  virtual Task<> PreloadWindowsForButtons() = 0;
};

class Gameplay : public Component {
 public:
  static constexpr std::string_view SceneAddress = "Start";

  // These are reset whenever the program starts.
  static inline int SpawnsThisSession = 0;
  static inline bool GameplayStartedThisSession = false;
  static inline bool RespawnedAfterDeath = false;  // true if the last respawn followed a death outside dungeons
  // Ends when the preloading that begins after the spawn is done. Cancelled if the scene is destroyed first.
  static Task<> StartLoadsDone();

  // Reloads the gameplay scene, for example after a death or a rest. A call during a reload only waits for that reload.
  static Task<> RespawnPlayerAsync(std::string reason, bool afterDeath = false);
  static void ClearStatic();
  bool IsRespawn() const { return _isRespawn; }

  // Hooks for other parts of the game. Add handlers in START_UP(BeforeFirstScene): ResetStatics removes older ones.
  static inline Event<> VisitBegins;           // the menu starts a game: forget the last visit and its hero
  static inline Event<> Reloading;             // a respawn begins
  static inline Event<Gameplay&> Created;      // before there is a hero
  static inline Event<Gameplay&> HeroSpawned;  // play has begun
  static inline Event<Gameplay&> GameVisible;  // 2 s after the loading screen has gone
  static inline std::vector<Callback<Task<>()>> AutoOpenedWindows;  // after a spawn, one after the other
  Task<> WaitUntilGameIsVisible();

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 private:
  Task<> RaiseCurtainOnceCovered();
  Task<> SpawnPlayer();
  Task<Ref<IHud>> SpawnGui();

  // What runs during play: gameplay_routines.cpp
  void StartRoutines(Ptr<WorldStreamer::SceneHandler> spawnScenes);
  Task<> ShowAutoOpenedWindows(Ptr<WorldStreamer::SceneHandler> spawnScenes);
  Task<> TellWhenVisible();
  Task<> PreloadAddressedAssetsAsync();
  Task<> PreloadOncePerRun();
  Task<> PreloadHudWindows();

  static inline std::optional<CompletionSource<>> _sessionStartLoads;
  static inline bool _addressablesPreloading = false;

  AssetRef<Template> _gui, _player;
  Ref<ReviveFountainPoint> _defaultFountain;
  Ref<SceneObject> _curtain;

  Task<Ref<IHud>> _uiHud;  // its result is null if there is no HUD
  CompletionSource<> _ownStartLoads{nullptr};
  bool _isRespawn = false;
};
