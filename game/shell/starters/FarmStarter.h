#pragma once

#include "game/shell/starters/BaseStarter.h"

namespace Verdalis {

struct FarmScope;

class FarmStarter final : public BaseStarter {
 public:
  static FarmStarter& Of(const engine::Object& object);  // of the scene that the object is in
  bool IsReady() const { return _scope != nullptr; }     // the level's managers are there
  FarmScope& Scope() const;
  FarmStarter();
  ~FarmStarter() override;

 protected:
  void Init() override;

 private:
  struct Neighbours;
  std::unique_ptr<Neighbours> _neighbours;
  std::shared_ptr<FarmScope> _scope;
};

}  // namespace Verdalis
