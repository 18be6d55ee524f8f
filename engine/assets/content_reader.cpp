/*
 * Turns the JSON records of a content folder into assets in stages. List parses the files, makes
 * the still empty objects and enters them in the index; Build gives templates their objects,
 * Finish reads the values, and TellLoaded runs Prepare and OnLoaded. ReadFolder takes the whole
 * folder through these stages, while a late reader does so for what Read or Want puts into the
 * current batch, and finishing one asset can request others. The Progress of a record keeps a
 * stage from running twice and ends circles.
 */
#include "engine/assets/content_reader.hpp"

#include <fmt/format.h>

#include "engine/assets/derived_asset.hpp"
#include "engine/assets/late_content.hpp"
#include "engine/assets/prepared_asset.hpp"
#include "engine/core/jobs.hpp"
#include "engine/core/strict.hpp"
#include "engine/data/counterparts.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/project_settings.hpp"

// A file directly in the content folder has no '/' in its relative path and is skipped, like
// "project.json", which List opens by itself.
static bool IsRead(std::string_view file) {
#if !DEVTOOLS
  if (file.starts_with("devtools/")) return false;  // its classes are left out of this build
#endif
  return file.ends_with(".json") && file.contains('/') && !file.starts_with("strings/");
}

// Calls work(i) on all threads, and returns what each call threw.
template <class F> static std::vector<std::exception_ptr> SideBySide(size_t count, F work) {
  // One slot per call, so two threads never write to the same element. A null slot means that the
  // call succeeded.
  std::vector<std::exception_ptr> failures(count);
  Jobs::For(int(count), 8, [&](int i) {
    try {
      work(size_t(i));
    } catch (...) { failures[size_t(i)] = std::current_exception(); }
  }).Wait();
  return failures;
}

bool ContentReader::IsHeader(std::string_view name) {
  for (auto known : {"$type", "$name", "$address", "$labels", "$id", "$extends", "$adds", "$file", "$comment"})
    if (name == known) return true;
  return false;
}

void ContentReader::Take(std::vector<std::string>& problems) {
  Problems.insert(Problems.end(), problems.begin(), problems.end());
  problems.clear();
}

void ContentReader::ReadFolder(const std::filesystem::path& folder) {
  List(folder);
  ReadRest();
}

void ContentReader::OpenLate(const std::filesystem::path& folder) {
  // Set before anything is read, since Want and EntriesOf choose their path by it.
  _isLate = true;
  List(folder);
  for (auto& record : _records)
    if (As<ReadAtStart>(record.Entry->Object.Get())) Read(*record.Entry);
}

void ContentReader::List(const std::filesystem::path& folder) {
  _index.Folder = folder;
  if (!std::filesystem::is_directory(folder))
    throw std::runtime_error(fmt::format("There is no content folder \"{}\".", folder.string()));
  auto problems = ProjectSettings::Open(folder / "project.json");  // first, since other files name its layers
  Take(problems);
  std::vector<std::string> files;
  for (auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    std::string file = entry.path().lexically_relative(folder).generic_string();
    if (IsRead(file)) files.push_back(std::move(file));
  }
  std::ranges::sort(files);  // so that the order is the same on every machine
  // Only the parsing is parallel. The records are added on this thread in the sorted order of the
  // files.
  std::vector<std::unique_ptr<JsonDocument>> read(files.size());
  const auto failures = SideBySide(
      files.size(), [&](size_t i) { read[i] = std::make_unique<JsonDocument>(JsonDocument::Load(folder / files[i])); });
  // The try is inside the loop: a file that can't be parsed is reported by name, and the next one
  // is still read.
  for (size_t i = 0; i < files.size(); ++i) try {
      if (failures[i]) std::rethrow_exception(failures[i]);
      JsonNode root = _documents.emplace_back(std::move(*read[i])).Root();
      if (root.Kind() == JsonKind::List) {
        size_t index = 0;
        root.Items([&](const JsonNode& record) { AddRecord(record, files[i], index++); });
      } else
        AddRecord(root, files[i], 0);
    } catch (const std::exception& error) { Problems.push_back(files[i] + " " + error.what()); }

  // Waits for the last file, since an addition may come before its asset, and since records keep
  // pointers into _additions, which must not grow after this.
  HandOutAdditions();
}

