#pragma once

#include "game/shell/sprites/Catalogue.h"
#include "game/values/Kinds.h"

namespace Verdalis {

// The shop's goods. Packs are counted from 0, in the order in which the shop's configuration has them.
class ShopSpriteSetup final : public engine::DataAsset {
 public:
  struct Chest {
    SpritePtr ChestSprite, ChestWindowSprite;  // closed and open

    void Describe(engine::Fields& f);
  };
  engine::OrderedMap<std::string, Chest> ChestSprites;
  engine::OrderedMap<BoosterType, SpritePtr> BoosterSprites;
  std::vector<SpritePtr> SoftPackSprites, HardPackSprites, MetaPackSprites;
  engine::OrderedMap<CurrencyType, SpritePtr> CurrencySprites;

  SpritePtr GetChestSprite(const std::string& type) const { return GetChest(type).ChestSprite; }
  SpritePtr GetChestWindowSprite(const std::string& type) const { return GetChest(type).ChestWindowSprite; }
  SpritePtr GetBoosterSprite(BoosterType type) const {
    return GetEntry(BoosterSprites, type, "No sprite for booster type {0}");
  }
  SpritePtr GetSoftPackSprite(int index) const {
    return GetEntry(SoftPackSprites, index, "No sprite for soft pack index {0}");
  }
  SpritePtr GetHardPackSprite(int index) const {
    return GetEntry(HardPackSprites, index, "No sprites for hard pack index {0}");
  }
  SpritePtr GetMetaPackSprite(int index) const {
    return GetEntry(MetaPackSprites, index, "No sprites for roulette tokens pack index {0}");
  }
  SpritePtr GetCurrencySpriteByType(CurrencyType type) const { return FindEntry(CurrencySprites, type); }

  void Describe(engine::Fields& f) override;

 private:
  Chest GetChest(const std::string& type) const { return GetEntry(ChestSprites, type, "No sprite for chest type {0}"); }
};

}  // namespace Verdalis
