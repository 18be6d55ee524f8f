// Dresses a creature from profiles: its colour and skin tone, hair, beard, eyebrows and eyes.
#pragma once
#include "engine/render/skinned_renderer.hpp"
#include "game/animation/appearance/appearance_profiles.hpp"
#include "game/animation/appearance/editor_parentage_manager.hpp"

enum class MonsterActivationType { Disabled, Now, OnAwake };  // when to choose at random, or to complete the look

// Belongs on the root of a model. The body is the renderer called "Male" or "Female", and all styles are objects below
// "HairSet_Male" or "HairSet_Female", unless the settings name others.
class AccessoryManager : public Component {
 public:
  struct BodyMaterialSettings {
    Ptr<::CreatureProfile> CreatureProfile;
    std::vector<std::string> BodyMaterials;  // the names of the material groups
    int BodyMaterialIndex = 0, SkinTone = 0;
    Ref<SkinnedRenderer> MeshRenderer;
    int LastMaterialIndex = -1;  // a body material with this index is never applied
    void Describe(Fields& f);
  };
  template <class Style> struct Worn {  // hair, beard or eyebrows; the first style of each is "none"
    Style Type{}, LastType{};
    Ref<SceneObject> ActiveObject;
  };
  struct HairSettings {
    bool EnableHair = true;
    Ptr<::HairProfile> HairProfile;
    Ptr<::BeardProfile> BeardProfile;
    Ptr<::EyebrowProfile> EyebrowProfile;
    Ptr<::HairMaterialProfile> HairMaterialProfile;
    Ref<EditorParentageManager> ParentageManager;
    Ref<Transform> HairGroup;
    Worn<HairType> Hair;
    Worn<BeardType> Beard;
    Worn<EyebrowType> Eyebrows;
    int HairMaterialIndex = 0, LastUsedHairIndex = -1;
    void Describe(Fields& f);
  };
  struct EyeSettings {
    Ptr<::EyeMaterialProfile> EyeMaterialProfile;
    int EyeIndex = 0, LastUsedEyeIndex = -1;
    Ref<SkinnedRenderer> AltEyeRenderer;  // for eyes that are a mesh of their own
    void Describe(Fields& f);
  };
  struct RandomSettings {
    MonsterActivationType BeastColor{}, SkinTone{}, HairType{}, BeardType{}, EyebrowType{}, HairColor{}, EyeColor{};
    bool AllowRandomFemaleBaldness = false;

    auto All() {
      return std::array{&BeastColor, &SkinTone, &HairType, &BeardType, &EyebrowType, &HairColor, &EyeColor};
    }
    void Describe(Fields& f);
  };

  bool IsEnabled = true;  // if not, changes are only noted, for the next update
  BodyMaterialSettings Body;
  HairSettings Hair;
  EyeSettings Eyes;
  RandomSettings Randomize;
  MonsterActivationType Completion = MonsterActivationType::Disabled;

  Event<float> OnApperanceUpdate;  // with BodyMaterialIndex * SkinTones + SkinTone; -1 if that has no material

  void ChangeBeastMaterial(int index, bool setToRandom = false);
  void ChangeSkinTone(int index, bool setToRandom = false);
  void ChangeEyeColor(int index, bool setToRandom = false);
  void ChangeHairColor(int index, bool setToRandom = false);
  void ChangeHairStyle(HairType hairType, bool setToRandom = false);
  void ChangeBeardStyle(BeardType beardType, bool setToRandom = false);
  void ChangeEyebrowStyle(EyebrowType eyebrowType, bool setToRandom = false);
  void RandomizeCharacter();
  void FinalizeCharacterNow();  // with EnableHair, destroys unused styles and this component in the next OnFrame

  void CallUpdateCharacter();
  void UpdateCharacterApp(bool inAwake);
  void UpdateEyeMaterial(bool forceUpdate);
  bool CheckForRandomSelection(MonsterActivationType activationType);

  void OnCreated() override { UpdateCharacterApp(true); }
  void Describe(Fields& f) override;

 private:
  template <class T> void Change(T& setting, T value, MonsterActivationType& random, bool setToRandom);
  bool IsMale() const { return Body.CreatureProfile->CreatureGender == CreatureSex::Male; }
  bool CheckPreReqs();
  bool FindParts();
  void UpdateCreatureProfile();
  void CheckRandoms(MonsterActivationType comparison);
  int UpdateCharacter();
  void UpdateStyles();
  template <class Style> void UpdateStyle(Worn<Style>& worn, const StyleProfile<Style>& profile);
  Ref<SceneObject> GetHairObject(std::string_view id) const;
  void UpdateHairMaterial();
  void CheckCompletion(bool isAwake);
  Task<> DelayCompleteChanges();
  void CompleteChanges();

  bool _inDestructionMode = false;
};
