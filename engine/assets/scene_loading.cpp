// Scenes are read again each time: the file on a worker, the objects in pieces, all before the scene is shown.
#include <fmt/format.h>

#include "engine/assets/assets.hpp"
#include "engine/assets/frame_share.hpp"
#include "engine/assets/late_content.hpp"
#include "engine/assets/scene_reader.hpp"
#include "engine/core/log.hpp"
#include "engine/core/workers.hpp"
#include "engine/scene/scene.hpp"

namespace {
struct SceneFile {
  JsonDocument Document;
  std::vector<std::string> Texts;  // the texts of the file that may name assets, each once

  explicit SceneFile(const std::string& path) : Document(JsonDocument::Load(path)) {
    Collect(Document.Root());
    std::ranges::sort(Texts);
    auto [end, last] = std::ranges::unique(Texts);
    Texts.erase(end, last);
  }
  void Collect(const JsonNode& node) {
    if (auto text = node.Text()) Texts.emplace_back(*text);
    if (node.Kind() == JsonKind::List) node.Items([&](const JsonNode& item) { Collect(item); });
    if (node.Kind() == JsonKind::Object)
      node.Members([&](std::string_view name, const JsonNode& value) {
        if (name != "name" && !ContentReader::IsHeader(name)) Collect(value);
      });
  }
};

Task<> ReadScene(Rc<AssetLoad> load, AssetInfo info, SceneMode mode) {
  std::string path = co_await Assets::Bring(info.File);
  auto file = co_await Workers::Run([path] { return std::make_shared<SceneFile>(path); });
  co_await Wait::To(Phase::Update);
  co_await LateContent::ReadAhead(file->Texts);

  auto scene = Make<Scene>(info.Name);
  bool isEntered = false;
  Finally clear{[&] {  // removes the objects made so far if loading ends early
    if (!isEntered) scene->Clear();
  }};
  SceneReader reader(Detail::Index(), info, file->Document, *scene);
  for (FrameShare share; reader.Next();)
    if (share.IsSpent()) co_await share.Renew();
  for (auto& problem : reader.Problems()) Log::Error("{}", problem);
  for (auto prepare : Scenes::Preparations) co_await prepare(*scene);
  if (load->IsUnwanted) throw Cancelled();

  scene->Undo([load] { load->IsUnwanted = true; });
  load->Asset = scene;
  isEntered = true;
  Scenes::Enter(scene, mode == SceneMode::Alone);
}
}  // namespace

AssetHandle<Scene> Assets::LoadScene(std::string_view key, SceneMode mode) {
  Rc<AssetLoad> load = new AssetLoad;
  for (auto* entry : Detail::Index().Find(key))
    if (!load->Work && entry->Type == "Scene") load->Work = ReadScene(load, *entry, mode);
  if (!load->Work) load->Work = Detail::Fail(fmt::format("there is no scene \"{}\"", key));
  return AssetHandle<Scene>(load);
}

Task<> Assets::UnloadScene(AssetHandle<Scene> handle) {
  if (!handle.IsValid()) co_return;
  if (!handle.IsDone()) {  // still loading: it won't be shown
    handle.Load()->IsUnwanted = true;
    co_await handle.Load()->Work.Quiet();
    co_return;
  }
  co_await Wait::To(Phase::FrameEnd);
  if (auto scene = handle.Result()) Scenes::Unload(*scene);
}
