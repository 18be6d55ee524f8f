/*
 * Writes a figure as nested JSON in a single pass, all of it from the constructor; Json then hands
 * the text over. The root object gets the body plan and the unnamed skin, and below it
 * WriteBonesOn nests every bone in its parent with its renderer and ragdoll parts. The helpers
 * append to one shared writer, so each must close what it opens and the order of calls is the
 * order of the output. Sizes that the JSON needs, such as reach and collider boxes, are measured
 * from the vertices in the rest pose.
 */
#include "engine/figure/figure_tree.hpp"

namespace {
constexpr float ThinnestBody = 0.1f;  // metres along each axis
constexpr float BodyShare = 0.85f;    // of the box around its parts, since they are rounder than a box
}  // namespace

FigureTree::FigureTree(const FigureText& text, const FigureBones& bones, std::span<const FigureSkin> skins)
    : _text(text), _bones(bones), _skins(skins) {
  _json.BeginObject().Name("id").Value("body").Name("components").BeginList();
  WriteBodyPlan();
  WriteRenderer("");
  _json.EndList().Name("children").BeginList();
  // Bones without a parent have -1 as their Parent, so this starts at the top of the tree.
  WriteBonesOn(-1);
  // The unnamed skin is on the root and skins named after a bone are on that bone. Each of the
  // others gets an object of its own here.
  for (const FigureSkin& skin : skins) {
    if (skin.Id.empty() || bones.Find(skin.Id) >= 0) continue;
    _json.BeginObject().Name("id").Value(skin.Id).Name("components").BeginList();
    WriteRenderer(skin.Id);
    _json.EndList().EndObject();
  }
  _json.EndList().EndObject();
}

void FigureTree::WriteReference(int bone) { _json.Value("#" + _bones.All[size_t(bone)].Id); }

void FigureTree::WriteVector(std::string_view name, Vec3 vector) {
  _json.Name(name).BeginList().Value(vector.X).Value(vector.Y).Value(vector.Z).EndList();
}

// Writes the direct children of the parent and calls itself for each, which closes a child's
// subtree before the next sibling begins.
void FigureTree::WriteBonesOn(int parent) {
  for (int i = 0; i < int(_bones.All.size()); ++i) {
    const FigureBone& bone = _bones.All[size_t(i)];
    if (bone.Parent != parent) continue;
    // A mass alone isn't enough: without a ragdoll layer the figure gets no bodies, colliders or
    // joints.
    const bool isBody = bone.IsBody() && !_text.RagdollLayer.empty();
    _json.BeginObject().Name("id").Value(bone.Id);
    WriteVector("position", bone.Local.Position);
    if (bone.Local.Rotation != Quat::Identity) WriteVector("rotation", bone.Local.Rotation.ToEuler());
    if (isBody) _json.Name("layer").Value(_text.RagdollLayer);
    _json.Name("components").BeginList();
    if (isBody) WriteRagdollBody(i);
    WriteRenderer(bone.Id);
    _json.EndList().Name("children").BeginList();
    WriteBonesOn(i);
    _json.EndList().EndObject();
  }
}

// Called for every object that could show a skin; writes nothing if no skin has this id.
void FigureTree::WriteRenderer(std::string_view skinId) {
  const auto skin = std::ranges::find(_skins, skinId, &FigureSkin::Id);
  if (skin == _skins.end()) return;
  _json.BeginObject().Name("$type").Value("SkinnedRenderer").Name("mesh").Value(skin->Shape->Address());
  _json.Name("reach").Value(ReachOf(*skin)).Name("rootBone");
  WriteReference(0);
  _json.Name("materials").BeginList();
  for (const std::string& material : _text.Materials) _json.Value(material);
  _json.EndList().Name("bones").BeginList();
  for (int bone : skin->Bones) WriteReference(bone);
  _json.EndList().EndObject();
}

// How far a vertex can get from the first bone, when all bones between them are stretched out.
float FigureTree::ReachOf(const FigureSkin& skin) const {
  // Needs parents to stand before their children in the list, since it looks up the parent's sum
  // while filling the vector. With bones of 1 and 0.5 in a row and a vertex 0.2 from the last, the
  // reach is 1.7, which no turning of the bones can exceed.
  std::vector<float> stretched;
  for (const FigureBone& bone : _bones.All)
    stretched.push_back(bone.Parent < 0 ? Distance(bone.Rest.Position, _bones.All[0].Rest.Position)
                                        : stretched[size_t(bone.Parent)] + Length(bone.Local.Position));
  float reach = 0;
  for (size_t vertex = 0; vertex < skin.Shape->Positions.size(); ++vertex) {
    const size_t bone = size_t(skin.BoneOfVertex(vertex));
    reach = std::max(reach, stretched[bone] + Distance(skin.Shape->Positions[vertex], _bones.All[bone].Rest.Position));
  }
  return reach;
}

