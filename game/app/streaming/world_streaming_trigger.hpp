// A volume that holds scenes of the world while the hero is inside.
#pragma once
#include <string>
#include <vector>

#include "engine/math/bounds.hpp"
#include "engine/scene/component.hpp"
#include "game/app/streaming/world_streamer.hpp"

// Its object has the volume: one collider that is a trigger. Let those of neighbours overlap, so that the next area is
// there before the hero sees it.
class WorldStreamingTrigger : public Component {
 public:
  static constexpr std::string_view RootScene = "_Triggers_Start";
  using Acquisition = Task<Ptr<WorldStreamer::SceneHandler>>;  // gives none where there was nothing to acquire

  static const std::vector<Ref<WorldStreamingTrigger>>& AllTriggers();
  // All that have the label "with:" and this address.
  static std::vector<AssetReferenceScene> ScenesWith(std::string_view main);
  std::vector<AssetReferenceScene> Scenes() const;  // the main one, the additional ones, and those with the main one

  bool Contains(Vec3 position) const;
  static bool IsTouching(const Bounds& bounds, const Collider& target);

  // Top-down, the height of the position doesn't count.
  Acquisition AcquireHandler(Vec3 position, bool use2dTopDownCoordinates);
  Acquisition AcquireHandler(Bounds bounds);

  // The acquisitions of all triggers, including triggers inside the scenes that these load. They end when all is
  // loaded.
  static Acquisition AcquireHandlers(Vec3 position, bool use2dTopDownCoordinates = false);
  static Acquisition AcquireHandlers(Bounds bounds);

  Task<> Release();  // with the streamer's delay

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
  std::string _log;  // its name in analytics

  bool _heroIsInside = false;
  std::vector<AssetReferenceScene> _heldForHero;
};
