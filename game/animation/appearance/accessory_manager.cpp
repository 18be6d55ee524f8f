/*
 * Dresses and colours a character: it sets the materials of body, hair and eyes, and exchanges the
 * objects for hair, beard and eyebrows. The Change methods store a choice or mark it as random,
 * then run UpdateCharacterApp, which finds the parts, draws the random choices that are due and
 * applies the settings step by step. Styles, hair colour and eyes remember what was applied last,
 * so that unchanged ones are skipped. Once the changes are completed, further updates have no
 * effect.
 */
#include "game/animation/appearance/accessory_manager.hpp"

#include "engine/core/enum_names.hpp"
#include "engine/core/random.hpp"
#include "game/animation/appearance/material_slots.hpp"

REGISTER_TYPE(AccessoryManager);

namespace {
// The end itself isn't drawn. An empty range gives the least value, so a profile without materials
// yields index 0.
int RandomBelow(int least, int end) { return end > least ? Random::Int(least, end) : least; }

template <class Style> Style RandomStyle(Style first, Style last) {
  return Style(RandomBelow(int(first), int(last) + 1));
}

// Clamps the index to the list, and returns the material there. Returns null if the list is empty, or the entry has no
// material.
Ptr<Material> NearestMaterial(const std::vector<SimpleMaterialInformation>& materials, int& index) {
  // With an empty list the upper limit is -1, and the outer max still turns the index into 0. With
  // 5 materials, 9 becomes 4.
  index = std::max(std::min(index, int(materials.size()) - 1), 0);
  return materials.empty() ? nullptr : materials[size_t(index)].Material;
}

void ChangeObjectMaterial(Ref<SceneObject> object, const Ptr<Material>& material, int slot) {
  if (!object) return;
  Ref<SkinnedRenderer> renderer = object->Find<SkinnedRenderer>();  // works even if a new style is still inactive
  for (const Transform* child : object->Tf().Children())
    if (!renderer) renderer = child->FindBelow<SkinnedRenderer>();
  if (renderer) SetMaterialSlot(*renderer, slot, material);
}
}  // namespace

// A random choice leaves the setting alone and only marks it; CheckRandoms draws the value in the
// update started here. If that update can't run, the mark stays for a later one.
template <class T> void AccessoryManager::Change(T& setting, T value, MonsterActivationType& random, bool setToRandom) {
  if (setToRandom)
    random = MonsterActivationType::Now;
  else
    setting = value;
  CallUpdateCharacter();
}

void AccessoryManager::ChangeBeastMaterial(int index, bool setToRandom) {
  Change(Body.BodyMaterialIndex, index, Randomize.BeastColor, setToRandom);
}
void AccessoryManager::ChangeSkinTone(int index, bool setToRandom) {
  Change(Body.SkinTone, index, Randomize.SkinTone, setToRandom);
}
void AccessoryManager::ChangeEyeColor(int index, bool setToRandom) {
  Change(Eyes.EyeIndex, index, Randomize.EyeColor, setToRandom);
}
void AccessoryManager::ChangeHairColor(int index, bool setToRandom) {
  Change(Hair.HairMaterialIndex, index, Randomize.HairColor, setToRandom);
}
void AccessoryManager::ChangeHairStyle(HairType hairType, bool setToRandom) {
  Change(Hair.Hair.Type, hairType, Randomize.HairType, setToRandom);
}
void AccessoryManager::ChangeBeardStyle(BeardType beardType, bool setToRandom) {
  Change(Hair.Beard.Type, beardType, Randomize.BeardType, setToRandom);
}
void AccessoryManager::ChangeEyebrowStyle(EyebrowType eyebrowType, bool setToRandom) {
  Change(Hair.Eyebrows.Type, eyebrowType, Randomize.EyebrowType, setToRandom);
}

// Marks all settings first and then updates once, so that they are drawn together.
void AccessoryManager::RandomizeCharacter() {
  for (MonsterActivationType* setting : Randomize.All()) *setting = MonsterActivationType::Now;
  CallUpdateCharacter();
}

// Can't be undone here: this update still applies the current settings, then CompleteChanges
// blocks the later ones. While IsEnabled is false, the request waits.
void AccessoryManager::FinalizeCharacterNow() {
  Completion = MonsterActivationType::Now;
  CallUpdateCharacter();
}

