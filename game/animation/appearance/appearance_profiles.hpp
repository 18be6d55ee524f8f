// The data from which a creature's look is chosen: its materials, and the names of its hair, beards and eyebrows.
#pragma once
#include <string>
#include <vector>

#include "engine/render/material.hpp"

enum class HairType { Bald, Long, Poneytail, Short, Shaggy, ThinMaleOnly, ShavedMaleOnly };
enum class EyebrowType { None, Eyebrow01, Eyebrow02, Eyebrow03, Eyebrow04, Eyebrow05, Eyebrow06, Eyebrow07 };
enum class BeardType { None, Full, Goatee01, Goatee02, Goatee03, Mustash };
enum class CreatureSex { Male, Female };

struct SimpleMaterialInformation {
  std::string Name = "newMaterial";
  Ptr<::Material> Material;
  void Describe(Fields& f);
};

struct CreatureMaterialInformation : SimpleMaterialInformation {
  int SkinTone = 0;  // a note for authors
  void Describe(Fields& f);
};

class CreatureProfile : public Asset {
 public:
  CreatureSex CreatureGender = CreatureSex::Male;
  int MeshMaterialIndex = 0, EyeMaterialIndex = 1;  // the material slots of the body and the eyes
  bool HandleSkinTonesSeperately = false;           // true: each of UsableMaterials serves all tones
  int SkinTones = 3;
  std::vector<CreatureMaterialInformation> UsableMaterials;  // sorted by group; one for each skin tone of a group

  int GroupCount() const;

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;
};

// Which object of a model shows a style.
template <class Style> struct StyleId {
  Style HairType{};
  std::string Id;

  void Describe(Fields& f) {
    f("hairType", HairType);
    f("id", Id);
  }
};
using HairId = StyleId<HairType>;
using BeardId = StyleId<BeardType>;
using EyebrowId = StyleId<EyebrowType>;

template <class Style> class StyleProfile : public Asset {
 public:
  std::vector<StyleId<Style>> Ids;

  std::string_view GetId(Style style) const {  // the name of its object, or empty
    const auto found = std::ranges::find(Ids, style, &StyleId<Style>::HairType);
    return found == Ids.end() ? std::string_view() : found->Id;
  }
};

class HairProfile : public StyleProfile<HairType> {
 public:
  void Describe(Fields& f) override { f("hairIds", Ids); }
};
class BeardProfile : public StyleProfile<BeardType> {
 public:
  void Describe(Fields& f) override { f("beardIds", Ids); }
};
class EyebrowProfile : public StyleProfile<EyebrowType> {
 public:
  void Describe(Fields& f) override { f("eyebrowIds", Ids); }
};

class HairMaterialProfile : public Asset {
 public:
  std::vector<SimpleMaterialInformation> UsableMaterials;  // the first is that of a shaved head
  void Describe(Fields& f) override { f("usableMaterials", UsableMaterials); }
};

class EyeMaterialProfile : public Asset {
 public:
  std::vector<SimpleMaterialInformation> UsableMaterials;
  void Describe(Fields& f) override { f("usableMaterials", UsableMaterials); }
};

struct ExtremityMaterialInformation {
  Ptr<::Material> Material;
  int LowIndex = 0, HighIndex = 0;  // the range of looks that it matches: see AccessoryManager::OnApperanceUpdate
  std::vector<int> IndexGroup;      // if not empty, replaces the range

  bool Matches(int index) const;
  void Describe(Fields& f);
};

class ExtremityProfile : public Asset {
 public:
  int MeshMaterialIndex = 0;
  std::vector<ExtremityMaterialInformation> MaterialInformation;
  void Describe(Fields& f) override;
};
