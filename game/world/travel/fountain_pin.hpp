// The base of a fountain and of its fast-travel point. Both have the same GUID, the same saved state, and a pin on the
// map.
#pragma once
#include "engine/core/guid.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/core/observable_property.hpp"
#include "game/ui/kit/map_indicator.hpp"

class FountainPin : public Component, public IMapIndicator {
 public:
  const ::Guid& Guid() const { return _guid; }
  ObservableProperty<bool>& WasActivated() const;  // saved; an activated fountain stays a destination
  bool IsActive() const;                           // whether the hero comes back to this fountain

  MapIndicatorFlags Flags() const override { return MapIndicatorFlags::Fountain; }
  Task<Ptr<Sprite>> IconProvider() override;
  Vec3 WorldPosition() const override { return Tf().Position(); }
  LocString Title() const override;
  LocString Description() const override;
  LocString ActionLabel() const override;
  Callback<void()> Action() override;

  void Describe(Fields& f) override { f("guid", _guid); }  // a fast-travel point has the GUID of its fountain

 protected:
  ::Guid _guid;

 private:
  std::string ByState(std::string_view stem) const;
};