void AccessoryManager::CallUpdateCharacter() {
  if (IsEnabled) UpdateCharacterApp(false);
}

bool AccessoryManager::CheckForRandomSelection(MonsterActivationType activationType) {
  return std::ranges::any_of(Randomize.All(), [&](const auto* setting) { return *setting == activationType; });
}

// The order matters: hair can be coloured only after UpdateStyles has chosen its objects, and
// completion comes last because it blocks further updates. The awake pass draws only the settings
// marked OnAwake, other passes only those marked Now.
void AccessoryManager::UpdateCharacterApp(bool inAwake) {
  if (!CheckPreReqs()) return;
  UpdateCreatureProfile();
  CheckRandoms(inAwake ? MonsterActivationType::OnAwake : MonsterActivationType::Now);
  const int index = UpdateCharacter();
  if (Hair.EnableHair) UpdateStyles();
  // The index is -1 if the body material wasn't found; the update goes on all the same.
  OnApperanceUpdate.Raise(float(index));
  if (Hair.EnableHair) UpdateHairMaterial();
  UpdateEyeMaterial(false);
  CheckCompletion(inAwake);
}

// The profiles are checked before FindParts, which reads the gender from the creature profile.
// Missing hair parts stop the whole update, body and eyes included, unless EnableHair is off.
bool AccessoryManager::CheckPreReqs() {
  if (_inDestructionMode || !Body.CreatureProfile || !Eyes.EyeMaterialProfile) return false;
  const bool hasHairProfiles =
      Hair.HairProfile && (Hair.BeardProfile || !IsMale()) && Hair.EyebrowProfile && Hair.HairMaterialProfile;
  return (!Hair.EnableHair || hasHairProfiles) && FindParts();
}

bool AccessoryManager::FindParts() {
  const std::string_view sex = EnumName(Body.CreatureProfile->CreatureGender);
  if (!Body.MeshRenderer) {
    const auto renderers = FindAllBelow<SkinnedRenderer>();
    // The body's renderer is recognised by its object's name, which must equal the name of the
    // gender's enum value.
    const auto body = std::ranges::find_if(renderers, [&](auto renderer) { return renderer->Object().Name == sex; });
    if (body == renderers.end()) {
      Log::Error(this, "Creature Mesh Renderer could not be found.");
      return false;
    }
    Body.MeshRenderer = *body;
  }
  if (!Hair.EnableHair) return true;
  if (!Hair.HairGroup) Hair.HairGroup = Tf().FindChild(IsMale() ? "HairSet_Male" : "HairSet_Female");
  if (!Hair.HairGroup) {
    Log::Warning(this, "Hair set could not be found. Make sure it has not been renamed.");
    return false;
  }
  if (!Hair.ParentageManager) Hair.ParentageManager = &Object().FindOrAdd<EditorParentageManager>();
  return true;
}

void AccessoryManager::UpdateCreatureProfile() {
  Body.BodyMaterials.clear();
  std::string_view before;
  // Adds a name where it differs from the entry before, so wolf, wolf, bear gives wolf, bear.
  // Entries of one group must stand together, or its name appears twice.
  for (const CreatureMaterialInformation& entry : Body.CreatureProfile->UsableMaterials)
    if (std::exchange(before, entry.Name) != entry.Name) Body.BodyMaterials.push_back(entry.Name);
}

