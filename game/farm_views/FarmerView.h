#pragma once

#include "game/ui/GameComponent.h"

namespace Verdalis {

class Field;

// Whoever works on a field, the farmer or a robot. In step with the field's cycle he goes out along the rows and brings
// the crop back to the pile; while nobody has started him he waits there.
class FarmerView final : public GameComponent {
 public:
  engine::Handle<engine::Object> StorageStop;  // beside it, where the pile is
  engine::Handle<engine::FigureRenderer> Figure;
  engine::Handle<engine::SpriteRenderer> Load;  // that he carries back
  engine::Handle<engine::Object> BoosterRoot;   // what the delivery booster adds to his look
  std::string IdleAnimationInfo = "idle", BackAnimationInfo = "walk";
  std::vector<std::string> WorkingAnimations = {"reap"};  // on his way out he does one of them

  void Follow(const Field& field, float farmersSpeed);
  void SetStop(engine::Vector3 stop);  // where he turns round; he goes on to a new one from where he is
  void SetAlpha(float alpha) { Figure->Color.A = Load->Color.A = alpha; }
  void SetBoosted(bool isBoosted) { BoosterRoot->SetActive(isBoosted); }
  void Describe(engine::Fields& f) override;

 private:
  enum class State { Unset, WalkingToField, WalkingToStorage, Waiting };
  void DressAs(const std::string& workerName);
  void Enter(State state);
  std::string AnimationFor(State state) const;
  float OutwardShare(float progress) const;

  State _state = State::Unset;
  std::string _workerName;
  engine::Vector3 _stop, _from;  // where he turns round, and where the way out began
  float _fromShare = 0;          // of the way out, when it began there
  float _turn = 0.5F;            // the share of the cycle after which he turns round
  float _progress = 0;
};

}  // namespace Verdalis
