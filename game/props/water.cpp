#include "game/props/water.hpp"

#include "engine/data/checker.hpp"
#include "engine/physics/rigid_body.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/props/water_buoyancy.hpp"
#include "game/props/water_object.hpp"

REGISTER_TYPE(Water);
REGISTER_TYPE(WaterExcluder);

namespace {
void CheckVolume(const Component& volume, std::string_view layer, Checker& check) {
  check.Expect(volume.Object().Layer() == Layers::Index(layer), fmt::format("belongs on the layer \"{}\"", layer));
  for (const auto collider : volume.FindAll<Collider>())
    check.Expect(collider->IsTrigger(), "has a collider that is no trigger");
}

Ref<RigidBody> LooseBodyOf(const Collider& collider) {
  const Ref<RigidBody> body = collider.Body();
  return body && !body->IsKinematic() ? body : nullptr;
}
}  // namespace

float Water::Surface() const { return Tf().Position().Y; }
void Water::Roll(Vec3 position) const { Splash(position, "AudioEffect-character-roll-in-water"); }
void Water::Land(Vec3 position) const { Splash(position, "AudioEffect-character-fall-or-land-into-water"); }
void Water::Validate(Checker& check) const { CheckVolume(*this, "Water", check); }

void Water::Splash(Vec3 position, std::string sound) const {
  Assets::Spawn("WaterSplash", Place::At({position.X, Surface(), position.Z})).Detach();
  SoundManager::PlaySfx(std::move(sound), position).Detach();
}

void Water::OnTriggerEnter(Collider& other) {
  if (!Running()) return;
  const Wader wader{&other, other.FindAll<IWaterObject>(), LooseBodyOf(other)};
  for (const auto object : wader.Objects) AddUnique(object->CurrentWater, Ref<Water>(this));
  for (const auto object : wader.Objects) object->SoakInWater();
  if (std::ranges::find(_waders, wader.Collider, &Wader::Collider) == _waders.end()) {
    _waders.push_back(wader);
    if (wader.Body) WaterBuoyancy::Register(*wader.Body, *this);
  }
  if (other.IsTrigger() && other.FindAbove<ISplashesInWater>())
    Splash(other.Tf().Position(), "AudioEffect-character-weapon-hit-water");
}

void Water::OnTriggerExit(Collider& other) {
  LetGo([&](const Wader& wader) { return wader.Collider.Get() == &other; });
}

// A collider that is switched off, destroyed or warped away may cause no OnTriggerExit.
void Water::OnFixedStep() {
  if (_waders.empty() || std::exchange(_checkedFrame, Time::Frame()) == Time::Frame()) return;
  if (_volumes.empty()) _volumes = FindAll<Collider>();
  _volumeBounds.clear();
  for (const auto volume : _volumes)
    if (volume && volume->Enabled()) _volumeBounds.push_back(volume->WorldBounds());
  LetGo([this](const Wader& wader) { return HasLeft(wader); });
  for (Wader& wader : _waders) FollowBody(wader);
}

// A body in the water may become kinematic, or loose again. The water lifts it only while it is loose.
void Water::FollowBody(Wader& wader) {
  const Ref<RigidBody> loose = LooseBodyOf(*wader.Collider);
  if (loose == wader.Body) return;
  if (wader.Body) WaterBuoyancy::UnRegister(*wader.Body);
  if (loose) WaterBuoyancy::Register(*loose, *this);
  wader.Body = loose;
}

bool Water::HasLeft(const Wader& wader) const {
  if (!wader.Collider || !wader.Collider->Running()) return true;
  const Bounds box = wader.Collider->WorldBounds();
  return std::ranges::none_of(_volumeBounds, [&](const Bounds& volume) { return volume.Touches(box); });
}

void Water::OnDisabled() {
  LetGo([](const Wader&) { return true; });
}

void Water::LetGo(FunctionRef<bool(const Wader&)> which) {
  for (size_t i = _waders.size(); i-- > 0;) {
    if (!which(_waders[i])) continue;
    const Wader gone = std::move(_waders[i]);
    _waders.erase(_waders.begin() + ptrdiff_t(i));
    for (const auto object : gone.Objects) {
      // The hero has two colliders, and is in the water as long as one of them is.
      auto isHis = [&](const Wader& other) { return Contains(other.Objects, object); };
      if (object && std::ranges::none_of(_waders, isHis)) std::erase(object->CurrentWater, Ref<Water>(this));
    }
    if (gone.Body) WaterBuoyancy::UnRegister(*gone.Body);
  }
}

// An excluder that is switched off or unloaded causes no OnTriggerExit, and stays in the list.
bool WaterExcluder::KeepsDry(const IWaterExcludeObject& object) {
  return std::ranges::any_of(object.CurrentExcluders, [](auto drySpot) { return drySpot && drySpot->Running(); });
}

void WaterExcluder::Validate(Checker& check) const { CheckVolume(*this, "WaterExcluder", check); }

void WaterExcluder::OnTriggerEnter(Collider& other) {
  for (const auto object : other.FindAll<IWaterExcludeObject>())
    AddUnique(object->CurrentExcluders, Ref<WaterExcluder>(this));
  if (const auto body = LooseBodyOf(other)) WaterBuoyancy::ExcludeObject(*body);
}

void WaterExcluder::OnTriggerExit(Collider& other) {
  for (const auto object : other.FindAll<IWaterExcludeObject>())
    std::erase(object->CurrentExcluders, Ref<WaterExcluder>(this));
  if (const auto body = LooseBodyOf(other)) WaterBuoyancy::ReleaseExcludedObject(*body);
}
