// Splits the content into what is installed and what players download later, the scenes of content packs:
// pack_content [--version V] [--platform P] CONTENT OUT
//
//   OUT/content       what is installed: the rest, the manifest, and a list of the files that assets need
//   OUT/server/P      the files of the packs, for the content server
#include <fmt/format.h>

#include "engine/assets/assets.hpp"
#include "engine/core/log.hpp"
#include "engine/data/data_writer.hpp"
#include "engine/data/json_text.hpp"
#include "engine/platform/codec.hpp"
#include "engine/platform/files.hpp"
#include "game/content/packs/content_pack_locations.hpp"
#include "game/content/packs/content_pack_sources.hpp"
#include "game/content/packs/files/content_pack_folder.hpp"

namespace fs = std::filesystem;

namespace {
struct Options {
  std::string Version = "dev", Platform = "Linux";
  fs::path Content, Out;

  static Options Parse(int count, char** arguments) {
    Options options;
    std::vector<std::string> folders;
    for (int i = 1; i < count; ++i) {
      const std::string_view word = arguments[i];
      std::string* value = word == "--version" ? &options.Version : word == "--platform" ? &options.Platform : nullptr;
      if (!value)
        folders.emplace_back(word);
      else if (++i < count)
        *value = arguments[i];
    }
    if (folders.size() != 2) throw std::runtime_error("usage: pack_content [--version V] [--platform P] CONTENT OUT");
    options.Content = folders[0];
    options.Out = folders[1];
    const fs::path installed = options.Out / "content";
    if (exists(installed) && equivalent(installed, options.Content))
      throw std::runtime_error("OUT/content would replace CONTENT itself");
    return options;
  }
};

// Begin and end of the scene's record in the text of its file.
std::pair<size_t, size_t> RangeOf(const AssetInfo& scene, std::string_view text) {
  const bool isOneOfSeveral = text[text.find_first_not_of(" \t\r\n")] == '[';
  std::vector<JsonText::Step> way;
  if (isOneOfSeveral) way.emplace_back(scene.IndexInFile);
  const size_t begin = JsonText::Find(text, way);
  return {begin, JsonText::End(text, begin)};
}

// Returns the record that stays installed for a scene: its name, address, id and labels, and the file with the rest.
std::string StubOf(const AssetInfo& scene, const std::string& file) {
  JsonWriter json;
  json.BeginObject().Name("$type").Value("Scene").Name("$name").Value(scene.Name);
  json.Name("$address").Value(scene.Address).Name("$id").Value(scene.Id.ToString());
  json.Name("$labels").BeginList();
  for (const auto& label : scene.Labels) json.Value(label);
  json.EndList().Name("$file").Value(std::string(ContentPackFolder::LoadPathToken) + file).EndObject();
  return std::string(json.Text());
}

class Packer {
 public:
  explicit Packer(const Options& options) : _options(options), _server(options.Out / "server" / options.Platform) {
    fs::remove_all(options.Out / "content");
    fs::remove_all(_server);
    fs::create_directories(_server);
    fs::copy(options.Content, options.Out / "content", fs::copy_options::recursive);
    _manifest.Version = options.Version;
    _manifest.Platform = options.Platform;
  }

  void Add(const ContentPack& pack) {
    ContentPackManifestEntry entry = ContentPackSources::EntryOf(pack);
    std::vector<std::string> names;
    for (const AssetInfo* scene : ContentPackSources::ScenesOf(pack)) {
      entry.Files.push_back(FileOf(*scene));
      names.push_back(entry.Files.back().Name);
    }
    for (const auto& other : Assets::All())
      if (pack.IsNeededBy(other->Address)) _files[other->Address] = names;
    fmt::print("{}: {} files, {:.1f} kB\n", pack.Id(), names.size(), double(entry.Bytes()) / 1024);
    _manifest.Packs.push_back(std::move(entry));
  }

  void Finish() {
    for (const auto& [file, scenes] : _moved) Rewrite(file, scenes);
    Files::WriteAtomically(_options.Out / "content" / ContentPackManifest::FileName, WriteJson(_manifest));
    JsonWriter json;
    json.BeginObject();
    for (const auto& [address, names] : _files) {
      json.Name(address).BeginList();
      for (const auto& name : names) json.Value(name);
      json.EndList();
    }
    json.EndObject();
    Files::WriteAtomically(_options.Out / "content" / ContentPackLocations::FileName, json.Text());
  }

 private:
  // Returns the manifest's entry for the scene's file. Writes the file only once, even if several packs have the scene.
  ContentPackFile FileOf(const AssetInfo& scene) {
    const std::string name = scene.Address + ".json";
    if (!Files::IsPlainName(name)) throw std::runtime_error("no file can be called " + name);
    const std::string text = Files::Read(_options.Content / scene.File).value();
    const auto [begin, end] = RangeOf(scene, text);
    const std::string_view record = std::string_view(text).substr(begin, end - begin);
    if (!_files.contains(scene.Address)) {
      Files::WriteAtomically(_server / name, record);
      _moved[scene.File].push_back(&scene);
      _files[scene.Address] = {name};
      std::ranges::copy(ContentPackSources::FountainsIn(scene), std::back_inserter(_manifest.Fountains));
    }
    return {.Name = name, .Size = int64_t(record.size()), .Md5 = Codec::Md5Hex(record)};
  }

  // Writes the installed copy of the file, in which StubOf replaces each of these scenes. Begins with the last one, so
  // that the places of the others don't change.
  void Rewrite(const std::string& file, std::vector<const AssetInfo*> scenes) const {
    std::ranges::sort(scenes, std::greater(), &AssetInfo::IndexInFile);
    std::string text = Files::Read(_options.Content / file).value();
    for (const AssetInfo* scene : scenes) {
      const auto [begin, end] = RangeOf(*scene, text);
      text.replace(begin, end - begin, StubOf(*scene, scene->Address + ".json"));
    }
    Files::WriteAtomically(_options.Out / "content" / file, text);
  }

  const Options& _options;
  const fs::path _server;
  ContentPackManifest _manifest;
  std::map<std::string, std::vector<const AssetInfo*>> _moved;  // by the file that contained them
  std::map<std::string, std::vector<std::string>> _files;       // that an asset needs, by the asset's address
};
}  // namespace

int main(int count, char** arguments) try {
  const Options options = Options::Parse(count, arguments);
  Log::SetLevel(LogLevel::Errors);
  if (const auto problems = Assets::Open(options.Content); !problems.empty())
    throw std::runtime_error(problems.front());
  Packer packer(options);
  for (const auto& pack : ContentPack::All()) packer.Add(*pack);
  packer.Finish();
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return 1;
}
