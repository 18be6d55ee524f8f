// Terrifies an enemy: it cowers where it stands, or trembles if it has no such pose.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "engine/assets/template.hpp"
#include "game/mechanics/statuses/enemy_status.hpp"

struct TerrorLook {
  float TrembleAmplitude = 0.04f;  // in metres
  float TrembleFrequency = 18;
  AssetRef<Template> Vfx;
  float VfxAboveHead = 0.25f;

  void Describe(Fields& f) {
    f("trembleAmplitude", TrembleAmplitude);
    f("trembleFrequency", TrembleFrequency);
    f("vfx", Vfx);
    f("vfxAboveHead", VfxAboveHead);
  }
};

// An enemy that is terrified already can't be terrified again, even under another key.
class EnemyTerror : public EnemyStatus<TerrorLook> {
 public:
  // If the enemy has no target, `cause` becomes its target.
  static bool Begin(Ref<AI> enemy, Name key, const TerrorLook& look = {}, Ref<SceneObject> cause = nullptr);
  static void End(Ref<AI> enemy, Name key);
  static bool CanTerrify(Ref<AI> enemy);
  static bool IsTerrified(Ref<AI> enemy);
  static bool Cowers(Ref<AI> enemy);

  static Ref<Transform> TrembleTargetOf(const AI& enemy);
  static Vec3 TrembleAt(double time, float seed, float amplitude, float frequency);

  void OnFrame() override { StopTrembling(); }  // before the animation sets the next pose
  void OnLateFrame() override;

 private:
  void Hold(AI& enemy, bool isHeld) override;
  void Ended() override;
  Task<> ShowOverHead(TerrorLook look);
  bool Trembles() const;
  void StopTrembling();

  Name _key;
  Ref<SceneObject> _vfx;
  Ref<Transform> _model;
  Vec3 _trembled;
  float _seed = 0;
  bool _cowers = false;
};