void FigureTree::WriteBodyPlan() {
  const int count = int(_bones.All.size());
  _json.BeginObject().Name("$type").Value("BodyPlan").Name("bones").BeginList();
  // All bones in list order, because "first" in the legs and chains below is an index into this
  // list.
  for (int i = 0; i < count; ++i) WriteReference(i);

  _json.EndList().Name("legs").BeginList();
  for (int i = 0; i < count; ++i) {
    const FigureBone& bone = _bones.All[size_t(i)];
    // The pieces of a leg share one text, so only the first piece stands for the leg.
    if (bone.Piece > 0 || bone.Text->Leg.size() != 2) continue;
    // Alternates along the body and between the sides: right leg 1 and left leg 2 are in group 1,
    // left leg 1 and right leg 2 in group 0.
    _json.BeginObject().Name("first").Value(i).Name("group").Value((bone.Copy.Number + bone.Copy.IsLeft) % 2);
    _json.EndObject();
  }

  _json.EndList().Name("chains").BeginList();
  for (int i = 0; i < count; ++i) {
    const FigureBone& bone = _bones.All[size_t(i)];
    if (bone.Piece > 0 || bone.Text->Chain == 0) continue;
    _json.BeginObject().Name("name").Value(bone.Copy.NameFor(bone.Text->Id));
    _json.Name("first").Value(i).Name("links").Value(bone.Text->Chain).EndObject();
  }
  _json.EndList().EndObject();
}

// Returns the bone whose ragdoll body carries this one, or -1. No body carries a chain without a mass, such as a
// cape, or what hangs on it.
int FigureTree::BodyAbove(int bone) const {
  for (; bone >= 0; bone = _bones.All[size_t(bone)].Parent) {
    const FigureBone& one = _bones.All[size_t(bone)];
    if (one.IsBody()) return bone;
    // The foot or tip of a leg or chain with a mass passes this test and goes up to the piece
    // before it.
    if (one.Text->Chain > 0 && one.Text->Mass == 0) break;
  }
  return -1;
}

Bounds FigureTree::BoxOf(int body) const {
  const FigureBone& bone = _bones.All[size_t(body)];
  // Empty on purpose: WriteRagdollBody raises the size to ThinnestBody, which makes the tiny
  // collider of KeelsOver.
  if (_text.KeelsOver && bone.Text->Id.contains('*') && !bone.Copy.IsLeft) return {};
  std::vector<char> isCarried;
  // Worked out once per bone, so that the loop over the vertices only has to look it up.
  for (int i = 0; i < int(_bones.All.size()); ++i) isCarried.push_back(BodyAbove(i) == body);
  const Pose intoBone = Inverse(bone.Rest);
  Bounds box;
  // Extends the box to the next joint, even where no vertex lies. This relies on the pieces of a
  // leg or chain being neighbours in the list, and on the last piece having no body.
  if (bone.PieceCount() > 1) box = box.With((&bone + 1)->Local.Position);
  for (const FigureSkin& skin : _skins)
    for (size_t vertex = 0; vertex < skin.Shape->Positions.size(); ++vertex)
      if (isCarried[size_t(skin.BoneOfVertex(vertex))]) box = box.With(intoBone * skin.Shape->Positions[vertex]);
  return box;
}

// The body and its collider are disabled, and cost nothing, until the ragdoll is activated.
void FigureTree::WriteRagdollBody(int index) {
  const FigureBone& bone = _bones.All[size_t(index)];
  const Bounds box = BoxOf(index);
  _json.BeginObject().Name("$type").Value("RigidBody").Name("$enabled").Value(false).Name("isKinematic").Value(true);
  _json.Name("mass").Value(bone.Text->Mass).Name("angularDamping").Value(2).EndObject();

  _json.BeginObject().Name("$type").Value("BoxCollider").Name("$enabled").Value(false);
  WriteVector("center", box.Center());
  // A box of 0.4 by 0.05 becomes 0.34 by 0.1: first shrunk, then raised to the minimum on each
  // axis.
  WriteVector("size", Max(box.Size() * BodyShare, Vec3::One * ThinnestBody));
  _json.EndObject();

  // Unlike BodyAbove this also climbs past a chain without a mass, so that a body hanging on one
  // is still joined to something. The topmost body gets no joint.
  int above = bone.Parent;
  while (above >= 0 && !_bones.All[size_t(above)].IsBody()) above = _bones.All[size_t(above)].Parent;
  if (above < 0) return;
  _json.BeginObject().Name("$type").Value("BoneJoint").Name("connectedTo");
  WriteReference(above);
  // The axis points from the joint to the middle of the body. If that is within 2 cm of the joint,
  // the direction means little, and at zero there is none, so up is used.
  WriteVector("axis", Length(box.Center()) > 0.02f ? Normalized(box.Center()) : Vec3::Up);
  _json.Name("swing").Value(bone.Text->Swing).Name("twist").Value(bone.Text->Swing / 3).EndObject();
}
