// The ground of a boss: while the hero stands on it, banner and music tell of the fight, and nobody revives him there.
#pragma once
#include <vector>

#include "engine/assets/asset_ref.hpp"
#include "engine/scene/scene_object.hpp"

class AI;
class IBossOverlayData;
class Player;
class SingleMusicContainer;

// Several may serve one boss. Banner and music go away a moment after the hero has left the last of them.
class BossAreaTrigger : public Component {
 public:
  Ref<AI> Boss;  // set by whoever has spawned him, before this is switched on

  static void Initialize();  // forgets all volumes, and ends at once what was due to end

  void OnFirstFrame() override;
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  void UpdateOverlay();
  void Present(IBossOverlayData& boss);
  void SwitchOff();
  Ref<IBossOverlayData> OverlayData() const;

  static void CancelHide();
  static void HideWithDelay();
  static Task<> HideAsync(CancelToken token);

  Ref<SceneObject> _bossObject;  // has the data for the banner, if there is no `Boss`
  Ptr<SingleMusicContainer> _bossMusic;
  std::vector<Ref<Player>> _playersInside;
  Subscription _death;
};
