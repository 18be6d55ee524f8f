// A glow over chosen things, also behind walls: what the loot reveal uncovers, enemies that can be executed, and those
// that unique mechanics highlight.
#pragma once
#include <cstdint>
#include <vector>

#include "engine/assets/late_content.hpp"
#include "engine/render/rendering.hpp"
#include "engine/render/skinned_renderer.hpp"

// Registration belongs to the class. A renderer stays registered until it is removed; a dead one is skipped.
class RevealGlowFeature : public Asset, public ReadAtStart {
 public:
  enum class Kind : uint8_t { Reveal, Execution, Aristeia, Fury };
  static constexpr int Kinds = 4, FirstRenderingLayer = 9;
  static constexpr uint32_t AllGlowLayers = 0xfu << FirstRenderingLayer;
  static constexpr uint32_t RenderingLayer(Kind kind) { return 1u << (FirstRenderingLayer + int(kind)); }

  static void Add(Ref<Renderer> renderer, Kind kind);
  static void Remove(Ref<Renderer> renderer, Kind kind);
  static void Clear(Kind kind);

  // For those who let the same thing glow at once: it goes out when the last of them lets go (figure_glow.hpp).
  static void Hold(Ref<Renderer> renderer, Kind kind);
  static void LetGo(Ref<Renderer> renderer, Kind kind);

  static void ResetStatics();

  void OnLoaded() override;
  void Describe(Fields& f) override;

  // The passes of each material, in this order.
  enum Pass : uint8_t { VisiblePass, HiddenPass, EverythingVisiblePass, EverythingHiddenPass };

 private:
  void AddRenderPasses(Camera& camera, std::vector<OverridePass>& passes);

  struct Look {  // of a kind
    Ptr<Material> Glow;
    LayerMask Layers = ::Layers::All;
    bool ThroughWalls = true;
  };
  Ptr<Material> _material, _executionMaterial, _aristeiaMaterial, _furyMaterial;
  LayerMask _layers = Layers::All, _aristeiaLayers = Layers::All, _furyLayers = Layers::All;
  bool _revealThroughWalls = true, _executionThroughWalls = true, _aristeiaThroughWalls = false,
       _furyThroughWalls = false;
};

// On the object of a registered renderer: the layers that the glow gave it. It travels with copies, which don't glow
// unless they are registered themselves, and gives them back when it wakes there.
class RevealGlowMark : public Component {
 public:
  uint32_t Layers = 0;
  void OnCreated() override;
  void Describe(Fields& f) override;
};
