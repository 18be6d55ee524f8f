// The ground of a boss: while the hero stands on it, the boss's banner shows, his music plays, and the hero can't be
// revived.
#pragma once
#include <vector>

#include "engine/assets/asset_ref.hpp"
#include "engine/scene/scene_object.hpp"

class AI;
class IBossOverlayData;
class Player;
class SingleMusicContainer;

// One boss may have several such areas. Banner and music fade out 1.5 s after the hero has left the last of them.
class BossAreaTrigger : public Component {
 public:
  Ref<AI> Boss;  // if he is spawned, code sets this before it activates the object

  static void Initialize();  // forgets all areas, and fades out the music without that delay

  void OnFirstFrame() override;
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  void OnDisabled() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  void UpdateOverlay();
  void Present(IBossOverlayData& boss);
  void SwitchOff();
  Ref<IBossOverlayData> OverlayData() const;

  static void CancelHide();
  static void HideWithDelay();
  static Task<> HideAsync(CancelToken token);

  Ref<SceneObject> _bossObject;  // its IBossOverlayData fills the banner if `Boss` is null
  Ptr<SingleMusicContainer> _bossMusic;
  std::vector<Ref<Player>> _playersInside;
  Subscription _death;
};
