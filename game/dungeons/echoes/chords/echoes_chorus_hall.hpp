// An enemy that falls near one of the hall's masks rises again, pale, each time that it falls there. The hero breaks
// the masks, and then the fallen stay down.
#pragma once
#include "game/dungeons/echoes/echoes_trial.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_chorus.hpp"

class AudioEffect;
class EchoesChorusMask;
class Health;
class Material;

class EchoesChorusHall : public EchoesTrial<EchoesChorus> {
 public:
  int Living() const;  // enemies, including those about to rise

  LocString TaskText() const override;
  void ShowTask() override;
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  struct Fallen {
    Vec3 At;
    Quat Rotation;
    Ref<AsyncObjectSpawner> Source;
    bool IsSkeleton;  // skeletons come out of the ground
  };

  EchoesChorus Roll(const Guid&, std::string_view, int floor) const override { return {int(_masks.size()), floor}; }
  void Arrange() override {}
  void OnHeroEntered() override;
  void OnAttached() override;

  void Follow(AsyncObjectSpawner& spawner, bool isEcho = false);
  void Watch(SceneObject& body, Ref<AsyncObjectSpawner> source, bool isEcho);
  void OnDied(Ref<SceneObject> body, Ref<AsyncObjectSpawner> source);
  Task<> EchoLater(Fallen fallen);
  Ref<AsyncObjectSpawner> Echo(const Fallen& fallen);
  void OnMaskBroken(int mask);

  bool SlotsSettled() const;
  Task<> SolveOnceClear();
  void Open();

  std::vector<Ref<EchoesChorusMask>> _masks;
  std::vector<Ref<AsyncObjectSpawner>> _slots;
  Ptr<AudioEffect> _echoSfx, _openSfx;
  Ptr<Template> _echoFx;
  Ptr<Material> _echoMaterial;

  std::vector<Vec3> _maskCentres;
  std::vector<Ref<Health>> _watched;
  int _pending = 0, _echoes = 0;
  double _enteredAt = -1;
  bool _echoShown = false;
};
