#pragma once

#include <memory>
#include <string>

#include "game/values/Kinds.h"

namespace engine {
class Fields;
class Object;
class Sprite;
class Template;
}  // namespace engine

namespace Verdalis {

class FarmInfoProvider;

// How the truck looks in a region where it has a look of its own.
struct TruckOverrideEntry {
  std::shared_ptr<engine::Template> TruckViewContentPrefab;
  std::shared_ptr<engine::Sprite> QuestIcon;
  std::shared_ptr<engine::Sprite> SuccessfulRankupWindowIcon;
  std::string LocaleId;

  void Describe(engine::Fields& f);
};

// The pictures of the truck, wherever they come from.
class IFarmArt {
 public:
  virtual ~IFarmArt() = default;
  // Null where the truck looks as everywhere.
  virtual const TruckOverrideEntry* GetTruckOverrideEntry(int regionSpritesIndex, int truckStage) const = 0;
  virtual engine::Object* GetTruckViewContentInstance(int truckStage) const = 0;
  virtual std::shared_ptr<engine::Sprite> GetQuestIcon(QuestType questType, std::string_view additionalKey) const = 0;
};

// The truck's look, which follows the stage that its upgrades have reached.
class TruckInfoProvider {
 public:
  TruckInfoProvider(const FarmInfoProvider& farmInfoProvider, const IFarmArt* art)
      : _farmInfoProvider(farmInfoProvider), _art(art) {}

  int CurTruckStage() const;
  std::string TruckRobotType() const;  // "truck2"
  engine::Object* GetTruckViewContentInstance() const;
  std::shared_ptr<engine::Sprite> GetTruckQuestIcon() const;
  std::shared_ptr<engine::Sprite> GetSuccessfulRankupWindowIcon() const;  // null without a look of its own
  std::string GetTruckLocaleId() const;

 private:
  const TruckOverrideEntry* Override() const;

  const FarmInfoProvider& _farmInfoProvider;
  const IFarmArt* _art;
};

}  // namespace Verdalis
