#include "game/world/markers/generic_map_indicator_point.hpp"

#include "engine/core/start_up.hpp"
#include "engine/data/checker.hpp"
#include "engine/render/sprite.hpp"
#include "engine/scene/scene.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/scheduler.hpp"
#include "game/world/markers/dungeon_map_pins.hpp"

REGISTER_TYPE(GenericMapIndicatorPoint);
REGISTER_TYPE(GenericMapIndicatorPointInfo);
REGISTER_TYPE(GenericMapIndicatorPointStateDeactivator);

namespace {
Table<std::string, Ref<GenericMapIndicatorPoint>> namedPoints;

void ForgetPoints() {
  namedPoints.Clear();
  DungeonMapPins::Indicators.clear();
  GenericMapIndicatorPoint::InstancesChanged.Clear();
}

void AnnouncePoints() {
  Scheduler::Schedule(
      "GenericMapIndicatorPoint", +[] { GenericMapIndicatorPoint::InstancesChanged.RaiseGuarded(); });
}
}  // namespace

START_UP(ResetStatics, &ForgetPoints);

const Table<std::string, Ref<GenericMapIndicatorPoint>>& GenericMapIndicatorPoint::Instances() { return namedPoints; }

Ref<GenericMapIndicatorPoint> GenericMapIndicatorPoint::Get(const std::string& name) {
  auto* point = namedPoints.Find(name);
  return point ? *point : nullptr;
}

bool GenericMapIndicatorPoint::IsIn(const Scene& scene, std::string_view name) {
  return std::ranges::any_of(scene.Roots(), [&](Ref<SceneObject> root) {
    return root->Name == name && root->Find<GenericMapIndicatorPoint>();
  });
}

Task<Ptr<Sprite>> GenericMapIndicatorPoint::IconProvider() { return _icon.LoadSafe(); }

bool GenericMapIndicatorPoint::IsVisible() const {
  IsVisibleValidation.Raise();
  return !_visibleOnlyWhenActivatorEnabled || (Activator.IsActive() && !Deactivator.IsActive());
}

std::vector<Ref<IMapIndicator>>& GenericMapIndicatorPoint::MapList() const {
  return _gameMode == GameMode::Story ? MapPins::Indicators : DungeonMapPins::Indicators;
}

void GenericMapIndicatorPoint::OnEnabled() {
  const std::string key = _useInstanceIdOfName ? std::to_string(Object().Id()) : Object().Name;
  if (namedPoints.Has(key)) {
    Log::Error(this, "[Map] there is a point called '{}' already", key);
    return;
  }
  _key = key;
  namedPoints.Add(key, this);
  MapList().push_back(this);
  AnnouncePoints();
}

void GenericMapIndicatorPoint::OnDisabled() {
  if (!_key) return;
  namedPoints.Remove(*std::exchange(_key, std::nullopt));
  std::erase(MapList(), Ref<IMapIndicator>(this));
  AnnouncePoints();
}

void GenericMapIndicatorPoint::Describe(Fields& f) {
  f("gameMode", _gameMode);
  f("icon", _icon);
  f("overlay", _overlay);
  f("radius", _radius);
  f("color", _color);
  f("visibleOnlyWhenActivatorEnabled", _visibleOnlyWhenActivatorEnabled);
  f("flags", _flags);
  f("useInstanceIdOfName", _useInstanceIdOfName);
}

void GenericMapIndicatorPoint::Validate(Checker& check) const {
  check.Expect(_visibleOnlyWhenActivatorEnabled || !Find<GenericMapIndicatorPointStateDeactivator>(),
               "has a GenericMapIndicatorPointStateDeactivator, which needs \"visibleOnlyWhenActivatorEnabled\"");
}

void GenericMapIndicatorPointInfo::OnCreated() {
  auto info = Make<GenericMapIndicatorPoint::InfoData>();
  info->Title = _name;
  info->Description = _desc;
  _indicator->InfoDataList.push_back(info);
}

void GenericMapIndicatorPointInfo::Describe(Fields& f) {
  f("indicator", _indicator, Fill::Self);
  f("name", _name);
  f("desc", _desc);
}

void GenericMapIndicatorPointStateDeactivator::OnCreated() {
  auto& state = Facade::Storage->CurrentCharacterStorage().Progress.ObjectStates[_stateGuid].State;
  state.ValueChanged.Add(this, [this](const auto& change) { Apply(change.NewValue); });
  Apply(state);
}

void GenericMapIndicatorPointStateDeactivator::Apply(bool state) const {
  if (state == _deactivateWhenState)
    _indicator->Deactivator.Activate(_stateGuid);
  else
    _indicator->Deactivator.TryDeactivate(_stateGuid);
}

void GenericMapIndicatorPointStateDeactivator::Describe(Fields& f) {
  f("indicator", _indicator, Fill::Self);
  f("stateGuid", _stateGuid, Fill::Required);
  f("deactivateWhenState", _deactivateWhenState);
}
