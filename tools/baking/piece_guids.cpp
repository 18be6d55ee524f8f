#include "tools/baking/piece_guids.hpp"

#include "engine/assets/assets.hpp"
#include "engine/assets/content_reader.hpp"

namespace {
// Returns the record of a part: "torch/flame" is the flame in the copy that is called torch. If a part has no record
// yet, one is added.
Record& PartOf(Record& piece, std::string_view path) {
  const size_t slash = path.find('/');
  const std::string_view id = path.substr(0, slash);
  auto find = [&](this auto& self, Record& record) -> Record* {
    if (record.Find("children"))
      for (Record& child : record["children"].Items()) {
        if (auto* own = child.Find("id"); own && own->Text() == id) return &child;
        if (Record* deeper = self(child)) return deeper;
      }
    return nullptr;
  };
  Record* part = find(piece);
  if (!part) {
    Record added;
    added["id"] = id;
    part = &piece["children"].Items().emplace_back(std::move(added));
  }
  return slash == path.npos ? *part : PartOf(*part, path.substr(slash + 1));
}

Record& ComponentOf(Record& part, std::string_view type, int which) {
  auto& components = part["components"].Items();
  for (Record& component : components)
    if (component["$type"].Text() == type && which-- == 0) return component;
  for (; which >= 0; --which) components.emplace_back()["$type"] = type;
  return components.back();
}
}  // namespace

void PieceGuids::GiveTo(Record& piece) {
  Build(piece, [&](TreeReader& tree, SceneObject& built) { GiveTo(piece, tree, built); });
  Build(piece, [&](TreeReader& tree, SceneObject&) {  // by now all GUIDs are there, so any problem is reported
    _problems.insert(_problems.end(), tree.Problems().begin(), tree.Problems().end());
  });
}

void PieceGuids::Build(Record& piece, FunctionRef<void(TreeReader& tree, SceneObject& built)> use) const {
  auto scene = Make<Scene>("piece");
  Finally clear{[&] { scene->Clear(); }};
  ContentReader content(Detail::Index());
  TreeReader tree(content, fmt::format("{} {}", _block, piece["id"].Text()));
  const JsonDocument document(piece.Print());
  SceneObject& built = tree.Build(document.Root(), scene.Get());
  while (tree.ReadNextValues()) {}
  use(tree, built);
}

void PieceGuids::GiveTo(Record& piece, const TreeReader& tree, SceneObject& built) {
  const std::string root = piece["id"].Text();
  const std::string own = root + "/";
  // The root of a copied template may have two ids, one outside the template and one inside. The GUID is made from the
  // shorter path, unless the last baking made it from the other one: saves may already contain that GUID.
  auto pathOf = [&](const SceneObject& object, auto guidOf) -> std::optional<std::string> {
    if (&object == &built) return "";
    std::optional<std::string> path;
    for (auto& [id, named] : tree.Ids) {
      if (named.Object.Get() != &object) continue;
      const std::string other = id.starts_with(own) ? id.substr(own.size()) : id;
      if (_before.contains(guidOf(other).ToString())) return other;
      if (!path || other.size() < path->size()) path = other;
    }
    return path;
  };
  std::optional<Guid> first;  // components with `sharesGuid` get this one
  built.Walk([&](SceneObject& object) {
    std::map<const ComponentClass*, int> before;
    for (Component* component : object.Components()) {
      const int which = before[&component->Class()]++;
      const auto& fields = component->DescribedFields().All;
      const bool shares = std::ranges::any_of(fields, [&](auto& field) {
        return field.Name == "sharesGuid" && field.Ops == &TypeOf<bool>() &&
               *static_cast<const bool*>(field.In(component));
      });
      for (auto& field : fields) {
        if (field.Ops != &TypeOf<Guid>() || field.Missing != Fill::Required) continue;
        if (!static_cast<const Guid*>(field.In(component))->IsEmpty()) continue;
        auto guidOf = [&](std::string_view path) {
          return Guid::FromText(
              fmt::format("{}/{}/{}/{}:{}.{}", _block, root, path, component->Class().Name, which, field.Name));
        };
        const auto path = pathOf(object, guidOf);
        if (!path) {
          _problems.push_back(fmt::format("{} {}: {} needs an id, since its {} has a GUID", _block, root, object.Path(),
                                          component->Class().Name));
          continue;
        }
        Guid guid = guidOf(*path);
        if (shares && first) guid = *first;
        if (!first) first = guid;
        Record& part = path->empty() ? piece : PartOf(piece, *path);
        ComponentOf(part, component->Class().Name, which)[field.Name] = guid.ToString();
      }
    }
  });
}
