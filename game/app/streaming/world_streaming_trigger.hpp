// A volume that keeps scenes of the world loaded while the hero is inside.
#pragma once
#include <string>
#include <vector>

#include "engine/math/bounds.hpp"
#include "engine/scene/component.hpp"
#include "game/app/streaming/world_streamer.hpp"

// The volume is the collider of the same object, which must be a trigger. Let the volumes of neighbours overlap, so
// that the next area is there before the hero sees it.
class WorldStreamingTrigger : public Component {
 public:
  static constexpr std::string_view RootScene = "_Triggers_Start";
  using Acquisition = Task<Ptr<WorldStreamer::SceneHandler>>;  // null if there was nothing to acquire

  static const std::vector<Ref<WorldStreamingTrigger>>& AllTriggers();
  // All scenes that have the label "with:" followed by this address.
  static std::vector<AssetReferenceScene> ScenesWith(std::string_view main);
  std::vector<AssetReferenceScene> Scenes() const;  // the main scene, the additional ones, and ScenesWith(main scene)

  bool Contains(Vec3 position) const;
  static bool IsTouching(const Bounds& bounds, const Collider& target);

  // With `use2dTopDownCoordinates`, the height of the position doesn't count.
  Acquisition AcquireHandler(Vec3 position, bool use2dTopDownCoordinates);
  Acquisition AcquireHandler(Bounds bounds);

  // Acquires the scenes of all triggers that contain the position, then those of the triggers that were loaded with
  // them. Ends when all these scenes are loaded.
  static Acquisition AcquireHandlers(Vec3 position, bool use2dTopDownCoordinates = false);
  static Acquisition AcquireHandlers(Bounds bounds);

  // Called when the hero leaves: calls WorldStreamer::ReleaseDelayed for the scenes that were held for him, one after
  // the other. Stops if he comes back. Waits with a scene whose enemies fight near him, and acquires it again if they
  // do so before it is unloaded.
  Task<> Release();

  void OnCreated() override;
  void OnDestroyed() override;
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  bool ContainsFromAbove(Vec3 position) const;
  Acquisition AcquireIf(bool isInside);
  Task<> AcquireForHero();

  AssetReferenceScene _mainScene;
  std::vector<AssetReferenceScene> _additionalScenes;
  std::string _log;  // the trigger's name in analytics

  bool _heroIsInside = false;
  std::vector<AssetReferenceScene> _heldForHero;
};
