// The card of a hero in the menu: his level, his money, and a menu by which he can be deleted.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"

class SphereCollider;
class UILocalizedLabel;
class UiButton;
struct CharacterStorage;

class UICharacterInfo : public Component {
 public:
  // With a model, the card follows its sphere on the screen. It takes the place of what was bound before.
  // The callback comes when the hero has been deleted, and his slot holds a new one.
  void Initialize(CharacterStorage& character, Ref<SceneObject> characterInstance = nullptr,
                  Callback<void()> onRebindRequest = nullptr);

  bool TryCloseOptions();  // false if they aren't open

  void OnCreated() override;
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  void Follow();
  void Refresh();
  Task<> ToggleManageOptions();
  Task<> Delete();

  Ref<UILocalizedLabel> _level, _gold, _gems;
  Ref<SceneObject> _goldContent, _gemsContent, _manageOptions, _unreadable;
  Ref<UiButton> _manage, _delete;  // the card in the question has none

  Ref<CharacterStorage> _character;
  Ref<SphereCollider> _characterCollider;
  Callback<void()> _onRebindRequest;
  std::vector<Subscription> _bindings;
};
