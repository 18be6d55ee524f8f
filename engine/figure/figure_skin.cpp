#include "engine/figure/figure_skin.hpp"

#include <fmt/format.h>

#include "engine/assets/assets.hpp"
#include "engine/render/palette.hpp"

namespace {
Vec3 SideOf(BoneCopy copy) { return {copy.IsLeft ? -1.f : 1.f, 1, 1}; }

// The value at a share (0 to 1) of the way through the list, blended between its neighbours.
float Sampled(const std::vector<float>& values, float share) {
  const float place = share * float(values.size() - 1);
  const size_t before = size_t(place);
  return Lerp(values[before], values[std::min(before + 1, values.size() - 1)], place - float(before));
}
}  // namespace

FigureSkin::FigureSkin(std::string id, const FigureText& text, const FigureBones& bones, DataReader& reader)
    : Id(std::move(id)), Shape(Assets::Create<Mesh>(Id)), _text(text), _bones(bones), _reader(reader) {
  // The root's mesh lists all bones in order, so that its renderer can also show the mesh of another figure with the
  // same bones.
  for (int i = 0; Id.empty() && i < int(bones.All.size()); ++i) Bones.push_back(i);
  MeshBuilder builder(*Shape);
  for (int i = 0; i < int(bones.All.size()); ++i) {
    const FigureBone& bone = bones.All[size_t(i)];
    if (bone.Piece > 0) continue;
    for (const PartText& part : bone.Text->Parts) {
      if (part.Skin != Id) continue;
      AddCopies(builder, part, i, bone.Copy);
      if (part.Mirror) AddCopies(builder, part, i, {!bone.Copy.IsLeft, bone.Copy.Number});
    }
  }
  Shape->Skins.resize(Shape->Positions.size());
  for (int bone : Bones) Shape->BindPoses.push_back(Inverse(PlaceOf(bone)));
  for (const auto& [label, shape] : text.Shapes.All) AddBlendShape(label, shape);
  builder.Finish();
}

void FigureSkin::AddCopies(MeshBuilder& builder, const PartText& part, int bone, BoneCopy copy) {
  for (int i = 0; i < part.Repeat; ++i) {
    const float steps = float(i);
    const float size = LerpUnclamped(1, part.Taper, steps / float(std::max(part.Repeat - 1, 1)));
    const Mat4 fanned = Mat4::Placed({}, {}, SideOf(copy)) * Mat4::Placed({}, Quat::Euler(part.Fan * steps));
    const Placing placing{part, bone, copy,
                          fanned * Mat4::Placed(part.Body.At + part.Step * steps, part.Body.Turn, Vec3::One * size)};
    const size_t first = Shape->Positions.size();
    Add(builder, placing);
    _runs.push_back({placing, first, Shape->Positions.size()});
  }
}

void FigureSkin::Add(MeshBuilder& builder, const Placing& placing) {
  const PartText& part = placing.Part;
  const Mat4 place = PlaceOf(placing.Bone) * placing.InBone;
  builder.SubMesh = part.Body.SubMesh;
  if (part.Through.empty() && part.Thick.empty() && part.Sheet.empty()) {
    builder.Place = place;
    builder.Tint = ColorOf(part.Body.Paint);
    builder.Bone = SlotOf(placing.Bone);
    builder.AddForm(part.Body);
    return;
  }

  const bool isSheet = !part.Sheet.empty();
  const auto points = Placed(isSheet ? part.Sheet : part.Thick.empty() ? part.Through : RingsAlong(placing), placing);
  Facets facets(builder, points, part.Body.Shade);
  if (!part.Over.empty()) facets.Over = ColorOf(part.Over);
  if (!part.Under.empty()) facets.Under = ColorOf(part.Under);
  auto direction = [&](Vec3 inPart) { return Normalized(place.Direction(inPart)); };
  if (isSheet)
    facets.Sheet(part.Across);
  else
    facets.Tube(part.Body.Sides, direction(Vec3::Right), direction(Vec3::Forward), part.Axis.transform(direction));
}

