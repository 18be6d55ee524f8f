/*
 * Collects mesh parts in a record, writing of each part only the fields that differ from a plain
 * MeshPart.
 */
#include "tools/baking/mesh_text.hpp"

#include "engine/data/data_writer.hpp"
#include "tools/baking/scene_records.hpp"

MeshText::MeshText(std::string name) {
  _mesh["$type"] = "Mesh";
  _mesh["$name"] = name;
  _mesh["parts"].Items();
}

void MeshText::Add(const MeshPart& part) {
  const MeshPart plain;
  Record text;
  for (auto& field : TypeOf<MeshPart>().FieldsOf(&part).All) {
    DataWriter own, usual;
    own.Write(field.In(&part), *field.Ops);
    usual.Write(field.In(&plain), *field.Ops);
    // Comparing the written text works for fields of any type.
    if (own.Json.Text() != usual.Json.Text()) text[field.Name] = Record::Of(own.Json.Text());
  }
  _mesh["parts"].Items().push_back(std::move(text));
}

void MeshText::AddAll(const std::vector<MeshPart>& parts, Vec3 at, BlockTurn turn) {
  for (MeshPart part : parts) {
    // The part is turned around the origin first and moved afterwards; its own turn is applied
    // before that of the block.
    const Vec3 place = at + turn * part.At;
    part.At = {float(Tidy(place.X)), float(Tidy(place.Y)), float(Tidy(place.Z))};
    part.Turn = Quat::Euler(0, turn.Degrees(), 0) * part.Turn;
    Add(part);
  }
}