void ContentReader::ReadRest() {
  // Two loops, because a value may refer to a component of another template, whose objects must
  // exist by then.
  for (auto& record : _records) Build(record);
  for (auto& record : _records) Finish(record);
  // Both loops have passed over all records, so Build and Finish return at once from now on and
  // read no node again.
  if (!KeepsDocuments) {  // meshes and pictures are made next, and reuse the memory
    _documents.clear();
    _derivedTrees.clear();
  }
  ReadWanted();
}

void ContentReader::Read(const AssetEntry& entry) {
  if (Record* record = RecordOf(entry)) {
    TakeOver(*record);
    _batch->Wanted.push_back(record);
  }
  ReadWanted();
}

void ContentReader::ReadWanted() {
  // Finishing an asset can request more, so this goes on until the list is empty. Only then does
  // OnLoaded run.
  while (ReadNext()) {}
  TellLoaded();
}

bool ContentReader::ReadNext() {
  if (_batch->Wanted.empty()) return false;
  Record& next = *_batch->Wanted.back();
  // Removed before Build and Finish, which may append to the same list. `next` stays valid, since
  // it refers to the record and not to the list's element.
  _batch->Wanted.pop_back();
  Build(next);
  Finish(next);
  return true;
}

void ContentReader::BeginAhead(std::string_view key) {
  // Restores the usual batch on every way out, since Want and Finish add to whatever _batch points
  // to.
  const Finally back{[&] { _batch = &_asked; }};
  _batch = &_ahead;
  for (auto* entry : EntriesOf(key)) Want(*entry);
}

bool ContentReader::ReadNextAhead() {
  const Finally back{[&] { _batch = &_asked; }};
  _batch = &_ahead;
  // Reads one asset per call. When none is left, the last call runs OnLoaded for what has been
  // read and returns false.
  if (ReadNext()) return true;
  TellLoaded();
  return false;
}

// If this asset was read ahead, moves everything that is being read ahead into the present batch: whatever needs the
// asset also needs all that it refers to.
void ContentReader::TakeOver(const Record& record) {
  // IsAhead holds from Finish until TellLoaded, so an asset that has been through both moves
  // nothing.
  if (!record.IsAhead || _batch == &_ahead) return;
  for (auto list : {&Batch::Wanted, &Batch::Finished}) {
    auto& to = _batch->*list;
    to.insert(to.end(), (_ahead.*list).begin(), (_ahead.*list).end());
    (_ahead.*list).clear();
  }
}

// Requests an asset. A template's objects are made at once, since the reference may mean one of its components.
void ContentReader::Want(AssetEntry& entry) {
  // A reader without records of its own leaves the reading to LateContent.
  if (ReadsScene()) LateContent::Read(entry);
  Record* record = _isLate ? RecordOf(entry) : nullptr;
  if (!record) return;
  TakeOver(*record);
  // Ends circles: an asset whose values are being read isn't queued again. One that is merely
  // listed or built may be queued twice, but Finish reads it once.
  if (record->Progress >= Record::Reading) return;
  _batch->Wanted.push_back(record);
  Build(*record);
}

// Returns the assets with this key. A DerivedTree makes further assets when it is read, and they are named after it:
// the figure "Satyr-Figure" makes "Satyr-Figure-Mesh".
const std::vector<AssetEntry*>& ContentReader::EntriesOf(std::string_view key) {
  if (ReadsScene()) return LateContent::Find(key);
  // Cuts the key at its last '-' until something is found: for "Satyr-Figure-Mesh" `end` goes from
  // 17 to 12 and "Satyr-Figure" is tried, then to 5 for "Satyr". Requesting a DerivedTree builds
  // it, and the loop ends once that has registered the key.
  for (size_t end = key.size(); _isLate && _index.Find(key).empty() && end > 0;) {
    end = key.substr(0, end).rfind('-');
    if (end == key.npos) break;
    for (auto* source : _index.Find(key.substr(0, end)))
      if (As<DerivedTree>(source->Object.Get())) Want(*source);
  }
  return _index.Find(key);
}

