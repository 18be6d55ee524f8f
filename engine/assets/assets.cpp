#include "engine/assets/assets.hpp"

#include <fmt/format.h>

#include "engine/assets/asset_ref.hpp"
#include "engine/assets/content_reader.hpp"
#include "engine/assets/frame_share.hpp"
#include "engine/assets/late_content.hpp"
#include "engine/assets/prepared_asset.hpp"
#include "engine/core/log.hpp"
#include "engine/core/strict.hpp"
#include "engine/core/workers.hpp"
#include "engine/data/counterparts.hpp"
#include "engine/data/data_writer.hpp"
#include "engine/scene/scene.hpp"

namespace {
struct State {
  AssetIndex Index;
  std::unique_ptr<ContentReader> LateReader;  // null if all content was read at once
  Ref<AssetProvider> Provider;
  LoadingPriority Priority = LoadingPriority::Normal;
};
State& TheState() {
  static auto& state = []() -> auto& {
    std::atexit(&Assets::DropAll);
    return *new State;
  }();
  return state;
}
}  // namespace

AssetIndex& Detail::Index() { return TheState().Index; }

Task<> Detail::Fail(std::string why) {
  throw std::runtime_error(why);
  co_return;
}

std::vector<std::string> Assets::Open(const std::filesystem::path& content) {
  DropAll();
  ContentReader reader(TheState().Index);
  reader.ReadFolder(content);
  return std::move(reader.Problems);
}

void Assets::DropAll() {
  TheState().LateReader = nullptr;
  TheState().Index.Clear();
}

std::vector<std::string> LateContent::Open(const std::filesystem::path& content) {
  Assets::DropAll();
  auto& reader = *(TheState().LateReader = std::make_unique<ContentReader>(TheState().Index));
  reader.OpenLate(content);
  return std::exchange(reader.Problems, {});
}

// Calls work(reader) if content is read late, and logs the problems that the reader finds.
static void ReadLate(FunctionRef<void(ContentReader&)> work) {
  ContentReader* reader = TheState().LateReader.get();
  if (!reader) return;
  work(*reader);
  for (auto& problem : std::exchange(reader->Problems, {})) Log::Error("{}", problem);
}
void LateContent::Read(AssetEntry& entry) {
  ReadLate([&](ContentReader& reader) { reader.Read(entry); });
}
void LateContent::ReadRest() {
  ReadLate([](ContentReader& reader) { reader.ReadRest(); });
}

Task<> LateContent::ReadAhead(std::vector<std::string> names) {
  FrameShare share;
  for (const std::string& name : names) {
    ReadLate([&](ContentReader& reader) { reader.BeginAhead(name); });
    for (bool goesOn = true; goesOn;) {
      if (share.IsSpent()) co_await share.Renew();
      goesOn = false;
      ReadLate([&](ContentReader& reader) { goesOn = reader.ReadNextAhead(); });
    }
  }
}

const std::vector<AssetEntry*>& LateContent::Find(std::string_view key) {
  ReadLate([&](ContentReader& reader) {
    reader.EntriesOf(key);
    reader.ReadWanted();
  });
  return TheState().Index.Find(key);
}

const AssetInfo* Assets::Find(std::string_view key) {
  auto& entries = TheState().Index.Find(key);
  return entries.empty() ? nullptr : entries[0];
}
const std::vector<std::unique_ptr<AssetEntry>>& Assets::All() { return TheState().Index.All(); }

void Assets::SetProvider(AssetProvider* provider) { TheState().Provider = provider; }
LoadingPriority Assets::Priority() { return TheState().Priority; }
void Assets::SetPriority(LoadingPriority priority) { TheState().Priority = priority; }

Task<std::string> Assets::Bring(std::string file) {
  if (auto provider = TheState().Provider) co_return co_await provider->Bring(file);
  co_return PathOf(file);
}
std::string Assets::PathOf(const std::string& file) { return (TheState().Index.Folder / file).string(); }

// Loads

AssetLoad::~AssetLoad() {
  if (Entry) Entry->Load = nullptr;
}

void AssetLoad::FinishNow() {
  for (int i = 0; i < 100 && !IsDone(); ++i) Workers::Finish();  // one piece of work may start another
  if (IsDone()) {
    if (Work) Work.Result();
    return;
  }
  if (auto provider = TheState().Provider; provider && Entry) std::rethrow_exception(provider->CannotWait(*Entry));
  throw std::runtime_error("an asset can't be loaded while everything waits for it");
}

void AnyAssetHandle::TieTo(SceneObject& owner) const {
  owner.Tf().Undo([load = _load] {});
}
void AnyAssetHandle::TieToScene() const {
  Scenes::Active().Undo([load = _load] {});
}

static Rc<AssetLoad> Share(AssetEntry& entry) {
  if (entry.Load && entry.Load->Status() != LoadStatus::Failed) return entry.Load;
  if (entry.Load) entry.Load->Entry = nullptr;  // handles of the failed load keep that load
  LateContent::Read(entry);
  Rc<AssetLoad> load = new AssetLoad;
  load->Entry = &entry;
  load->Asset = entry.Object;
  entry.Load = &*load;
  load->Work = entry.Object->LoadContent();
  return load;
}

