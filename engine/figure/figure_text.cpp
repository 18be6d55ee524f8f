/*
 * Connects the structs of a figure with their JSON. The Describe methods pair each key with a
 * member, while ReadValue and WriteValue handle the two types that have another shape in JSON: a
 * point is a mixed list, and the bones are an object keyed by name. Reading bones edits the list
 * that is already there, so a second text can change, extend or remove what a first one gave.
 */
#include "engine/figure/figure_text.hpp"

void PartText::Describe(Fields& f) {
  Body.Describe(f);
  f("through", Through);
  f("axis", Axis);
  f("thick", Thick);
  f("depth", Depth);
  f("sheet", Sheet);
  f("across", Across);
  f("over", Over);
  f("under", Under);
  f("bands", Bands);
  f("mirror", Mirror);
  f("repeat", Repeat);
  f("step", Step);
  f("fan", Fan);
  f("taper", Taper);
  f("label", Label);
  f("skin", Skin);
}

// Id is absent here, since it is the key under which BonesText stores the bone.
void BoneText::Describe(Fields& f) {
  f("on", On);
  f("at", At);
  f("turn", Turn);
  f("repeat", Repeat);
  f("step", Step);
  f("fan", Fan);
  f("leg", Leg);
  f("chain", Chain);
  f("link", Link);
  f("mass", Mass);
  f("swing", Swing);
  f("parts", Parts);
  f("more", More);
}

void BlendShapeText::Describe(Fields& f) {
  f("parts", Parts);
  f("scale", Scale);
  f("shift", Shift);
}

void FigureText::Describe(Fields& f) {
  f("bones", Bones);
  f("paints", Paints);
  f("shapes", Shapes);
  f("materials", Materials);
  f("ragdollLayer", RagdollLayer);
  f("keelsOver", KeelsOver);
}

void ReadValue(PartPoint& to, const JsonNode& from, DataReader& reader) {
  to = {};
  std::vector<float> numbers;
  // A text before the first number is the bone, a later one the paint. ["Hand", 0, 1, 0, 0.2]
  // gives the bone "Hand" and four numbers.
  reader.ReadItems(from, [&](size_t, const JsonNode& item) {
    if (item.Text())
      reader.Read(numbers.empty() ? to.Bone : to.Paint, item);
    else
      reader.Read(numbers.emplace_back(), item);
  });
  if (numbers.size() < 3 || numbers.size() > 5) {
    reader.Expected("like [\"Bone\", x, y, z, width, depth, \"paint\"]");
    return;
  }
  to.At = {numbers[0], numbers[1], numbers[2]};
  // With four numbers back() is the width again, so 0.2 alone gives 0.2 by 0.2.
  if (numbers.size() > 3) to.Size = {numbers[3], numbers.back()};
}

void WriteValue(const PartPoint& from, DataWriter& writer) {
  writer.Json.BeginList().Value(from.Bone);
  for (float number : {from.At.X, from.At.Y, from.At.Z, from.Size.X, from.Size.Y}) writer.Json.Value(number);
  writer.Json.Value(from.Paint).EndList();
}

namespace {
// The id is a copy because the recursive call passes a string from inside the vector, which
// erasing overwrites.
void RemoveBone(std::vector<BoneText>& bones, const std::string id) {
  std::erase_if(bones, [&](const BoneText& bone) { return bone.Id == id; });
  // Searches from the start each time, as the removal invalidates the iterator.
  for (auto child = std::ranges::find(bones, id, &BoneText::On); child != bones.end();
       child = std::ranges::find(bones, id, &BoneText::On))
    RemoveBone(bones, child->Id);
}
}  // namespace

void ReadValue(BonesText& to, const JsonNode& from, DataReader& reader) {
  if (from.Kind() != JsonKind::Object) {
    reader.Expected("an object");
    return;
  }
  from.Members([&](std::string_view name, const JsonNode& value) {
    if (name == "$comment") return;
    DataReader::Step step(reader, name);
    const auto known = std::ranges::find(to.All, name, &BoneText::Id);
    if (value.IsNull()) {
      if (known == to.All.end()) reader.Problem("isn't there to be taken away");
      RemoveBone(to.All, std::string(name));
      return;
    }
    BoneText& bone = known == to.All.end() ? to.All.emplace_back(std::string(name)) : *known;
    reader.Read(bone, value);
    // Done after the whole bone is read, so the order of both keys doesn't matter. More is left
    // empty, or the next reading of this bone would append the same parts again.
    for (PartText& part : std::exchange(bone.More, {})) bone.Parts.push_back(std::move(part));
  });
}

void WriteValue(const BonesText& from, DataWriter& writer) {
  writer.Json.BeginObject();
  for (const BoneText& bone : from.All) {
    writer.Json.Name(bone.Id);
    writer.Write(bone);
  }
  writer.Json.EndObject();
}
