#include "game/state/BaseStateController.h"

#include "framework/xml/XmlRecord.h"

namespace Verdalis {
namespace {

// The fields of a controller, which itself can't be copied as records are.
struct SavedPart {
  BaseStateController* Controller = nullptr;
  void Describe(engine::Fields& f) { Controller->Describe(f); }
};

}  // namespace

void BaseStateController::Load(VQ::XmlNode node) {
  SavedPart part{this};
  VQ::LoadFields(node, part);
}

void BaseStateController::Save(VQ::XmlElement element) { VQ::SaveFields(element, SavedPart{this}); }

}  // namespace Verdalis
