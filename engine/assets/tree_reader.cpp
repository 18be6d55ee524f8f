#include "engine/assets/tree_reader.hpp"

#include <fmt/format.h>

#include <charconv>
#include <cstring>

#include "engine/assets/content_reader.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/scene.hpp"

namespace {
struct Member {
  std::string_view Name;
  JsonKind Kind;
  std::string_view Expected;
};
constexpr Member ObjectMembers[]{
    {"id", JsonKind::Text, "a text"},           {"name", JsonKind::Text, "a text"},
    {"layer", JsonKind::Text, "a name"},        {"active", JsonKind::Bool, "true or false"},
    {"template", JsonKind::Text, "an address"}, {"components", JsonKind::List, "a list"},
    {"children", JsonKind::List, "a list"},     {"$type", JsonKind::Text, "the class of a transform"},
};
constexpr Member ComponentMembers[]{{"$type", JsonKind::Text, "a class"},
                                    {"$enabled", JsonKind::Bool, "true or false"}};

// Members that place a root on the land: SceneReader::FindFootings reads them.
constexpr std::string_view FootingMembers[]{"at", "along", "strewn", "turn", "size", "level"};

bool Knows(std::span<const Member> members, std::string_view name, const JsonNode& value, DataReader& reader) {
  auto member = std::ranges::find(members, name, &Member::Name);
  if (member == members.end()) return false;
  DataReader::Step step(reader, name);
  if (value.Kind() != member->Kind) reader.Expected(member->Expected);
  return true;
}

const ComponentClass& TransformOf(const JsonNode& record, const SceneObject* parent, DataReader& reader) {
  if (auto name = record["$type"].Text()) {
    auto type = TypeInfo::Find(*name);
    if (type && type->IsTransform) return *type->Component;
    reader.Problem(fmt::format("has the unknown transform \"{}\"", *name));
  }
  return parent ? parent->Tf().Class() : ComponentClass::Of<Transform>();
}
}  // namespace

SceneObject& TreeReader::Build(const JsonNode& given, Scene* scene, Template* model) {
  JsonNode record = given;
  const bool outer = std::exchange(_bindsNames, ReplaceShortForm(record));
  SceneObject& root = BuildObject(record, nullptr, scene, model, "");
  _bindsNames = outer;
  return root;
}

bool TreeReader::ReplaceShortForm(JsonNode& record) {
  if (!ToFullForm || !record["ui"]) return false;
  record = _fullForms.emplace_back(ToFullForm(record, _reader)).Root();
  return true;
}

SceneObject& TreeReader::BuildObject(const JsonNode& record, SceneObject* parent, Scene* scene, Template* model,
                                     const std::string& prefix) {
  auto id = record["id"].Text();
  std::string inner = prefix;  // begins the ids of what this record contains
  bool isCopy = false;
  if (auto key = record["template"].Text())
    if (auto* named = _content.TemplateAt(*key, _reader)) {
      model = named;
      isCopy = true;
      inner += (id ? std::string(*id) : fmt::format("@{}", ++_unnamed)) + "/";
    }
  SceneObject& object = model ? Copy(*model, parent, scene, inner, record["components"] || record["children"])
                              : Make(record, parent, scene);
  if (id && !Ids.try_emplace(prefix + std::string(*id), NamedObject{&object, isCopy}).second)
    _reader.Problem(fmt::format("has two objects with the id \"{}\"", *id));
  BuildParts(object, record, inner);
  return object;
}

SceneObject& TreeReader::Copy(Template& model, SceneObject* parent, Scene* scene, const std::string& prefix,
                              bool hasMoreParts) {
  auto copy = std::make_unique<TreeCopy>(model.Root(), parent, scene);
  SceneObject& root = copy->Root();
  for (auto& [id, named] : model._ids)
    if (named.Object) Ids[prefix + id] = {copy->Of(*named.Object), named.IsCopy};
  _steps.push_back({.Copy = std::move(copy), .Model = &model, .HasMoreParts = hasMoreParts});
  return root;
}