void AccessoryManager::CheckRandoms(MonsterActivationType comparison) {
  // Switches the mark off as it reports it, so that each random choice is drawn once.
  auto isDue = [&](MonsterActivationType& setting) {
    if (setting != comparison) return false;
    setting = MonsterActivationType::Disabled;
    return true;
  };
  if (isDue(Randomize.BeastColor)) Body.BodyMaterialIndex = RandomBelow(0, Body.CreatureProfile->GroupCount());
  if (isDue(Randomize.SkinTone)) Body.SkinTone = RandomBelow(0, Body.CreatureProfile->SkinTones);
  if (isDue(Randomize.HairType))
    Hair.Hair.Type = RandomStyle(IsMale() || Randomize.AllowRandomFemaleBaldness ? HairType::Bald : HairType::Long,
                                 IsMale() ? HairType::ShavedMaleOnly : HairType::Shaggy);
  // isDue comes first, so that the mark is also used up for a female, who gets no beard.
  if (isDue(Randomize.BeardType) && IsMale()) Hair.Beard.Type = RandomStyle(BeardType::None, BeardType::Mustash);
  if (isDue(Randomize.EyebrowType)) Hair.Eyebrows.Type = RandomStyle(EyebrowType::Eyebrow01, EyebrowType::Eyebrow07);
  if (isDue(Randomize.HairColor) && Hair.HairMaterialProfile)
    Hair.HairMaterialIndex = RandomBelow(0, int(Hair.HairMaterialProfile->UsableMaterials.size()));
  if (isDue(Randomize.EyeColor)) Eyes.EyeIndex = RandomBelow(0, int(Eyes.EyeMaterialProfile->UsableMaterials.size()));
}

int AccessoryManager::UpdateCharacter() {
  const CreatureProfile& profile = *Body.CreatureProfile;
  if (profile.SkinTones == 1) Body.SkinTone = 0;
  Body.BodyMaterialIndex = std::max(std::min(Body.BodyMaterialIndex, profile.GroupCount() - 1), 0);
  // With 3 skin tones, group 2 and tone 1 give 2 * 3 + 1 = 7. If HandleSkinTonesSeperately is set,
  // entry 2 is used instead, but 7 is still returned for OnApperanceUpdate.
  const int index = Body.BodyMaterialIndex * profile.SkinTones + Body.SkinTone;
  const int entry = profile.HandleSkinTonesSeperately ? Body.BodyMaterialIndex : index;
  if (entry < 0 || entry >= int(profile.UsableMaterials.size())) {
    Log::Error(this, "Creature Material could not be found.");
    return -1;
  }
  if (entry != Body.LastMaterialIndex)
    SetMaterialSlot(*Body.MeshRenderer, profile.MeshMaterialIndex, profile.UsableMaterials[size_t(entry)].Material);
  return index;
}

void AccessoryManager::UpdateStyles() {
  UpdateStyle(Hair.Hair, *Hair.HairProfile);
  // CheckPreReqs lets BeardProfile be null unless the character is male, so it must not be read
  // for others.
  if (IsMale())
    UpdateStyle(Hair.Beard, *Hair.BeardProfile);
  else
    Hair.Beard.Type = Hair.Beard.LastType = BeardType::None;
  UpdateStyle(Hair.Eyebrows, *Hair.EyebrowProfile);
}

template <class Style> void AccessoryManager::UpdateStyle(Worn<Style>& worn, const StyleProfile<Style>& profile) {
  // The type is recorded even if its object is then not found, so the warning comes once and not
  // in every update.
  if (std::exchange(worn.LastType, worn.Type) == worn.Type) return;
  if (worn.ActiveObject) Hair.ParentageManager->AddParentageSet({worn.ActiveObject, false});
  worn.ActiveObject = GetHairObject(profile.GetId(worn.Type));
  if (!worn.ActiveObject || worn.Type == Style{}) return;
  Hair.ParentageManager->AddParentageSet({worn.ActiveObject, true});
  Hair.LastUsedHairIndex = -1;  // the new style hasn't been coloured yet
}

Ref<SceneObject> AccessoryManager::GetHairObject(std::string_view id) const {
  if (id.empty()) return nullptr;
  if (const Transform* found = Hair.HairGroup->FindChild(id)) return &found->Object();
  Log::Warning(this, "Hair object not found. Make sure it has not been renamed.");
  return nullptr;
}

void AccessoryManager::UpdateHairMaterial() {
  if (Hair.HairMaterialIndex == 0) Hair.HairMaterialIndex = 1;  // the first material belongs to the shaved head
  // UpdateStyle sets the last index to -1, so that a new style is coloured even if the colour
  // stays the same.
  if (Hair.LastUsedHairIndex == Hair.HairMaterialIndex && Hair.LastUsedHairIndex >= 0) return;
  const auto& colors = Hair.HairMaterialProfile->UsableMaterials;
  const Ptr<Material> color = NearestMaterial(colors, Hair.HairMaterialIndex);
  Hair.LastUsedHairIndex = Hair.HairMaterialIndex;
  if (!color) return;

  // The colour isn't null here, so the list has a first entry. Beard and eyebrows keep the chosen
  // colour even with a shaved head.
  const bool isShaved = Hair.Hair.Type == HairType::ShavedMaleOnly;
  const int slot = Hair.Hair.Type == HairType::Poneytail ? 1 : 0;  // the first material of a ponytail is its band
  ChangeObjectMaterial(Hair.Hair.ActiveObject, isShaved ? colors.front().Material : color, slot);
  ChangeObjectMaterial(Hair.Beard.ActiveObject, color, 0);
  ChangeObjectMaterial(Hair.Eyebrows.ActiveObject, color, 0);
}

