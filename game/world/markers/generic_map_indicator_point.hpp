// A pin on the map that other code finds by its name, to show or hide it, or to give it texts.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/assets/asset_ref.hpp"
#include "engine/core/table.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/core/activation_stack.hpp"
#include "game/ui/kit/map_indicator.hpp"

class GenericMapIndicatorPoint : public Component, public IMapIndicator {
 public:
  enum class GameMode : uint8_t { Story, Dungeon };  // on which map it is

  struct InfoData : Shared {
    LocString Title, Description, ActionLabel;
    Callback<void()> Action;
  };

  static const Table<std::string, Ref<GenericMapIndicatorPoint>>& Instances();  // the enabled ones, by name
  static Ref<GenericMapIndicatorPoint> Get(const std::string& name);            // null if there is none
  // Whether the scene has a root object with this name and a pin, even if it is disabled.
  static bool IsIn(const Scene& scene, std::string_view name);
  static inline Event<> InstancesChanged;  // once in the next Phase::Update, however many pins came or went

  // These have an effect only on a pin with "visibleOnlyWhenActivatorEnabled".
  ActivationStack Activator, Deactivator;
  Event<> IsVisibleValidation;  // raised before these two are read, so that listeners can update them

  std::vector<Ptr<InfoData>> InfoDataList;  // the last one is shown

  MapIndicatorFlags Flags() const override { return _flags; }
  Task<Ptr<Sprite>> IconProvider() override;
  Vec3 WorldPosition() const override { return Tf().Position(); }
  ::Color Color() const override { return _color; }
  bool IsOverlay() const override { return _overlay; }
  bool IsVisible() const override;
  std::optional<float> AreaRadius() const override { return _radius; }
  LocString Title() const override { return Shown(&InfoData::Title); }
  LocString Description() const override { return Shown(&InfoData::Description); }
  LocString ActionLabel() const override { return Shown(&InfoData::ActionLabel); }
  Callback<void()> Action() override { return Shown(&InfoData::Action); }

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  template <class T> T Shown(T InfoData::*part) const {
    return InfoDataList.empty() ? T{} : (*InfoDataList.back()).*part;
  }
  std::vector<Ref<IMapIndicator>>& MapList() const;

  GameMode _gameMode = GameMode::Story;
  AssetRef<Sprite> _icon;
  std::optional<float> _radius;
  ::Color _color{1, 1, 1, 1};
  MapIndicatorFlags _flags = MapIndicatorFlags::None;
  bool _overlay = false, _visibleOnlyWhenActivatorEnabled = false;
  bool _useInstanceIdOfName = false;  // for pins that no code looks up, so that several can have the same name

  std::optional<std::string> _key;  // under which it is registered now
};

// Gives a pin its default texts. A quest can replace them.
class GenericMapIndicatorPointInfo : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<GenericMapIndicatorPoint> _indicator;
  LocString _name, _desc;
};

// Hides a pin while the saved flag of some object has a certain value.
class GenericMapIndicatorPointStateDeactivator : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void Apply(bool state) const;

  Ref<GenericMapIndicatorPoint> _indicator;
  std::string _stateGuid;
  bool _deactivateWhenState = false;
};