SceneObject& TreeReader::Make(const JsonNode& record, SceneObject* parent, Scene* scene) {
  std::string name(record["name"].Text().value_or(record["id"].Text().value_or("Object")));
  auto& transform = TransformOf(record, parent, _reader);
  if (!scene) return SceneObject::MakeTemplate(std::move(name), transform, parent);
  return scene->Create(std::move(name), transform, parent ? &parent->Tf() : nullptr, true);
}

void TreeReader::LayOver(SceneObject& root, const JsonNode& record, const std::string* file) {
  if (!_steps.empty() && _steps.front().Copy) _steps.front().HasMoreParts = true;
  const std::string own = _reader.Source;
  _file = file;
  if (file) _reader.Source = *file;
  BuildParts(root, record, "");
  _reader.Source = own;
  _file = nullptr;
}

void TreeReader::BuildParts(SceneObject& object, const JsonNode& record, const std::string& prefix) {
  if (auto name = record["name"].Text()) object.Name = *name;
  if (auto active = record["active"].Bool()) object.SetActive(*active);
  _steps.push_back(
      {.Part = &object.Tf(), .Record = record, .Prefix = prefix, .BindsNames = _bindsNames, .File = _file});
  {
    std::string place = object.Path();
    DataReader::Step step(_reader, place);
    if (auto layer = record["layer"].Text()) {
      int index = Layers::Index(*layer);
      if (index < 0)
        _reader.Problem(fmt::format("has the unknown layer \"{}\"", *layer));
      else
        object.SetLayer(index);
    }
    BuildComponents(object, record["components"], prefix);
  }
  record["children"].Items([&](const JsonNode& child) { BuildChild(object, child, prefix); });
}

void TreeReader::BuildComponents(SceneObject& object, const JsonNode& records, const std::string& prefix) {
  std::vector<const ComponentClass*> seen;  // the second record of a class means the object's second component of it
  records.Items([&](const JsonNode& record) {
    auto name = record["$type"].Text().value_or("");
    auto type = TypeInfo::Find(name);
    if (!type || !type->Component || type->IsTransform) {
      _reader.Problem(fmt::format("has the unknown component \"{}\": no REGISTER_TYPE names it", name));
      return;
    }
    auto before = std::ranges::count(seen, type->Component);
    seen.push_back(type->Component);
    Component* part = nullptr;
    for (Component* one : object.Components())
      if (&one->Class() == type->Component && before-- == 0) part = one;
    if (!part) part = &object.Add(*type->Component);
    if (auto enabled = record["$enabled"].Bool()) part->SetEnabled(*enabled);
    _steps.push_back({.Part = part, .Record = record, .Prefix = prefix, .BindsNames = _bindsNames, .File = _file});
  });
}

void TreeReader::BuildChild(SceneObject& parent, const JsonNode& given, const std::string& prefix) {
  JsonNode record = given;
  const bool outer = _bindsNames;
  _bindsNames |= ReplaceShortForm(record);
  auto id = record["id"].Text();
  auto* named = id ? Named(*id, prefix) : nullptr;
  const bool isThere = named && named->Object && named->Object->Tf().IsUnder(parent.Tf());
  if (isThere && record["template"] && Ids.contains(prefix + std::string(*id)))
    Exchange(*named->Object, record, prefix);
  else if (isThere)
    BuildParts(*named->Object, record, named->IsCopy ? prefix + std::string(*id) + "/" : prefix);
  else
    BuildObject(record, &parent, parent.InScene().Get(), nullptr, prefix);
  _bindsNames = outer;
}

