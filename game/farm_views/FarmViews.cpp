#include "game/farm_views/FarmViews.h"

#include "game/farm_views/AutomateButton.h"
#include "game/farm_views/BarnView.h"
#include "game/farm_views/BoosterButton.h"
#include "game/farm_views/CameraZoom.h"
#include "game/farm_views/ClosedFieldStates.h"
#include "game/farm_views/ConveyorsView.h"
#include "game/farm_views/DraggableObjectManager.h"
#include "game/farm_views/DroneController.h"
#include "game/farm_views/FarmBottomUI.h"
#include "game/farm_views/FarmQuestCard.h"
#include "game/farm_views/FarmSpritesController.h"
#include "game/farm_views/FarmTopUI.h"
#include "game/farm_views/FarmerView.h"
#include "game/farm_views/FarmersDog.h"
#include "game/farm_views/FieldFarmerSittingPlaceView.h"
#include "game/farm_views/FieldPlacesController.h"
#include "game/farm_views/FieldViewContent.h"
#include "game/farm_views/Hiders.h"
#include "game/farm_views/MachineUpgradeButton.h"
#include "game/farm_views/PaddockView.h"
#include "game/farm_views/ParticlesView.h"
#include "game/farm_views/QuestGuide.h"
#include "game/farm_views/RoadView.h"
#include "game/farm_views/RobotSign.h"
#include "game/farm_views/SaleButton.h"
#include "game/farm_views/SparrowRunner.h"
#include "game/farm_views/StepAlphaAnimation.h"
#include "game/farm_views/TruckView.h"
#include "game/farm_views/TutorialObjects.h"

namespace Verdalis {

void RegisterFarmViews() {
  engine::Types::Add<
      ActiveQuestBasedHider, AndHider, AnyFieldUpgradeBasedHider, AutomateButton, BarnView, BoosterButton, CameraZoom,
      ClosedFieldStates, ConveyorView, ConveyorsView, DraggableObjectManager, DroneController, DropArea,
      FarmBasicsTutorialObject, FarmBottomUI, FarmQuestCard, FarmSpritesController, FarmTopUI, FarmerView, FarmersDog,
      FieldBasedHider, FieldBlockView, FieldFarmerSittingPlaceView, FieldPlacesController, FieldView, FieldViewContent,
      GroundColor, LevelBasedHider, MachineRobotView, MachineUpgradeButton, OrHoder, PaddockButton,
      PaddockDragTutorialObject, PaddockRobotView, PaddockUpgradeTutorialObject, PaddockView, ParticlesView, QuestGuide,
      RoadView, RobotFairTutorialObject, RobotSign, SaleButton, SidewaysPass, SparrowLandPoint, SparrowRunner,
      StepAlphaAnimation, TruckView, TutorialFieldDropAreaHider, UpgradeFieldHider, WorkerGrip>();
}

}  // namespace Verdalis
