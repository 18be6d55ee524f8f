// Named destinations in the open world, and the routines that every journey goes through.
#pragma once
#include <string>
#include <vector>

#include "engine/core/guid.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/app/streaming/world_streamer.hpp"
#include "game/ui/kit/map_indicator.hpp"

class ITransitionResult;

class DebugTeleportPoint : public Component, public IMapIndicator {
 public:
  static constexpr float SamePlaceDistance = 0.5f;
  static inline Event<> AnyActivated;

  static const std::vector<Ref<DebugTeleportPoint>>& Instances();  // in the order of their creation
  static std::vector<std::string> ListTpPoints();
  static Ref<DebugTeleportPoint> Get(std::string_view name);  // by its object's name; null if there is none
  static Ref<DebugTeleportPoint> At(Vec3 position);

  // Changes the target position after its scenes are loaded. Fountains use it to pick one of their spawn points.
  using PositionTransform = Callback<Vec3(Vec3)>;

  // These move the hero behind the loading screen. If content of the destination is missing, they offer to download it
  // first, and he stays where he is if the player refuses.
  static Task<> Teleport(Ref<DebugTeleportPoint> point) { return Teleport(point->Tf().Position()); }
  static Task<> Teleport(std::string_view name) { return Teleport(Get(name)); }  // throws if there is none
  static Task<> Teleport(Vec3 worldPosition, PositionTransform transform = nullptr);
  static Task<> Teleport(Vec3 worldPosition, Task<bool> packsReady, PositionTransform transform);
  // Loads the scenes there and moves the hero, without a loading screen.
  static Task<> TeleportTo(Vec3 position, PositionTransform transform = nullptr);

  // A journey that the player starts on the map. The hero departs from the teleport at which he stands, or else from a
  // stone that he leaves behind. Returns whether he has travelled.
  static Task<bool> TryTeleport(Vec3 position);

  static Task<> CloseMap();       // if it is open; ends when it has closed
  static void SetFootOnGround();  // moves a climbing hero to the ground, so that he doesn't fall
  static Ptr<ITransitionResult> KneelDown(float crossFade);
  static Task<> StandUp(float crossFade = 0);

  bool IsActivated() const;
  void SetActivated(bool isActivated);
  // The scenes whose content packs must be on the device for a journey here. Empty: those that the
  // WorldStreamingTriggers around this point load.
  const std::vector<AssetReferenceScene>& Scenes() const { return _scenes; }

  MapIndicatorFlags Flags() const override { return MapIndicatorFlags::Teleport; }
  Task<Ptr<Sprite>> IconProvider() override;
  Vec3 WorldPosition() const override { return Tf().Position(); }
  LocString Title() const override { return _teleportName; }
  LocString Description() const override { return _teleportDesc; }
  LocString ActionLabel() const override { return LocString("Master", "Teleport"); }
  Callback<void()> Action() override;

  void OnCreated() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 private:
  bool _showOnMap = false;
  Guid _guid;
  LocString _teleportName, _teleportDesc;
  std::vector<AssetReferenceScene> _scenes;
};