void ContentReader::TellLoaded() {
  // Takes the list away first, so that assets finished during OnLoaded go into a new list and not
  // into the one being walked.
  auto finished = std::exchange(_batch->Finished, {});
  if (finished.empty()) return;
  for (Record* record : finished) record->IsAhead = false;
  std::ranges::sort(finished, {}, [](const Record* record) { return record->Entry->Order; });
  // Prepare runs side by side, then OnLoaded one after the other on this thread, by Order and not
  // by time of request. What Prepare threw is rethrown in place of that asset's OnLoaded.
  const auto failures = SideBySide(finished.size(), [&](size_t i) {
    if (auto* prepared = As<PreparedAsset>(finished[i]->Entry->Object.Get())) prepared->Prepare();
  });
  for (size_t i = 0; i < finished.size(); ++i) {
    Asset& asset = *finished[i]->Entry->Object;
    Guarded(&asset, [&] {
      if (failures[i]) std::rethrow_exception(failures[i]);
      asset.OnLoaded();
    });
  }
}

void ContentReader::HandOutAdditions() {
  for (auto& addition : _additions) {
    DataReader reader(addition.File);
    Record* record = nullptr;
    // Find also goes by other keys, such as labels, but only the exact address counts here. A
    // scene has no record, so adding to one is reported too.
    for (auto* entry : _index.Find(addition.To))
      if (entry->Address == addition.To) record = RecordOf(*entry);
    if (record)
      record->Additions.push_back(&addition);
    else
      reader.Problem(fmt::format("adds to \"{}\", which isn't there", addition.To));
    Take(reader.Problems);
  }
  for (const Record& record : _records)
    if (record.Additions.size() > 1) TellClashes(record);
}

// Reports values of the root's components that two "$adds" records set, since one would be lost silently. JSON objects
// get the members of both.
void ContentReader::TellClashes(const Record& record) {
  std::vector<std::pair<std::string, const Addition*>> all;
  for (const Addition* addition : record.Additions)
    addition->Node["root"]["components"].Items([&](const JsonNode& component) {
      component.Members([&](std::string_view name, const JsonNode& value) {
        if (name.starts_with('$') || value.Kind() == JsonKind::Object) return;
        // The key joins type and member, as "Door/Speed" for the member "Speed" of a component
        // with the "$type" "Door". Repeats within one addition aren't reported, and a third
        // addition is compared with the first.
        const std::string what = fmt::format("{}/{}", component["$type"].Text().value_or(""), name);
        const auto first = std::ranges::find(all, what, &decltype(all)::value_type::first);
        if (first == all.end())
          all.emplace_back(what, addition);
        else if (first->second != addition)
          Problems.push_back(
              fmt::format("{} sets {} of \"{}\", as {} does", addition->File, what, addition->To, first->second->File));
      });
    });
}

