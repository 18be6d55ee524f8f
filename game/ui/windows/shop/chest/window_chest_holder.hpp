// The stage of the chest's window: a scene of its own, far from the world, with a camera and a place for the chest.
#pragma once
#include <string>

#include "engine/scene/component.hpp"
#include "game/save/schema/economy/wallet.hpp"

class Camera;
class IInventoryItem;
class Texture;
class UIChest;

// The stage is animated even while the game is paused.
class Window_ChestHolder : public Component {
 public:
  Task<Ref<UIChest>> Initialize(std::string chest);  // puts this template on the stage, in place of the previous one
  Ptr<Texture> ShowIn(Vec2 pictureSize);             // returns the texture that the camera draws into from now on

  // Lets a copy of the reward spring from the chest, only to be looked at: the hero already has the reward.
  void ShowReward(const Ptr<IInventoryItem>& reward);

  void Describe(Fields& f) override;

 private:
  Task<> ThrowItem(Ptr<IInventoryItem> item);
  Task<> ThrowCoins(CurrencyAmount money);
  Vec3 Mouth() const;
  Vec3 NextLanding();

  Ref<Camera> _camera;
  Ref<Transform> _chestPosition;
  int _thrown = 0;
};
