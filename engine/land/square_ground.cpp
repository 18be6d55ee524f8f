#include "engine/land/square_ground.hpp"

#include "engine/assets/assets.hpp"
#include "engine/assets/frame_share.hpp"
#include "engine/core/workers.hpp"
#include "engine/data/checker.hpp"
#include "engine/land/ground_pieces.hpp"
#include "engine/land/shore_foam.hpp"
#include "engine/physics/mesh_collider.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/render_port.hpp"
#include "engine/scene/scene.hpp"

REGISTER_TYPE(SquareGround);

namespace {
std::vector<GroundPiece> MakePieces(const Landform& land, RectInt area, FoamBand foam, bool isSeen) {
  const GroundGrid grid(land, area);
  std::vector<GroundPiece> pieces;
  GroundPieces::AddColliders(grid, pieces);
  if (isSeen) {
    GroundPieces::AddLooks(grid, pieces);
    GroundPieces::AddPlants(grid, pieces);
    GroundPieces::AddFoam(grid, foam, pieces);
  }
  std::erase_if(pieces, [](auto& piece) { return piece.Indices.empty(); });
  constexpr bool IsConvex = false;
  for (GroundPiece& piece : pieces)
    if (piece.IsCollider())
      piece.Solid = std::make_shared<const CollisionMesh>(piece.Positions, piece.Indices, IsConvex);
  return pieces;
}

Ptr<Mesh> MeshOf(GroundPiece& piece) {
  auto mesh = Assets::Create<Mesh>("ground");
  mesh->Positions = std::move(piece.Positions);
  mesh->Normals = std::move(piece.Normals);
  mesh->Uvs = std::move(piece.Uvs);
  mesh->Colors = std::move(piece.Colors);
  mesh->Indices = std::move(piece.Indices);
  mesh->SubMeshes = {{0, uint32_t(mesh->Indices.size()), piece.ShadowIndices}};
  mesh->Changed();
  return mesh;
}

// Runs before all other preparations, since NavMesh::Prepare needs the ground.
const bool isAwaitedByLoaders = [] {
  Scenes::Preparations.insert(Scenes::Preparations.begin(), &SquareGround::Prepare);
  return true;
}();
}  // namespace

Task<> SquareGround::Prepare(Scene& scene) {
  for (auto root : scene.Roots())
    if (auto ground = root->Find<SquareGround>()) co_await ground->Build();
}

Task<> SquareGround::Build() {
  const auto land = Land::Current()->Form();
  const bool isSeen = !Render::Port().DeviceName().empty();  // no rule of the game needs what is only drawn
  const FoamBand foam{_foam->Inside(), _foam->Outside(), _foam->Lift};
  auto making = Workers::Run([land, area = _square->Cells(), foam, isSeen] {
    return std::make_shared<std::vector<GroundPiece>>(MakePieces(*land, area, foam, isSeen));
  });
  auto placing = Workers::Run([land, plan = _square->Plan()] { return plan.On(*land); });
  const auto pieces = co_await making;
  const auto groups = co_await placing;
  co_await Wait::To(Phase::Update, this);

  FrameShare share;
  for (GroundPiece& piece : *pieces) {
    Add(std::move(piece));
    if (share.IsSpent()) co_await share.Renew();
    if (!Alive()) co_return;
  }
  for (size_t i = 0; i < groups.size(); ++i)
    for (const PlacedCopy& copy : groups[i]) {
      const SceneObject& model = _square->Scenery[i].Of[size_t(copy.Kind)]->Root();
      const Quat turn = Quat::Euler(0, copy.Turn, 0);
      const Vec3 position = copy.Position + turn * (model.Tf().LocalPosition() * copy.Scale);
      Transform& made = Clone(model, Place::At(position, turn * model.Tf().LocalRotation(), &Tf())).Tf();
      made.SetLocalScale(model.Tf().LocalScale() * copy.Scale);
      if (share.IsSpent()) co_await share.Renew();
      if (!Alive()) co_return;
    }
}

void SquareGround::Add(GroundPiece piece) {
  const Ptr<Mesh> mesh = MeshOf(piece);
  auto show = [&](SceneObject& object, Ptr<Material> material) {
    auto& renderer = object.FindOrAdd<MeshRenderer>();
    renderer.SetShape(mesh);
    renderer.SetMaterial(std::move(material));
    renderer.Shadows = piece.ShadowIndices > 0 ? ShadowCasting::On : ShadowCasting::Off;
  };
  auto child = [&](std::string name) -> SceneObject& { return Object().InScene()->Create(std::move(name), &Tf()); };
  auto collide = [&](const Template& model) {
    Clone(model.Root(), Place::Under(Tf())).FindOrAdd<MeshCollider>().SetShape(mesh, piece.Solid);
  };
  switch (piece.Is) {
    using enum GroundPiece::Use;
    case Soil: show(child("soil"), _soil); break;
    case Covers: show(child("covers"), _covers); break;
    case Plants: show(child("plants"), _plants); break;
    case Water: show(child("water"), Assets::Load<Material>(piece.Address).Result()); break;
    case Foam: Clone(*_foam, Place::Under(Tf())).Find<MeshRenderer>()->SetShape(mesh); break;
    case Floor: collide(piece.Address.empty() ? *_floor : *Assets::Load<Template>(piece.Address).Result()); break;
    case Wilds: collide(*_wilds); break;
    case Border: collide(*_border); break;
  }
}

void SquareGround::Describe(Fields& f) {
  f("square", _square);
  f("soil", _soil, Fill::Required);
  f("covers", _covers, Fill::Required);
  f("plants", _plants, Fill::Required);
  f("floor", _floor, Fill::Required);
  f("wilds", _wilds, Fill::Required);
  f("border", _border, Fill::Required);
  f("foam", _foam, Fill::Required);
}

void SquareGround::Validate(Checker& check) const { check.Expect(_square || !Object().InScene(), "names no square"); }
