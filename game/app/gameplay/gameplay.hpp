// The root of the gameplay scene: keeps the game paused until the hero has spawned, and loads his HUD and the rest.
#pragma once
#include <optional>
#include <string>

#include "engine/core/completion_source.hpp"
#include "game/app/streaming/world_streamer.hpp"

class ReviveFountainPoint;

// On the root of the HUD.
class IHud {
 public:
  virtual ~IHud() = default;
  virtual Task<> PreloadWindowsForButtons() = 0;
};

class Gameplay : public Component {
 public:
  static constexpr std::string_view SceneAddress = "Start";

  // Of this run of the program.
  static inline int SpawnsThisSession = 0;
  static inline bool GameplayStartedThisSession = false;
  static inline bool RespawnedAfterDeath = false;  // the last respawn
  static Task<> StartLoadsDone();                  // what the scene loads beside play; cancelled if it goes before

  // Reloads the gameplay scene: to change the mode, to respawn after death, and after a rest. A call during a reload
  // only waits for that one.
  static Task<> RespawnPlayerAsync(std::string reason, bool afterDeath = false);
  static void ClearStatic();
  bool IsRespawn() const { return _isRespawn; }

  // Where other rooms join in. Every start of the game begins without handlers.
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
  Task<> SpawnPlayer();
  Task<Ref<IHud>> SpawnGui();

  // Beside play: gameplay_routines.cpp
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

  Task<Ref<IHud>> _uiHud;  // gives none if there is none
  CompletionSource<> _ownStartLoads{nullptr};
  bool _isRespawn = false;
};
