#include "game/masteries/mastery_skill_data.hpp"

#include "game/services/facade.hpp"

REGISTER_TYPE(MasterySkillData);

Ref<MasteryData> MasterySkillData::Mastery() const {
  for (const Ptr<MasteryData>& tree : Facade::Masteries)
    if (tree->Tree() == Tree()) return tree;
  return nullptr;
}

int MasterySkillData::CurrentLevel() const {
  const MasterySkill& record = StoreMasterySkill();
  return record.Level + record.TemporaryMasteryPoints - record.TemporaryRemoveMasteryPoints;
}

bool MasterySkillData::IsAvailable() const {
  return _prerequisites.empty() || std::ranges::any_of(_prerequisites, &IsLearned<MasterySkillData>);
}

void MasterySkillData::InitializeInverseDependencies(std::span<const Ptr<MasterySkillData>> nodes) {
  _dependants.clear();
  for (const Ptr<MasterySkillData>& node : nodes)
    if (node->Tree() == Tree() && Contains(node->_prerequisites, Ref<MasterySkillData>(this)))
      _dependants.push_back(node);
}

std::vector<LocString> MasterySkillData::GetDetailsForLevel(int level) const {
  std::vector<LocString> lines;
  if (level >= 1 && level <= MaxLevel()) AddDetails(level, lines);
  return lines;
}

void MasterySkillData::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("icon", Icon);
  f("name", Name);
  f("description", Description);
  f("dependsOn", _dependsOn);
  f("dependsOnAny", _dependsOnAny);
}

void MasterySkillData::OnLoaded() {
  _guidString = _guid.ToString();
  _prerequisites = _dependsOnAny;
  _prerequisites.insert(_prerequisites.begin(), _dependsOn);
  std::erase(_prerequisites, nullptr);
}

void MasterySkillData::Validate(Checker& check) const {
  check.Expect(MaxLevel() > 0, "has no values for any level");
  check.Expect(Icon.IsSet(), "has no icon");
  for (const auto& prerequisite : _prerequisites)
    check.Expect(prerequisite->Tree() == Tree(), "depends on a node of another tree");
}
