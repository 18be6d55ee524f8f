// A glow over chosen things: what the loot reveal uncovers and enemies that can be executed (both even behind walls),
// and the hero or his shield while some unique mechanics are active.
#pragma once
#include <cstdint>
#include <vector>

#include "engine/assets/late_content.hpp"
#include "engine/render/rendering.hpp"
#include "engine/render/skinned_renderer.hpp"

// The static functions register renderers, which glow until they are removed. Destroyed renderers are skipped.
class RevealGlowFeature : public Asset, public ReadAtStart {
 public:
  enum class Kind : uint8_t { Reveal, Execution, Aristeia, Fury };
  static constexpr int Kinds = 4, FirstRenderingLayer = 9;
  static constexpr uint32_t AllGlowLayers = 0xfu << FirstRenderingLayer;
  static constexpr uint32_t RenderingLayer(Kind kind) { return 1u << (FirstRenderingLayer + int(kind)); }

  static void Add(Ref<Renderer> renderer, Kind kind);
  static void Remove(Ref<Renderer> renderer, Kind kind);
  static void Clear(Kind kind);

  // For several owners that let the same thing glow at once: it stops when the last of them lets go (figure_glow.hpp).
  static void Hold(Ref<Renderer> renderer, Kind kind);
  static void LetGo(Ref<Renderer> renderer, Kind kind);

  static void ResetStatics();

  void OnLoaded() override;
  void Describe(Fields& f) override;

  // The passes of each material, in this order.
  enum Pass : uint8_t { VisiblePass, HiddenPass, EverythingVisiblePass, EverythingHiddenPass };

 private:
  void AddRenderPasses(Camera& camera, std::vector<OverridePass>& passes);

  struct Look {  // of one Kind
    Ptr<Material> Glow;
    LayerMask Layers = ::Layers::All;
    bool ThroughWalls = true;
  };
  Ptr<Material> _material, _executionMaterial, _aristeiaMaterial, _furyMaterial;
  LayerMask _layers = Layers::All, _aristeiaLayers = Layers::All, _furyLayers = Layers::All;
  bool _revealThroughWalls = true, _executionThroughWalls = true, _aristeiaThroughWalls = false,
       _furyThroughWalls = false;
};

// Added to the object of a registered renderer, with the layers that the glow gave it. Clones of the object have this
// component too, but don't glow until they are registered themselves: there OnCreated takes the layers off again.
class RevealGlowMark : public Component {
 public:
  uint32_t Layers = 0;
  void OnCreated() override;
  void Describe(Fields& f) override;
};
