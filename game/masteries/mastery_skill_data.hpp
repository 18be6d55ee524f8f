// One node of a mastery tree: its numbers for each level. The level itself is in the save of the selected hero.
#pragma once
#include <span>

#include "engine/localisation/loc_string.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/masteries/mastery_data.hpp"

class MasterySkillData : public Asset {
 public:
  AssetRef<Sprite> Icon;
  LocString Name, Description;

  const std::string& Guid() const { return _guidString; }  // the node's key in the save; skill slots store it too
  virtual MasteryTree Tree() const = 0;
  Ref<MasteryData> Mastery() const;
  ::Mastery& StoreMastery() const { return MasteryData::StoreOf(Tree()); }
  MasterySkill& StoreMasterySkill() const { return StoreMastery()[_guidString]; }

  int CurrentLevel() const;  // with the points that aren't confirmed yet
  virtual int MaxLevel() const { return 1; }
  bool IsActive() const { return CurrentLevel() > 0; }

  const std::vector<Ref<MasterySkillData>>& DependsOn() const { return _prerequisites; }
  const std::vector<Ref<MasterySkillData>>& IsDependencyOf() const { return _dependants; }
  bool IsAvailable() const;  // any one learned prerequisite is enough
  void InitializeInverseDependencies(std::span<const Ptr<MasterySkillData>> nodes);

  std::vector<LocString> GetDetailsForLevel(int level) const;  // empty for a level that the node doesn't have
  std::vector<LocString> CurrentDetails() const { return GetDetailsForLevel(CurrentLevel()); }
  std::vector<LocString> NextDetails() const { return GetDetailsForLevel(CurrentLevel() + 1); }

  void Describe(Fields& f) override;
  void OnLoaded() override;
  void Validate(Checker& check) const override;

 protected:
  virtual void AddDetails(int /*level*/, std::vector<LocString>& /*lines*/) const {}

  template <class T> static T AtLevel(const std::vector<T>& perLevel, int level) {
    return GetItemClampedOrDefault(perLevel, level - 1);
  }
  template <class T> T AtCurrentLevel(const std::vector<T>& perLevel, T unlearned = {}) const {
    const int level = CurrentLevel();
    return level < 1 ? unlearned : AtLevel(perLevel, level);
  }
  static LocString StatRow(const LocString& name, std::string value) {
    return LocString("Master", "n-stat-neutral", name, std::move(value));
  }

 private:
  ::Guid _guid;
  Ref<MasterySkillData> _dependsOn;
  std::vector<Ref<MasterySkillData>> _dependsOnAny;

  std::string _guidString;
  std::vector<Ref<MasterySkillData>> _prerequisites, _dependants;
};

// The base of the nodes of one tree.
template <MasteryTree Which, class Base = MasterySkillData> class MasteryNodeOf : public Base {
 public:
  MasteryTree Tree() const final { return Which; }
};

// Returns false for null, since a tree's file may leave out optional nodes.
template <class Node> bool IsLearned(const Ref<Node>& node) { return node && node->IsActive(); }