void TreeReader::Exchange(SceneObject& old, const JsonNode& record, const std::string& prefix) {
  const std::string id = prefix + std::string(*record["id"].Text());
  ObjectIds gone;
  for (auto& [key, named] : Ids)
    if (key == id || key.starts_with(id + "/")) gone.emplace(key, named);
  for (auto& [key, named] : gone) Ids.erase(key);

  // This step destroys the old object. It comes first, so that no field of the new one is filled with a part of it.
  const size_t step = _steps.size();
  SceneObject& parent = old.Tf().Parent()->Object();
  _steps.push_back({.Exchanged = &old, .ExchangedUnder = &parent});
  if (!old.InScene()) old.Tf().SetParent(nullptr);  // otherwise a template that extends this one would copy it too
  BuildObject(record, &parent, parent.InScene().Get(), nullptr, prefix);
  for (auto& [key, named] : gone) {
    const auto successor = Ids.find(key);
    if (!named.Object || successor == Ids.end()) continue;
    const SceneObject& object = *successor->second.Object;
    _steps[step].Successors.Add(*named.Object, object);
    for (Component* part : named.Object->Components())
      for (Component* other : object.Components())
        if (&part->Class() == &other->Class() && !_steps[step].Successors.Of(*part))
          _steps[step].Successors.Add(*part, *other);
  }
}

void TreeReader::DropExchanged() {
  const Step& step = _steps.front();
  Transform* top = &step.ExchangedUnder->Tf();
  while (top->Parent()) top = top->Parent();
  step.Exchanged->DestroyNow();
  top->Object().Walk([&](SceneObject& object) {
    for (Component* part : object.Components())
      for (auto& field : part->DescribedFields().All)
        VisitReferences(field.In(part), *field.Ops, [&](void* reference, const ValueOps& type) {
          if (!type.Hold) step.Successors.Translate(*static_cast<AnyRef*>(reference));
        });
  });
}

// Returns the nearest object with this id, first in the copy of a template, then in what contains the copy. Null if
// there is none.
const NamedObject* TreeReader::Named(std::string_view id, std::string prefix) const {
  for (;;) {
    if (auto found = Ids.find(prefix + std::string(id)); found != Ids.end()) return &found->second;
    if (prefix.empty()) return nullptr;
    prefix.pop_back();
    prefix.resize(prefix.rfind('/') + 1);
  }
}

bool TreeReader::ReadNextValues() {
  if (_steps.empty()) {
    for (auto& [where, field] : std::exchange(_toFillAgain, {}))
      if (where && field->Ops->Items(field->In(where.Get())).Count == 0)
        FillFromAround(*where, field->In(where.Get()), *field);
    _names.Bind(_reader);
    return false;
  }
  if (_steps.front().Copy)
    TakeCopiedValues();
  else if (_steps.front().Exchanged)
    DropExchanged();
  else
    ReadPart();
  _steps.pop_front();
  return true;
}

void TreeReader::TakeCopiedValues() {
  Step& step = _steps.front();
  _content.Finish(*step.Model);
  step.Copy->CopyValues();
  for (auto& [where, field] : step.Model->_filled) {
    Ref<Component> own = where ? step.Copy->Of(*where) : nullptr;
    if (!own) continue;
    Filled.push_back({own, field});
    if (!step.HasMoreParts) continue;
    field->Ops->Renew(field->In(own.Get()), 0);
    _toFillAgain.push_back(Filled.back());
  }
}

void TreeReader::ReadPart() {
  Component& part = *_steps.front().Part;
  const std::string own = _reader.Source;
  if (_steps.front().File) _reader.Source = *_steps.front().File;
  Finally back{[&] { _reader.Source = own; }};
  const bool isTransform = &part == &part.Tf();
  std::string place = part.Object().Path();
  if (!isTransform) place += " " + std::string(part.Class().Name);
  DataReader::Step step(_reader, place);
  auto members = isTransform ? std::span<const Member>(ObjectMembers) : ComponentMembers;
  const JsonNode& record = _steps.front().Record;
  const bool isOnLand = isTransform && !part.Tf().Parent() && part.Object().InScene() && StandsOnLand(record);
  _reader.ReadFields(&part, record, part.DescribedFields(), [&](std::string_view name, const JsonNode& value) {
    if (isOnLand && std::ranges::find(FootingMembers, name) != std::end(FootingMembers)) return true;
    return Knows(members, name, value, _reader);
  });
  if (_steps.front().BindsNames) _names.Add(part, _steps.front().Record);
  if (Records) Records->emplace_back(&part, record);
}

