#include "game/rendering/reveal_glow_feature.hpp"

#include <algorithm>

#include "engine/assets/assets.hpp"
#include "engine/camera/camera.hpp"
#include "engine/core/start_up.hpp"
#include "engine/render/mesh_renderer.hpp"

REGISTER_TYPE(RevealGlowFeature);
REGISTER_TYPE(RevealGlowMark);

namespace {
struct Owned {  // the glow layers that Add has given to a renderer
  Ref<Renderer> Whose;
  uint32_t Layers;
};
struct State {
  std::vector<Ref<Renderer>> Members[RevealGlowFeature::Kinds];
  // Members whose mask had every glow layer already. No layer tells them apart, so they are drawn one by one.
  std::vector<Ref<Renderer>> EverythingMembers[RevealGlowFeature::Kinds];
  std::vector<Ref<Renderer>> Holds[RevealGlowFeature::Kinds];  // one for each holder
  std::vector<Owned> OwnedLayers;
};
State& Glowing() {
  static auto& state = *new State;
  return state;
}

auto FindOwned(const Ref<Renderer>& renderer) {
  return std::ranges::find(Glowing().OwnedLayers, renderer, &Owned::Whose);
}

void Disown(const Ref<Renderer>& renderer, uint32_t layer) {
  auto owned = FindOwned(renderer);
  if (owned == Glowing().OwnedLayers.end() || !(owned->Layers & layer)) return;
  uint32_t left = owned->Layers &= ~layer;
  if (!left) Glowing().OwnedLayers.erase(owned);
  if (!renderer) return;
  renderer->RenderingLayers &= ~layer;
  if (auto mark = renderer->Find<RevealGlowMark>()) mark->Layers = left;
}
}  // namespace

void RevealGlowFeature::Add(Ref<Renderer> renderer, Kind kind) {
  auto& state = Glowing();
  auto& members = state.Members[int(kind)];
  if (!renderer || std::ranges::find(members, renderer) != members.end()) return;
  members.push_back(renderer);
  if ((renderer->RenderingLayers & AllGlowLayers) == AllGlowLayers) {
    state.EverythingMembers[int(kind)].push_back(renderer);
    return;
  }
  uint32_t layer = RenderingLayer(kind);
  if (renderer->RenderingLayers & layer) return;  // the renderer had this layer before the glow, and keeps it
  renderer->RenderingLayers |= layer;
  auto owned = FindOwned(renderer);
  if (owned == state.OwnedLayers.end()) owned = state.OwnedLayers.insert(owned, Owned{renderer, 0});
  owned->Layers |= layer;
  renderer->Object().FindOrAdd<RevealGlowMark>().Layers = owned->Layers;
}

void RevealGlowFeature::Remove(Ref<Renderer> renderer, Kind kind) {
  if (!std::erase(Glowing().Members[int(kind)], renderer)) return;
  std::erase(Glowing().EverythingMembers[int(kind)], renderer);
  Disown(renderer, RenderingLayer(kind));
}

void RevealGlowFeature::Clear(Kind kind) {
  for (auto& renderer : std::exchange(Glowing().Members[int(kind)], {})) Disown(renderer, RenderingLayer(kind));
  Glowing().EverythingMembers[int(kind)].clear();
}

void RevealGlowFeature::Hold(Ref<Renderer> renderer, Kind kind) {
  Glowing().Holds[int(kind)].push_back(renderer);
  Add(renderer, kind);
}

void RevealGlowFeature::LetGo(Ref<Renderer> renderer, Kind kind) {
  auto& holds = Glowing().Holds[int(kind)];
  const auto held = std::ranges::find(holds, renderer);
  if (held == holds.end()) return;
  holds.erase(held);
  if (std::ranges::find(holds, renderer) == holds.end()) Remove(renderer, kind);
}

void RevealGlowFeature::ResetStatics() {
  for (auto& owned : Glowing().OwnedLayers)
    if (owned.Whose) owned.Whose->RenderingLayers &= ~owned.Layers;
  Glowing() = {};
}
START_UP(ResetStatics, &RevealGlowFeature::ResetStatics);

void RevealGlowMark::OnCreated() {
  auto renderer = Find<Renderer>();
  if (!Layers || !renderer || FindOwned(renderer) != Glowing().OwnedLayers.end()) return;
  renderer->RenderingLayers &= ~std::exchange(Layers, 0);
}
void RevealGlowMark::Describe(Fields& f) { f("layers", Layers); }

void RevealGlowFeature::OnLoaded() { Render::PassesWanted.Add(this, &RevealGlowFeature::AddRenderPasses); }

void RevealGlowFeature::AddRenderPasses(Camera& camera, std::vector<OverridePass>& passes) {
  auto& state = Glowing();
  if (!camera.IsMain || std::ranges::all_of(state.Members, [](auto& members) { return members.empty(); })) return;
  Render::SetGlobal("_RevealGlowLayers", float(AllGlowLayers));
  const Look looks[Kinds]{{_material, _layers, _revealThroughWalls},
                          {_executionMaterial, _layers, _executionThroughWalls},
                          {_aristeiaMaterial, _aristeiaLayers, _aristeiaThroughWalls},
                          {_furyMaterial, _furyLayers, _furyThroughWalls}};
  for (int kind = 0; kind < Kinds; ++kind) {
    auto& look = looks[kind];
    if (!look.Glow || state.Members[kind].empty()) continue;
    OverridePass pass{.RenderingLayers = RenderingLayer(Kind(kind)),
                      .Layers = (camera.CullingMask & look.Layers).Bits,
                      .Look = look.Glow.Get()};
    auto add = [&](Pass all, Pass single) {
      pass.ShaderPass = all;
      pass.Only = nullptr;
      pass.ExceptAllOf = AllGlowLayers;
      passes.push_back(pass);
      pass.ExceptAllOf = 0;
      pass.ShaderPass = single;
      for (auto& renderer : state.EverythingMembers[kind])
        if (renderer && renderer->Running()) {
          pass.Only = renderer.Get();
          passes.push_back(pass);
        }
    };
    add(VisiblePass, EverythingVisiblePass);
    if (look.ThroughWalls) add(HiddenPass, EverythingHiddenPass);
  }
}

void RevealGlowFeature::Describe(Fields& f) {
  f("material", _material);
  f("executionMaterial", _executionMaterial);
  f("aristeiaMaterial", _aristeiaMaterial);
  f("furyMaterial", _furyMaterial);
  f("layers", _layers);
  f("aristeiaLayers", _aristeiaLayers);
  f("furyLayers", _furyLayers);
  f("revealThroughWalls", _revealThroughWalls);
  f("executionThroughWalls", _executionThroughWalls);
  f("aristeiaThroughWalls", _aristeiaThroughWalls);
  f("furyThroughWalls", _furyThroughWalls);
}