std::vector<FacetPoint> FigureSkin::Placed(std::span<const PartPoint> points, const Placing& placing) {
  const PartText& part = placing.Part;
  const float size = Length(placing.InBone.Direction(Vec3::Up));
  int bone = placing.Bone;
  Color32 paint = ColorOf(part.Body.Paint);
  std::vector<FacetPoint> placed;
  for (const PartPoint& point : points) {
    if (!point.Paint.empty()) paint = ColorOf(point.Paint);
    if (!point.Bone.empty()) bone = _bones.Find(placing.Copy.NameFor(point.Bone));
    if (bone < 0) {
      _reader.Problem(fmt::format("has a part that goes on to \"{}\", which isn't there", point.Bone));
      return {};
    }
    const bool isBand = !part.Bands.empty() && placed.size() % 2 == 1;
    placed.push_back({PlaceOf(bone).Point(placing.InBone.Point(point.At)), SlotOf(bone),
                      isBand ? ColorOf(part.Bands) : paint, point.Size * size});
  }
  return placed;
}

// A chain has a ring in the middle of each link, which rounds its bends. A leg has one on each side of its knee.
std::vector<PartPoint> FigureSkin::RingsAlong(const Placing& placing) const {
  const FigureBone* first = &_bones.All[size_t(placing.Bone)];
  const BoneText& text = *first->Text;
  const bool isLeg = text.Leg.size() == 2;
  if (!isLeg && text.Chain == 0) {
    _reader.Problem(fmt::format("has \"thick\" on \"{}\", which is neither a leg nor a chain", text.Id));
    return {};
  }
  std::vector<PartPoint> rings;
  auto ring = [&](int piece, float share) {
    const float width = Sampled(placing.Part.Thick, (float(piece) + share) / float(first->PieceCount()));
    const Vec3 way = isLeg ? text.Leg[size_t(piece)] : text.Link;
    rings.push_back({.Bone = first[piece].Id, .At = way * share, .Size = {width, width * placing.Part.Depth}});
  };
  ring(0, 0);
  if (isLeg) {
    ring(0, 0.88f);
    ring(1, 0.1f);
    ring(1, 0.55f);
  }
  for (int link = 0; link < text.Chain; ++link) ring(link, 0.5f);
  ring(first->PieceCount() - 1, 1);
  return rings;
}

// Scales each vertex about the part's `at` in the bone that the vertex follows, along the axes of that bone.
void FigureSkin::AddBlendShape(Name label, const BlendShapeText& text) {
  std::vector<Vec3> moves(Shape->Positions.size());
  for (const auto& [placing, first, end] : _runs) {
    const std::string& carrier = _bones.All[size_t(placing.Bone)].Text->Id;
    if (std::ranges::count(text.Parts, placing.Part.Label) + std::ranges::count(text.Parts, carrier) == 0) continue;
    const Vec3 origin = placing.InBone.Point({});
    for (size_t vertex = first; vertex < end; ++vertex) {
      const Pose& bone = _bones.All[size_t(BoneOfVertex(vertex))].Rest;
      const Vec3 fromOrigin = Inverse(bone) * Shape->Positions[vertex] - origin;
      moves[vertex] = bone.Rotation * (fromOrigin * (text.Scale - Vec3::One) + text.Shift * SideOf(placing.Copy));
    }
  }
  Shape->BlendShapes.push_back({label, std::move(moves)});
}

Mat4 FigureSkin::PlaceOf(int bone) const {
  const Pose& rest = _bones.All[size_t(bone)].Rest;
  return Mat4::Placed(rest.Position, rest.Rotation);
}

int FigureSkin::SlotOf(int bone) {
  if (std::ranges::count(Bones, bone) == 0) Bones.push_back(bone);
  return int(std::ranges::find(Bones, bone) - Bones.begin());
}

Color32 FigureSkin::ColorOf(const std::string& paint) const {
  const std::string* own = _text.Paints.Find(Name(paint));
  const std::string& meant = own ? *own : paint;
  if (!Palette::Find(meant) && !Color::Parse(meant)) _reader.Problem(fmt::format("has no paint \"{}\"", meant));
  return Palette::Of(meant);
}