void AccessoryManager::UpdateEyeMaterial(bool forceUpdate) {
  if (std::exchange(Eyes.LastUsedEyeIndex, Eyes.EyeIndex) == Eyes.EyeIndex && !forceUpdate) return;
  // Also limits EyeIndex to the list. The slot comes from the creature profile, whichever renderer
  // has the eyes.
  if (const Ptr<Material> color = NearestMaterial(Eyes.EyeMaterialProfile->UsableMaterials, Eyes.EyeIndex))
    SetMaterialSlot(Eyes.AltEyeRenderer ? *Eyes.AltEyeRenderer : *Body.MeshRenderer,
                    Body.CreatureProfile->EyeMaterialIndex, color);
}

void AccessoryManager::CheckCompletion(bool isAwake) {
  if (Completion == MonsterActivationType::Now) CompleteChanges();
  // With OnAwake the completion follows a frame after the awake pass, so changes made until then
  // still count.
  if (Completion == MonsterActivationType::OnAwake && isAwake) DelayCompleteChanges().Detach();
}

Task<> AccessoryManager::DelayCompleteChanges() {
  co_await Wait::NextFrame(this);
  CompleteChanges();
}

void AccessoryManager::CompleteChanges() {
  // From now on CheckPreReqs fails and updates return early.
  _inDestructionMode = true;
  if (Hair.ParentageManager) Hair.ParentageManager->DestoryInactiveArmatureExtensions(Hair.HairGroup, *this);
}

// BodyMaterials is left out, since each update rebuilds it from the profile.
void AccessoryManager::BodyMaterialSettings::Describe(Fields& f) {
  f("creatureProfile", CreatureProfile);
  f("bodyMaterialIndex", BodyMaterialIndex);
  f("skinTone", SkinTone);
  f("meshRenderer", MeshRenderer);
  f("lastMaterialIndex", LastMaterialIndex);
}

// The active objects, last types and last colour index are left out; they only record what the
// updates have applied.
void AccessoryManager::HairSettings::Describe(Fields& f) {
  f("enableHair", EnableHair);
  f("hairProfile", HairProfile);
  f("beardProfile", BeardProfile);
  f("eyebrowProfile", EyebrowProfile);
  f("hairMaterialProfile", HairMaterialProfile);
  f("parentageManager", ParentageManager);
  f("hairGroup", HairGroup);
  f("hairType", Hair.Type);
  f("beardType", Beard.Type);
  f("eyebrowType", Eyebrows.Type);
  f("hairMaterialIndex", HairMaterialIndex);
}

void AccessoryManager::EyeSettings::Describe(Fields& f) {
  f("eyeMaterialProfile", EyeMaterialProfile);
  f("eyeIndex", EyeIndex);
  f("altEyeRenderer", AltEyeRenderer);
}

void AccessoryManager::RandomSettings::Describe(Fields& f) {
  f("randomizeBeastColor", BeastColor);
  f("randomizeSkinTone", SkinTone);
  f("randomizeHairType", HairType);
  f("allowRandomFemaleBaldness", AllowRandomFemaleBaldness);
  f("randomizeBeardType", BeardType);
  f("randomizeEyebrowType", EyebrowType);
  f("randomizeHairColor", HairColor);
  f("randomizeEyeColor", EyeColor);
}

void AccessoryManager::Describe(Fields& f) {
  f("isEnabled", IsEnabled);
  f("bodyMaterialSettings", Body);
  f("hairSettings", Hair);
  f("eyeSettings", Eyes);
  f("randomSettings", Randomize);
  f("completeChanges", Completion);
}
