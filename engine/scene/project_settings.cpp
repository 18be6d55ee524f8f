/*
 * Reads the project file in two steps: layer names first, which are defined at once, then all
 * settings, whose masks need those names. Collisions, gravity, areas and ground change only after
 * the whole file has been read without a problem. Exceptions are returned as a message, like other
 * problems.
 */
#include "engine/scene/project_settings.hpp"

#include "engine/data/data_reader.hpp"

namespace {
struct Meeting {  // Layers collide only with MeetOnly
  LayerMask Layers, MeetOnly;
  void Describe(Fields& f) {
    f("layers", Layers);
    f("meetOnly", MeetOnly);
  }
};

struct ProjectFile {
  std::vector<std::string> Layers;  // names, indexed by layer; empty: unnamed
  std::vector<Meeting> Meetings;
  // Starts from the current value, so a field that the reader leaves untouched changes nothing.
  Vec3 Gravity = ProjectSettings::Gravity;
  std::vector<std::string> Areas = ProjectSettings::Areas;
  LayerMask Ground = ProjectSettings::Ground;
  void Describe(Fields& f) {
    f("layers", Layers);
    f("meetings", Meetings);
    f("gravity", Gravity);
    f("areas", Areas);
    f("ground", Ground);
  }

  // Each meeting is checked from both sides, and all must agree. With layers {8} and meetOnly {0},
  // 8 meets 0 but not itself, and 0 still meets 3.
  bool Meet(int a, int b) const {
    return std::ranges::all_of(Meetings, [&](const Meeting& meeting) {
      return (!meeting.Layers.Has(a) || meeting.MeetOnly.Has(b)) && (!meeting.Layers.Has(b) || meeting.MeetOnly.Has(a));
    });
  }
};
}  // namespace

std::vector<std::string> ProjectSettings::Open(const std::filesystem::path& file) try {
  if (!std::filesystem::exists(file)) return {};
  const auto document = JsonDocument::Load(file);
  DataReader reader(file.filename().string());
  std::vector<std::string> names;  // read first, since the rest of the file refers to them
  if (auto layers = document.Root()["layers"]) reader.Read(names, layers);
  if (names.size() > 32) reader.Problem("has more than 32 layers");
  if (!reader.Problems.empty()) return reader.Problems;
  // Layers that the file doesn't list lose their names, the built-in ones too.
  names.resize(32);
  for (int layer = 0; layer < 32; ++layer) Layers::Define(layer, std::move(names[size_t(layer)]));

  ProjectFile settings;
  reader.Read(settings, document.Root());
  if (!IsFinite(settings.Gravity)) reader.Problem("has a gravity that is no number");
  if (!reader.Problems.empty()) return reader.Problems;
  for (int a = 0; a < 32; ++a)
    for (int b = 0; b <= a; ++b) Layers::SetCollide(a, b, settings.Meet(a, b));
  Gravity = settings.Gravity;
  Areas = std::move(settings.Areas);
  Ground = settings.Ground;
  return {};
} catch (const std::exception& error) { return {file.filename().string() + " " + error.what()}; }
