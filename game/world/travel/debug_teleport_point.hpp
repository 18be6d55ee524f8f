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
  static Ref<DebugTeleportPoint> Get(std::string_view name);  // of its object
  static Ref<DebugTeleportPoint> At(Vec3 position);

  // Moves the target once its scenes are there: a fountain picks one of its spawn points.
  using PositionTransform = Callback<Vec3(Vec3)>;

  // Behind the loading screen. Nothing moves if the content of the destination doesn't come.
  static Task<> Teleport(Ref<DebugTeleportPoint> point) { return Teleport(point->Tf().Position()); }
  static Task<> Teleport(std::string_view name) { return Teleport(Get(name)); }  // throws if there is none
  static Task<> Teleport(Vec3 worldPosition, PositionTransform transform = nullptr);
  static Task<> Teleport(Vec3 worldPosition, Task<bool> packsReady, PositionTransform transform);
  static Task<> TeleportTo(Vec3 position, PositionTransform transform = nullptr);  // the move alone

  // A journey from the map: from the teleport at which the hero stands, or else from a stone that he leaves behind.
  static Task<bool> TryTeleport(Vec3 position);

  static Task<> CloseMap();       // if it is open; ends when it has closed
  static void SetFootOnGround();  // for who hangs on a ledge or a ladder, from which any other state would throw him
  static Ptr<ITransitionResult> KneelDown(float crossFade);
  static Task<> StandUp(float crossFade = 0);

  bool IsActivated() const;
  void SetActivated(bool isActivated);
  const std::vector<AssetReferenceScene>& Scenes() const { return _scenes; }  // that a journey here needs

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
