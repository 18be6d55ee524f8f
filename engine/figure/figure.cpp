#include "engine/figure/figure.hpp"

#include <fmt/format.h>

#include "engine/assets/content_reader.hpp"
#include "engine/data/types.hpp"
#include "engine/figure/figure_tree.hpp"

REGISTER_TYPE(Figure);

std::string Figure::Derive(const JsonNode& record, Template* base, ContentReader& content, DataReader& reader) {
  if (auto* figure = As<Figure>(base))
    _text = figure->_text;
  else if (base)
    reader.Problem("can only extend a figure");
  if (record["without"]) LeaveOut(record["without"], reader);
  auto isReadElsewhere = [](std::string_view name, const JsonNode&) {
    return ContentReader::IsHeader(name) || name == "root" || name == "without";
  };
  reader.ReadFields(&_text, record, OpsFor<FigureText>::Value.FieldsOf(&_text), isReadElsewhere);
  CheckBlendShapes(reader);

  const FigureBones bones(_text.Bones, reader);
  std::vector<FigureSkin> skins;
  for (const std::string& id : SkinIds()) {
    FigureSkin skin(id, _text, bones, reader);
    if (skin.Shape->Positions.empty()) continue;
    content.AddDerived(fmt::format("{}-{}{}Mesh", Address(), id, id.empty() ? "" : "-"), skin.Shape, *this, reader);
    skins.push_back(std::move(skin));
  }
  return FigureTree(_text, bones, skins).Json();
}

void Figure::LeaveOut(const JsonNode& labels, DataReader& reader) {
  std::vector<std::string> unwanted;
  reader.Read(unwanted, labels);
  for (const std::string& label : unwanted) {
    size_t count = 0;
    for (BoneText& bone : _text.Bones.All)
      count += std::erase_if(bone.Parts, [&](const PartText& part) { return part.Label == label; });
    if (count == 0) reader.Problem(fmt::format("has no part \"{}\" to do without", label));
  }
}

std::vector<std::string> Figure::SkinIds() const {
  std::vector<std::string> ids;
  for (const BoneText& bone : _text.Bones.All)
    for (const PartText& part : bone.Parts)
      if (std::ranges::count(ids, part.Skin) == 0) ids.push_back(part.Skin);
  return ids;
}

void Figure::CheckBlendShapes(DataReader& reader) const {
  for (const auto& [label, shape] : _text.Shapes.All)
    for (const std::string& name : shape.Parts) {
      auto hasIt = [&](const BoneText& bone) {
        return bone.Id == name || std::ranges::count(bone.Parts, name, &PartText::Label) > 0;
      };
      if (std::ranges::none_of(_text.Bones.All, hasIt))
        reader.Problem(fmt::format("has no part \"{}\" for the shape \"{}\"", name, label.Text()));
    }
}
