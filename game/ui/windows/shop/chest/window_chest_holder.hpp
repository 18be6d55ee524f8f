// The stage of the chest's window: a scene of its own, far from the world, with a camera and a place for the chest.
#pragma once
#include <string>

#include "engine/scene/component.hpp"
#include "game/save/schema/economy/wallet.hpp"

class Camera;
class IInventoryItem;
class Texture;
class UIChest;

// It is lit and moves while the game is paused.
class Window_ChestHolder : public Component {
 public:
  Task<Ref<UIChest>> Initialize(std::string chest);  // puts this template on the stage, in place of what is there
  Ptr<Texture> ShowIn(Vec2 pictureSize);             // what the camera sees from now on

  // Lets it spring from the chest. The hero has it already, so this is only to be looked at.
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
