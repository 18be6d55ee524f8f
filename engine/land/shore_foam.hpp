// Settings for a band of foam along the sea's shore, on the object that shows it. Only Width, InsideLand and Lift have
// an effect.
#pragma once
#include "engine/render/renderer.hpp"

class ShoreFoam : public Component {
 public:
  static constexpr LayerMask DefaultGroundLayers{1u << 0 | 1u << 30};

  std::string FoamId;
  std::vector<Ref<Renderer>> Waters;  // that it was made for; unused
  LayerMask GroundLayers = DefaultGroundLayers;
  float Width = 1;           // of the whole band
  float InsideLand = 0.25f;  // the share of it that lies under the land
  float Simplify = 0.05f;    // metres that it may stray from the true shore; unused
  float Lift = 0.02f;        // above the water

  float Inside() const { return Width * InsideLand; }
  float Outside() const { return Width - Inside(); }
  void CopySettingsFrom(const ShoreFoam& other);  // everything except the id and the waters

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;
};