// Additions are only noted here. Other records are checked before the index changes, so one with a
// problem leaves no entry.
void ContentReader::AddRecord(const JsonNode& node, const std::string& file, size_t index) {
  if (auto to = node["$adds"].Text()) {
    _additions.push_back({.To = std::string(*to), .File = file, .Node = node});
    return;
  }
  AssetInfo info{.File = file, .IndexInFile = index};
  DataReader reader(file);
  auto header = [&](std::string_view name, auto& value) {
    DataReader::Step step(reader, name);
    if (auto member = node[name]) reader.Read(value, member);
  };
  header("$type", info.Type);
  header("$name", info.Name);
  header("$address", info.Address);
  header("$labels", info.Labels);
  header("$id", info.Id);
  const bool isScene = info.Type == "Scene";
  if (auto elsewhere = node["$file"].Text(); elsewhere && isScene) {
    info.File = *elsewhere;
    info.IndexInFile = 0;
  }
  // The order matters: the address falls back to the name, then the id to a Guid made from the
  // address. A record with just the "$name" "Door" gets the address "Door" and the Guid of that
  // text.
  if (info.Address.empty()) info.Address = info.Name;
  if (info.Id.IsEmpty()) info.Id = Guid::FromText(info.Address);
  auto type = TypeInfo::Find(info.Type);
  if (!reader.Problems.empty()) {
    Take(reader.Problems);
    return;
  }
  if (info.Name.empty())
    reader.Problem(fmt::format("has a record without \"$name\", the {}. one", index + 1));
  else if (!isScene && (!type || !type->Asset))
    reader.Problem(
        fmt::format("has \"{}\" of the unknown \"$type\": \"{}\": no REGISTER_TYPE names it", info.Name, info.Type));
  for (auto* other : _index.Find(info.Address))
    if (other->Address == info.Address)
      reader.Problem(fmt::format("has a second \"{}\", which is in {} already", info.Address, other->File));
  // An equal address is passed over, since the loop above has reported it already.
  for (auto* other : _index.Find(info.Id.ToString()))
    if (other->Address != info.Address)
      reader.Problem(
          fmt::format("gives \"{}\" the \"$id\" of \"{}\" in {}", info.Address, other->Address, other->File));
  if (!reader.Problems.empty()) {
    Take(reader.Problems);
    return;
  }

  AssetEntry& entry = _index.Add(std::move(info));
  if (isScene) return;
  // `type` can't be null here, as the checks above turn away records of unknown type. The object
  // has no values yet, but others can already refer to it.
  entry.Object = type->Asset->Make();
  AssetIndex::Identify(*entry.Object, entry.Name, entry.Address, entry.Id);
  _records.push_back({.Entry = &entry, .Node = node});
}

ContentReader::Record* ContentReader::RecordOf(const AssetEntry& entry) {
  // A binary search, so _records must be in rising Order. An entry without a record lands on a
  // neighbour: with records of Order 4 and 6, a scene of Order 5 finds 6, whose Entry differs, and
  // gives null.
  auto found = std::ranges::lower_bound(_records, entry.Order, {}, [](auto& record) { return record.Entry->Order; });
  return found != _records.end() && found->Entry == &entry ? &*found : nullptr;
}

Template* ContentReader::TemplateAt(std::string_view address, DataReader& reader) {
  for (auto* entry : _index.Find(address))
    if (auto model = entry->Object.As<Template>()) {
      Record* record = RecordOf(*entry);
      // Checked before Build, which would return silently for a half-made template. It happens
      // when a template contains or extends itself, even through others.
      if (record && record->Progress == Record::Building) {
        reader.Problem(fmt::format("has the template \"{}\" inside itself", address));
        return nullptr;
      }
      Want(*entry);
      // Want builds only for a late reader. Otherwise the template may come later in ReadRest's
      // first loop, and is built here ahead of its turn.
      if (record) Build(*record);
      return model.Get();
    }
  reader.Problem(fmt::format("has no template \"{}\"", address));
  return nullptr;
}

void ContentReader::Build(Record& record) {
  auto* made = As<Template>(record.Entry->Object.Get());
  // Other assets got their only object in AddRecord, and stay Listed until Finish.
  if (!made || record.Progress != Record::Listed) return;
  record.Progress = Record::Building;
  record.Tree = std::make_unique<TreeReader>(*this, record.Entry->File);
  DataReader reader(record.Entry->File);
  DataReader::Step step(reader, record.Entry->Name);
  auto base = record.Node["$extends"].Text();
  // The base is built before this tree, which needs it. Progress is Building by now, which lets
  // TemplateAt notice a circle.
  Template* model = base ? TemplateAt(*base, reader) : nullptr;
  if (auto* derived = As<DerivedTree>(made)) {
    made->_root = &BuildDerived(record, *derived, model, reader);
  } else {
    if (record.Node["root"].Kind() != JsonKind::Object && !model) reader.Problem("has no \"root\"");
    made->_root = &record.Tree->Build(record.Node["root"], nullptr, model);
    for (auto* addition : record.Additions)
      if (JsonNode more = addition->Node["root"]) record.Tree->LayOver(*made->_root, more, &addition->File);
  }
  made->_ids = record.Tree->Ids;
  record.Progress = Record::Built;
  Take(reader.Problems);
}

