#include "game/app/menu/ui_character_info.hpp"

#include "engine/camera/camera.hpp"
#include "engine/data/types.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/save/schema/storage.hpp"

REGISTER_TYPE(UICharacterInfo);

static void ShowMoney(Ref<SceneObject> line, Ref<UILocalizedLabel> label, const CurrencyAccount& account) {
  if (!line) return;
  label->SetText(account.Amount.Value().ToString());
  line->SetActive(account.Amount.Value() > 0);
}

void UICharacterInfo::Initialize(CharacterStorage& character, Ref<SceneObject> characterInstance,
                                 Callback<void()> onRebindRequest) {
  _character = &character;
  _characterCollider = characterInstance ? characterInstance->Find<SphereCollider>() : nullptr;
  RebindRequest = std::move(onRebindRequest);

  _bindings.clear();
  auto watch = [this](IObservableProperty<>& value) {
    _bindings.push_back(value.ValueChanged.Subscribe(this, [this](IObservableProperty<>&) { Refresh(); }));
  };
  watch(character.Progress.Player.Level.Experience);
  watch(character.Wallet[CurrencyType::Gold].Amount);
  watch(character.Wallet[CurrencyType::Crystal].Amount);
  Refresh();
}

void UICharacterInfo::Refresh() {
  const ExperienceLevel& level = _character->Progress.Player.Level;
  _level->Subscribe(LocString("Master", "player-level", level.Level(), level.MaxLevelInCurrentAscending()));
  ShowMoney(_goldContent, _gold, _character->Wallet[CurrencyType::Gold]);
  ShowMoney(_gemsContent, _gems, _character->Wallet[CurrencyType::Crystal]);
}

void UICharacterInfo::OnLateFrame() {
  const auto camera = Camera::Main();
  if (!_characterCollider || !camera) return;
  const Vec3 place = camera->ToScreen(_characterCollider->WorldBounds().Center());
  Tf().SetPosition({place.X, place.Y, 0});
}

void UICharacterInfo::Describe(Fields& f) {
  f("level", _level, Fill::Required);
  f("gold", _gold);
  f("goldContent", _goldContent);
  f("gems", _gems);
  f("gemsContent", _gemsContent);
}
