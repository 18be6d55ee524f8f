// A picture that says where sprites are seen. It isn't seen itself.
#pragma once
#include "engine/render/renderer.hpp"
#include "engine/render/sprite.hpp"

enum class MaskInteraction : uint8_t { None, VisibleInsideMask, VisibleOutsideMask };

// For the sprites on its object and below that ask for it and lie in its plane. Their orders are its own or up to
// `Reach` above it.
class SpriteMask : public Renderer {
 public:
  Ptr<Sprite> Picture;
  int Reach = 0;
  int FrontOrder() const { return SortingOrder + Reach; }

  static void Apply(Renderer& sprite, MaskInteraction interaction);
  static bool Cuts(const PropertySet* values);  // what is drawn with them

  void OnEnabled() override {}
  void OnDisabled() override {}
  Bounds LocalBounds() const override;
  void Collect(SceneItems&) override {}
  void Describe(Fields& f) override;

 private:
  void Cut(Renderer& sprite, MaskInteraction interaction) const;
};