// Doesn't copy the base's tree, since the derived tree may lack some of its objects.
SceneObject& ContentReader::BuildDerived(Record& record, DerivedTree& derived, Template* base, DataReader& reader) {
  const std::string json = derived.Derive(record.Node, base, *this, reader);
  // The document is kept in _derivedTrees, because Finish reads the objects' values later.
  SceneObject& root = record.Tree->Build(_derivedTrees.emplace_back(json).Root(), nullptr);
  // The list grows along the chain: if C extends B and B extends A, C applies the roots of A, of
  // B, its own and then its additions. TemplateAt has built the base, so its list is complete.
  if (Record* extended = base ? RecordOf(*_index.EntryOf(*base)) : nullptr) record.Roots = extended->Roots;
  if (record.Node["root"]) record.Roots.push_back(record.Node["root"]);
  for (auto* addition : record.Additions)
    if (JsonNode more = addition->Node["root"]) record.Roots.push_back(more);
  for (const JsonNode& own : record.Roots) record.Tree->LayOver(root, own);
  return root;
}

void ContentReader::AddDerived(const std::string& address, Ptr<Asset> made, const Asset& source, DataReader& reader) {
  if (const auto& others = _index.Find(address); !others.empty())
    reader.Problem(fmt::format("makes a second \"{}\", which is in {} already", address, others[0]->File));
  AddDerivedAsset(_index, std::move(made), address, source);
}

void ContentReader::Finish(const Asset& asset) {
  // An asset from AddDerived has an entry but no record, so nothing is left to finish.
  if (auto* entry = _index.EntryOf(asset))
    if (auto* record = RecordOf(*entry)) Finish(*record);
}

void ContentReader::FillIn(void* object, const FieldTable::Field& field, const JsonNode& record, DataReader& reader) {
  References::FillIn(object, field, record, reader);
  if (field.Ops == &TypeOf<Guid>()) MissingGuids.push_back({reader.Source, record, std::string(field.Name)});
}

void ContentReader::Finish(Record& record) {
  // Comes before the early return, because an asset that is finished may still wait in the ahead
  // batch for OnLoaded.
  TakeOver(record);
  if (record.Progress >= Record::Reading) return;
  record.Progress = Record::Reading;
  Asset& asset = *record.Entry->Object;
  if (record.Tree) {
    // The objects' values come before the template's own fields. The tree is dropped once its
    // Filled and its problems have been taken.
    while (record.Tree->ReadNextValues()) {}
    auto& made = static_cast<Template&>(asset);
    made._filled = std::move(record.Tree->Filled);
    Take(record.Tree->Problems());
    record.Tree = nullptr;
  }
  auto read = [&](const JsonNode& node, const std::string& file, bool isFirst) {
    DataReader reader(file, this);
    DataReader::Step step(reader, record.Entry->Name);
    // Only for the record itself: copying the base again for an addition would overwrite what the
    // record has set. Templates get their base through the tree.
    if (isFirst && !As<Template>(&asset)) TakeValuesOfBase(record, reader);
    // The members named here are dealt with elsewhere: headers in AddRecord, "root" in Build, and
    // the rest of a derived tree's record in Derive.
    reader.ReadFields(&asset, node, asset.DescribedFields(), [&](std::string_view name, const JsonNode&) {
      return IsHeader(name) || (name == "root" && As<Template>(&asset)) || As<DerivedTree>(&asset);
    });
    Take(reader.Problems);
  };
  read(record.Node, record.Entry->File, true);
  for (auto* addition : record.Additions) read(addition->Node, addition->File, false);
  record.Progress = Record::Finished;
  record.IsAhead = _batch == &_ahead;
  _batch->Finished.push_back(&record);
}