static Rc<AssetLoad> Failed(std::string why) {
  Rc<AssetLoad> load = new AssetLoad;
  load->Work = Detail::Fail(std::move(why));
  return load;
}

Rc<AssetLoad> Detail::LoadOne(std::string_view key, const WantedAsset& wanted) {
  auto& index = TheState().Index;
  auto& entries = LateContent::Find(key);
  for (auto* entry : entries)
    if (wanted.Fits(entry->Object.Get())) return Share(*entry);
  if (!entries.empty()) return Failed(fmt::format("\"{}\" is no {} but a {}", key, wanted.Name, entries[0]->Type));
  auto* standIn = wanted.Type ? index.AddStandIn(key, *wanted.Type) : nullptr;
  if (!standIn) return Failed(fmt::format("there is no {} \"{}\"", wanted.Name, key));
  Strict::ReportMissing(nullptr, "there is no {} \"{}\": something stands in for it", wanted.Name, key);
  return Share(*standIn);
}

Rc<AssetLoad> Detail::CurrentLoad(std::string_view key, const WantedAsset& wanted) {
  for (auto* entry : TheState().Index.Find(key))
    if (entry->Load && wanted.Fits(entry->Object.Get())) return entry->Load;
  return nullptr;
}

std::vector<Rc<AssetLoad>> Detail::LoadAll(std::span<const std::string> keys, const WantedAsset& wanted) {
  std::vector<AssetEntry*> found;
  std::vector<Rc<AssetLoad>> loads;
  for (auto& key : keys) {
    const size_t before = found.size();
    for (auto* entry : LateContent::Find(key))
      if (wanted.Fits(entry->Object.Get())) found.push_back(entry);
    if (found.size() == before) loads.push_back(Failed(fmt::format("no {} has the label \"{}\"", wanted.Name, key)));
  }
  std::ranges::sort(found, {}, &AssetEntry::Order);
  found.erase(std::ranges::unique(found).begin(), found.end());
  for (auto* entry : found) loads.push_back(Share(*entry));
  return loads;
}

Task<> Assets::UnloadUnused() {
  for (auto& entry : TheState().Index.All())
    if (entry->Object && !entry->Load && entry->Object->Holders() == 1)
      Guarded(entry->Object, [&] { entry->Object->FreeContent(); });
  co_return;
}

// Copies

Task<Ref<SceneObject>> Assets::Spawn(std::string key, Place place) {
  auto handle = Load<Template>(key);
  auto model = co_await handle.Wait();
  if (place.ParentHasGone()) co_return nullptr;
  co_return &Clone(model->Root(), place, [&](SceneObject& copy) { handle.ReleaseWith(copy); });
}

Ptr<Asset> Detail::MakeAsset(const AssetClass& which, std::string name, const Asset* model) {
  auto made = which.Make();
  AssetIndex::Identify(*made, std::move(name));
  if (model) CopyFields(made.Get(), model, model->DescribedFields());
  if (auto* prepared = As<PreparedAsset>(made.Get())) prepared->Prepare();
  made->OnLoaded();
  return made;
}

void Assets::Destroy(Asset& asset) { asset.Die(); }

// Texts

// References that leave the tree are written as addresses, those within it as the path from the root: "#/0/2:3".
static std::string NameOf(Entity& target, const SceneObject* ownRoot) {
  if (auto* asset = As<Asset>(&target)) return asset->Address();
  auto* component = As<Component>(&target);
  auto* object = component ? &component->Object() : As<SceneObject>(&target);
  if (!object) return {};
  std::string way;
  Transform* at = &object->Tf();
  for (; at->Parent(); at = at->Parent()) way = fmt::format("/{}{}", at->SiblingIndex(), way);
  if (component)
    way += fmt::format(":{}", std::ranges::find(object->Components(), component) - object->Components().begin());
  if (&at->Object() == ownRoot) return "#" + way;
  for (auto& entry : Assets::All())
    if (auto model = entry->Object.As<Template>(); model && &model->Root() == &at->Object()) return entry->Address;
  return {};
}

static std::string TextOf(const void* described, const FieldTable& fields, const SceneObject* ownRoot) {
  DataWriter writer([=](Entity& target) { return NameOf(target, ownRoot); });
  writer.Json.BeginObject();
  writer.WriteFields(described, fields);
  writer.Json.EndObject();
  return std::string(writer.Json.Text());
}

std::string Assets::ToText(const Asset& asset) { return TextOf(&asset, asset.DescribedFields(), nullptr); }
std::string Assets::ToText(const Component& component) {
  const Transform* top = &component.Tf();
  while (top->Parent()) top = top->Parent();
  return TextOf(&component, component.DescribedFields(), &top->Object());
}

// References by key

void ReadAssetKey(AssetKey& to, const JsonNode& from, DataReader& reader, const TypeInfo* wanted) {
  auto text = from.Text();
  if (!text && !from.IsNull()) {
    reader.Expected("the address of an asset");
    return;
  }
  to = AssetKey(std::string(text.value_or("")));
  if (to.IsSet()) reader.CheckAsset(to.Key(), wanted);
}
void WriteValue(const AssetKey& from, DataWriter& writer) { writer.Json.Value(from.Key()); }
