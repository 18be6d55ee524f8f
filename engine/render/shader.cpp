/*
 * Holds the table of all shaders, which is built when it is first asked for and then only read. An
 * entry ties a shader's name to the file with its text, its place in the drawing order, the fixed
 * state of its passes and the default values of its properties. Several entries can share one file
 * and differ in queue, passes or defaults, as "lit" and "lit-transparent" do. Shaders::Find()
 * looks up an entry by name, and ShaderInfo::Find() then looks up a property in it.
 */
#include "engine/render/shader.hpp"

// Returns a pointer into the entry itself, so it lives as long as the entry. Null means that the
// shader doesn't have the property, which differs from a property whose default is an empty
// texture.
const PropertyValue* ShaderInfo::Find(Name property) const {
  for (auto& known : Properties)
    if (known.Label == property) return &known.Default;
  return nullptr;
}

namespace {
// Defaults that many entries share. NoTexture is a null pointer, not a missing value: the property
// is still known to the shader.
const PropertyValue White = Color::White, NoTexture = Ptr<Texture>(), WholePicture = Vec4{1, 1, 0, 0};

// The values in an entry follow the order of the fields in ShaderInfo: name, file, queue, passes,
// properties, JoinsShapes. A new field in the middle of that struct would shift them all.
std::vector<ShaderInfo> MakeShaders() {
  // See-through surfaces test the depth, so that nearer solid things hide them, but don't write
  // it, or they would cut holes into blended things that are drawn after them.
  constexpr ShaderPass Solid, SeeThrough{.Mix = Blend::Alpha, .WritesDepth = false},
      Light{.Mix = Blend::Add, .Shown = Sides::Both, .WritesDepth = false};
  // Passes the depth test only where something nearer has already been drawn, so it shows the
  // parts that are covered. The things that cover them must therefore have written their depth
  // before.
  constexpr ShaderPass Hidden{.Mix = Blend::Alpha, .Depth = DepthTest::Farther, .WritesDepth = false};
  constexpr ShaderPass Flat{.Mix = Blend::Alpha, .Shown = Sides::Both, .WritesDepth = false};
  // Without a depth test, only the order of drawing decides what is on top.
  constexpr ShaderPass OnScreen{
      .Mix = Blend::Alpha, .Shown = Sides::Both, .Depth = DepthTest::None, .WritesDepth = false};
  constexpr ShaderPass LightOnScreen{
      .Mix = Blend::Add, .Shown = Sides::Both, .Depth = DepthTest::None, .WritesDepth = false};
  // Without blending or a depth test, it replaces whatever is there.
  constexpr ShaderPass Copy{.Shown = Sides::Both, .Depth = DepthTest::None, .WritesDepth = false};
  // Gives a name to the bare "true" at the end of an entry. Entries that leave it out keep the
  // default, false.
  constexpr bool JoinsShapes = true;
  // Offsets from the named queues settle who draws first: "scenery" at 2050 comes after "lit" at
  // 2000, then "ground" at 2200 and "ground-cover" at 2210, which blends over it. As 2210 is below
  // FirstBlended (2500), "ground-cover" isn't sorted from back to front, although its pass blends.
  // Among the transparent ones, "water" (2900), "foam" (2910) and "footprint" (2950) come before
  // the rest at 3000. "foliage" can't join shapes, because its sway needs the height above each
  // mesh's own origin, which is lost once vertices are in world space.
  return {
      {"lit",
       "lit",
       DrawQueue::Geometry,
       {Solid},
       {{"_BaseColor", White},
        {"_BaseMap", NoTexture},
        {"_BaseMap_ST", WholePicture},
        {"_EmissionColor", Color::Black},
        {"_RimColor", Color{1, 1, 1, 0.35f}},
        {"_Smoothness", 0.f},
        {"_Coat", Color::Clear},
        {"_Haze", 1.f}},
       JoinsShapes},
      {"lit-transparent",
       "lit",
       DrawQueue::Transparent,
       {SeeThrough},
       {{"_BaseColor", White},
        {"_BaseMap", NoTexture},
        {"_BaseMap_ST", WholePicture},
        {"_EmissionColor", Color::Black},
        {"_RimColor", Color{1, 1, 1, 0.35f}},
        {"_Smoothness", 0.f},
        {"_Coat", Color::Clear},
        {"_Haze", 1.f}},
       JoinsShapes},
      {"foliage",
       "foliage",  // sways in the wind, more the higher it is above the mesh's origin
       DrawQueue::AlphaTest,
       {Solid},
       {{"_BaseColor", White}, {"_Sway", 0.05f}}},
      {"scenery",
       "scenery",
       DrawQueue::Geometry + 50,
       {Solid},
       {{"_BaseColor", White},
        {"_EmissionColor", Color::Black},
        {"_RimColor", Color{1, 1, 1, 0.35f}},
        {"_Haze", 1.f},
        {"_UnderLeaves", 0.f}},
       JoinsShapes},
      {"boulder",
       "boulder",
       DrawQueue::Geometry + 50,
       {Solid},
       {{"_BaseColor", White}, {"_EmissionColor", Color::Black}, {"_RimColor", Color{1, 1, 1, 0.35f}}, {"_Haze", 1.f}},
       JoinsShapes},
      {"flame", "flame", DrawQueue::Geometry, {Solid}, {{"_BaseColor", White}, {"_Foot", 0.f}, {"_Height", 1.f}}},
      {"foam", "foam", DrawQueue::Transparent - 90, {Flat}, {}, JoinsShapes},
      {"ground", "ground", DrawQueue::Geometry + 200, {Solid}, {}, JoinsShapes},  // late, since much of it is hidden
      {"ground-cover", "ground", DrawQueue::Geometry + 210, {SeeThrough}, {}, JoinsShapes},
      {"plants", "plants", DrawQueue::Geometry + 100, {{.Shown = Sides::Both}}, {}, JoinsShapes},
      {"unlit",
       "unlit",
       DrawQueue::Geometry,
       {Solid},
       {{"_BaseColor", White}, {"_BaseMap", NoTexture}, {"_BaseMap_ST", WholePicture}},
       JoinsShapes},
      {"unlit-on-top",
       "unlit",  // marks that nothing hides
       DrawQueue::Transparent + 100,
       {OnScreen},
       {{"_BaseColor", White}, {"_BaseMap", NoTexture}, {"_BaseMap_ST", WholePicture}}},
      {"silhouette",
       "unlit",  // both sides, without a depth test: what is drawn later covers it
       DrawQueue::Geometry,
       {Copy},
       {{"_BaseColor", White}, {"_BaseMap", NoTexture}, {"_BaseMap_ST", WholePicture}}},
      {"energy", "energy", DrawQueue::Transparent, {{.Mix = Blend::Alpha}}, {{"_BaseColor", White}, {"_alpha", 1.f}}},
      {"ghost",
       "ghost",
       DrawQueue::Transparent,
       {{.Mix = Blend::Alpha}},
       {{"_BaseColor", Color{0.6f, 0.8f, 1, 0.2f}},
        {"_RimColor", Color{0.7f, 0.9f, 1, 1}},
        {"_GhostEmission", Color{0.1f, 0.2f, 0.3f, 1}},
        {"_Smoothness", 0.f},
        {"_BaseMap", NoTexture}}},
      {"dissolve",
       "dissolve",  // vanishes bit by bit while _dissolve goes from 0 to 1
       DrawQueue::AlphaTest,
       {{.Shown = Sides::Both}},
       {{"_BaseColor", White}, {"_EmissionColor", Color{1, 0.45f, 0.1f, 1}}, {"_dissolve", 0.f}, {"_NoiseStep", 0.f}}},
      {"dome",
       "dome",
       DrawQueue::Transparent,
       {Flat},
       {{"_ShieldColor", Color{0.4f, 0.7f, 1, 1}},
        {"_FresnelColor2", Color{0.7f, 0.9f, 1, 1}},
        {"_IntersectionColor", White},
        {"_FresnelScale2", 1.f}}},  // multiplies its opacity
      {"glow",
       "glow",  // passes for visible and hidden parts, and both again for things that are drawn one by one
       DrawQueue::Transparent,
       {SeeThrough, Hidden, SeeThrough, Hidden},
       {{"_BaseColor", Color{1, 0.8f, 0.3f, 0.8f}}, {"_HiddenColor", Color{1, 0.7f, 0.2f, 0.35f}}},
       JoinsShapes},
      {"outline",
       "outline",  // the first pass marks the visible parts of a figure, the second draws the hidden ones
       DrawQueue::Transparent,
       {SeeThrough, Hidden},
       {{"_HiddenColor", White}}},
      {"water",
       "water",
       DrawQueue::Transparent - 100,
       {SeeThrough},
       {{"_BaseColor", Color::FromBytes(0x1c, 0x7f, 0x9e)},
        {"_ShallowColor", Color::FromBytes(0x58, 0xc4, 0xc0)},
        {"_WaveScale", 1.f},
        {"_Surf", 1.f},
        {"_Murk", 0.42f}},
       JoinsShapes},
      {"sky", "sky", DrawQueue::Background, {{.Shown = Sides::Both, .WritesDepth = false}}, {}},
      {"particle",
       "particle",
       DrawQueue::Transparent,
       {Flat},
       {{"_BaseColor", White}, {"_BaseMap", NoTexture}, {"_Softness", 0.f}}},
      {"particle-add",
       "particle",
       DrawQueue::Transparent,
       {Light},
       {{"_BaseColor", White}, {"_BaseMap", NoTexture}, {"_Softness", 0.f}}},
      {"footprint",
       "footprint",
       DrawQueue::Transparent - 50,
       {Flat},
       {{"_HeightMap", NoTexture},
        {"_Stain", 0.f},
        {"_Wet", 0.f},
        {"_ViewBias", 0.f},
        {"_Frames", 1.f},
        {"_BitsScale", Color{0.15f, 0.3f, 0, 0}}}},
      {"line",
       "line",
       DrawQueue::Transparent,
       {Flat},
       {{"_BaseColor", White}, {"_MainTex", NoTexture}, {"_MainTex_ST", WholePicture}}},
      {"grass",
       "grass",
       DrawQueue::AlphaTest,
       {{.Shown = Sides::Both}},
       {{"_Color", std::vector<Vec4>()}, {"_TilingAndOffset", std::vector<Vec4>()}, {"_BaseMap", NoTexture}}},
      {"mirror",
       "mirror",
       DrawQueue::Geometry,
       {Solid},
       {{"_BaseColor", White},
        {"_MirrorCube", NoTexture},
        {"_MirrorCube_HDR", Vec4{1, 1, 0, 0}},
        {"_UseMirrorCube", 0.f}}},
      {"ui", "ui", DrawQueue::Overlay, {OnScreen}, {{"_Color", White}, {"_MainTex", NoTexture}}},
      {"ui-add", "ui", DrawQueue::Overlay, {LightOnScreen}, {{"_Color", White}, {"_MainTex", NoTexture}}},
      {"map-tile", "map-tile", DrawQueue::Overlay, {OnScreen}, {{"_Color", White}, {"_MainTex", NoTexture}}},
      {"map-fog", "map-fog", DrawQueue::Overlay, {OnScreen}, {{"_MainTex", NoTexture}}},
      {"dungeon-map",
       "dungeon-map",
       DrawQueue::Overlay,
       {OnScreen},
       {{"_MainTex", NoTexture}, {"_EdgeColor", White}, {"_EdgeWidth", 4.f}}},
      {"dungeon-map-fog",
       "dungeon-map-fog",
       DrawQueue::Overlay,
       {OnScreen},
       {{"_MainTex", NoTexture}, {"_Bg", NoTexture}}},
      {"copy", "copy", DrawQueue::Overlay, {Copy}, {{"_Color", White}}},
      {"panorama", "panorama", DrawQueue::Overlay, {Copy}, {{"_ToSide", Mat4()}}},
      {"smooth", "smooth", DrawQueue::Overlay, {Copy}, {}},
      {"blur", "blur", DrawQueue::Overlay, {Copy}, {{"_Color", White}, {"_Radius", 1.f}}},
  };
}
}  // namespace

// Made on the first call and never freed, so pointers and spans into it stay valid until the
// program ends, even while other static objects are being destroyed.
std::span<const ShaderInfo> Shaders::All() {
  static auto& all = *new std::vector<ShaderInfo>(MakeShaders());
  return all;
}

// Searches from the start, so of two entries with the same name the first would be found.
const ShaderInfo* Shaders::Find(Name shader) {
  for (auto& info : All())
    if (info.Label == shader) return &info;
  return nullptr;
}
