// The card of a hero in the menu: his level and his money.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"

class SphereCollider;
class UILocalizedLabel;
struct CharacterStorage;

class UICharacterInfo : public Component {
 public:
  // With a model, the card follows its sphere on the screen. It takes the place of what was bound before.
  void Initialize(CharacterStorage& character, Ref<SceneObject> characterInstance = nullptr,
                  Callback<void()> onRebindRequest = nullptr);

  Callback<void()> RebindRequest;  // for whoever empties the slot: the menu makes its heroes anew

  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  void Refresh();

  Ref<UILocalizedLabel> _level, _gold, _gems;
  Ref<SceneObject> _goldContent, _gemsContent;

  Ref<CharacterStorage> _character;
  Ref<SphereCollider> _characterCollider;
  std::vector<Subscription> _bindings;
};