Entity* TreeReader::Find(std::string_view text, const TypeInfo& wanted, DataReader& reader) {
  if (!text.starts_with('#')) return _content.Find(text, wanted, reader);
  std::string_view id = text.substr(1);
  int which = 1;
  if (size_t colon = id.rfind(':'); colon != id.npos)
    if (std::from_chars(id.data() + colon + 1, id.data() + id.size(), which).ec == std::errc())
      id = id.substr(0, colon);
  auto* named = Named(id, _steps.front().Prefix);
  if (!named || !named->Object) {
    reader.Problem(fmt::format("leads to no object \"{}\"", text));
    return nullptr;
  }
  SceneObject& object = *named->Object;
  if (wanted.Cast(&object)) return &object;
  for (Component* component : object.Components())
    if (wanted.Cast(component) && --which == 0) return component;
  reader.Problem(fmt::format("leads to \"{}\", which has no {}", text, wanted.Name));
  return nullptr;
}

void TreeReader::Check(std::string_view text, const TypeInfo* wanted, DataReader& reader) {
  _content.Check(text, wanted, reader);
}

void TreeReader::FillIn(void* object, const FieldTable::Field& field, const JsonNode& record, DataReader& reader) {
  Component& part = *_steps.front().Part;
  if (field.Missing == Fill::Required) {
    // NameBinding fills a Ref later, or reports it. A Ptr stays null.
    if (_steps.front().BindsNames && object == &part && field.Ops->Kind == ValueKind::Reference) return;
    const bool isIdentity = field.Ops == &TypeOf<Guid>();
    if (isIdentity && !part.Object().InScene()) return;  // copies of a template each have their own
    References::FillIn(object, field, record, reader);
    if (isIdentity) MissingGuids.push_back({reader.Source, record, std::string(field.Name)});
    return;
  }
  if (FillFromAround(part, field.In(object), field)) {
    if (field.Ops->Items && object == &part) Filled.push_back({&part, &field});
  } else if (field.Missing == Fill::Self)
    reader.Problem("is missing, and its object has none that fits");
}

bool TreeReader::FillFromAround(Component& part, void* value, const FieldTable::Field& field) {
  const ValueOps& type = field.Ops->Items ? *field.Ops->Element : *field.Ops;
  const TypeInfo* wanted = type.Target ? *type.Target : nullptr;
  if (!wanted) return false;

  std::vector<AnyRef> found;
  auto look = [&](SceneObject& object) {
    auto take = [&](Entity& one) {
      if (void* as = wanted->Cast(&one)) found.push_back({uintptr_t(as), one.Id()});
    };
    take(object);
    for (Component* component : object.Components())
      if (component != &part) take(*component);
  };
  SceneObject& object = part.Object();
  switch (field.Missing) {
    case Fill::Self: look(object); break;
    case Fill::Child: object.Walk(look); break;
    case Fill::Parent:
      for (Transform* at = &object.Tf(); at && found.empty(); at = at->Parent()) look(at->Object());
      break;
    case Fill::Scene:
      if (auto scene = object.InScene()) {
        for (auto root : scene->Roots()) root->Walk(look);
      } else {
        Transform* top = &object.Tf();
        while (top->Parent()) top = top->Parent();
        top->Object().Walk(look);
      }
      break;
    default: break;
  }
  if (found.empty()) return false;
  if (!field.Ops->Items) {
    std::memcpy(value, &found[0], sizeof(AnyRef));
    return true;
  }
  field.Ops->Renew(value, found.size());
  std::memcpy(field.Ops->Items(value).First, found.data(), found.size() * sizeof(AnyRef));
  return true;
}