void ContentReader::TakeValuesOfBase(Record& record, DataReader& reader) {
  auto name = record.Node["$extends"].Text();
  if (!name) return;
  for (auto* entry : _index.Find(*name)) {
    if (!entry->Object) continue;
    if (Record* base = RecordOf(*entry)) {
      // Finish would return at once for a base that is still being read, and incomplete values
      // would be copied.
      if (base->Progress == Record::Reading) {
        reader.Problem(fmt::format("extends \"{}\", which extends it", *name));
        return;
      }
      Finish(*base);
    }
    Asset &to = *record.Entry->Object, &from = *entry->Object;
    for (auto& field : to.DescribedFields().All) {  // the classes may differ: only fields of both are copied
      if (field.Ops == &TypeOf<Guid>() && field.Missing == Fill::Required) continue;  // each has its own Guid
      // Name and type must both match: an int "Size" isn't filled from a float "Size".
      for (auto& other : from.DescribedFields().All)
        if (field.Name == other.Name && field.Ops == other.Ops) CopyValue(field.In(&to), other.In(&from), *field.Ops);
    }
    return;
  }
  reader.Problem(fmt::format("extends \"{}\", which isn't there", *name));
}

bool ContentReader::IsBuilt(const AssetEntry& entry) {
  auto model = entry.Object.As<Template>();
  return !model || model->_root;
}

// Returns the asset itself, or the part of a template that fits: its root or a component of that.
static Entity* FittingPart(const AssetEntry& entry, const TypeInfo& wanted) {
  if (!entry.Object) return nullptr;
  if (wanted.Cast(entry.Object.Get())) return entry.Object.Get();
  auto model = entry.Object.As<Template>();
  if (!model) return nullptr;
  // Needs a template with objects, so Check asks IsBuilt first. The root goes before its
  // components, of which the first that fits is taken.
  if (wanted.Cast(&model->Root())) return &model->Root();
  for (Component* component : model->Root().Components())
    if (wanted.Cast(component)) return component;
  return nullptr;
}

static void TellMissing(std::string_view text, std::string_view wanted, const AssetEntry* other, DataReader& reader) {
  if (other)
    reader.Problem(fmt::format("leads to \"{}\", which is no {} but a {}", text, wanted, other->Type));
  else
    reader.Problem(fmt::format("leads to no asset \"{}\"", text));
}

Entity* ContentReader::Find(std::string_view text, const TypeInfo& wanted, DataReader& reader) {
  auto& entries = EntriesOf(text);
  for (auto* entry : entries) {
    // Requested before the test, since a late template has no objects to look at until Want has
    // built it.
    Want(*entry);
    if (Entity* part = FittingPart(*entry, wanted)) return part;
  }
  if (auto* standIn = entries.empty() ? _index.AddStandIn(text, wanted) : nullptr) {
    if (Strict::IsOn)
      TellMissing(text, wanted.Name, nullptr, reader);
    else
      Log::Warning("{}: there is no {} \"{}\": something stands in for it", reader.Source, wanted.Name, text);
    return standIn->Object.Get();
  }
  TellMissing(text, wanted.Name, entries.empty() ? nullptr : entries[0], reader);
  return nullptr;
}

void ContentReader::Check(std::string_view text, const TypeInfo* wanted, DataReader& reader) {
  auto& entries = EntriesOf(text);
  // One fitting entry is enough, and it isn't requested, unlike in Find. A template without
  // objects passes, as its components aren't known yet.
  for (auto* entry : entries)
    if (!wanted || wanted->Name == entry->Type || !IsBuilt(*entry) || FittingPart(*entry, *wanted)) return;
  if (!Strict::IsOn && entries.empty() && wanted && wanted->Asset && wanted->Asset->StandIn) return;
  TellMissing(text, wanted ? wanted->Name : "", entries.empty() ? nullptr : entries[0], reader);
}
