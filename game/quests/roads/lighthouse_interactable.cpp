// The beacon of the lighthouse, which the hero lights again.
#include "engine/render/sprite.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/quests/mark_quests.hpp"
#include "game/world/mechanism.hpp"
#include "game/world/mechanisms/env_torch.hpp"

class LighthouseInteractable : public Mechanism {
 public:
  LighthouseInteractable() : Mechanism({.FromEnd = 2}) {}

  bool CanInteract() const override { return Mechanism::CanInteract() && !_torch->Flag(); }
  LocString Name() const override { return {"Master", "Lit"}; }
  Task<Ptr<Sprite>> IconProvider() override { return AssetRef<Sprite>("function_icon_fire").LoadSafe(); }

  void OnFirstFrame() override {
    if (_torch->Flag()) CompleteQuest();  // in case a save has the fire, but not the step
  }
  void Describe(Fields& f) override {
    f("sfx", _sfx);
    f("torch", _torch, Fill::Parent);
  }

 private:
  Task<> Use(Ref<Player>) override {
    SoundManager::PlaySfx(Tf().Position(), _sfx);
    _torch->Activate();
    CompleteQuest();
    co_return;
  }

  static void CompleteQuest() {
    MarkCompleted(HeroQuests().RestoreTheLighthouse.RebuildTheBeacon);
    MarkActive(HeroQuests().RestoreTheLighthouse.WordsOfTheElder);
  }

  Ptr<AudioEffect> _sfx;
  Ref<EnvTorch> _torch;
};
REGISTER_TYPE(LighthouseInteractable);
