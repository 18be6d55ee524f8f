// A picture that limits where sprites are visible. It isn't drawn itself.
#pragma once
#include "engine/render/renderer.hpp"
#include "engine/render/sprite.hpp"

enum class MaskInteraction : uint8_t { None, VisibleInsideMask, VisibleOutsideMask };

// It applies to sprites on and below its object, unless their MaskInteraction is None. They should lie in its plane.
// Their SortingOrder must be the mask's own or at most `Reach` higher.
class SpriteMask : public Renderer {
 public:
  Ptr<Sprite> Picture;
  int Reach = 0;
  int FrontOrder() const { return SortingOrder + Reach; }

  static void Apply(Renderer& sprite, MaskInteraction interaction);
  static bool Cuts(const PropertySet* values);  // whether a mask cuts what is drawn with these values

  void OnEnabled() override {}
  void OnDisabled() override {}
  Bounds LocalBounds() const override;
  void Collect(SceneItems&) override {}
  void Describe(Fields& f) override;

 private:
  void Cut(Renderer& sprite, MaskInteraction interaction) const;
};
