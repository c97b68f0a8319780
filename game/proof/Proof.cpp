#include "game/proof/Proof.h"

#include "engine/drawing/DrawingTweens.h"
#include "engine/frames/ObjectTweens.h"
#include "engine/objects/Types.h"

using namespace engine;

namespace Verdalis {

void Proof::Describe(Fields& f) { FIELDS(f, Score, Sign, Harvest, Zoom, Sound, Picked, Robot) }

void Proof::WhenCreated() {
  Harvest->Clicked.Add({this, &Proof::Pick});
  Zoom->Changed.Add({this, &Proof::ZoomIn});
}

void Proof::Pick() {
  Score->SetText(Print(++_picked));
  Sound->PlayOnce(Picked);
  Robot->Play("work");
  PunchScale(*Sign, {0.2f, 0.2f}, 0.4f);
}

void Proof::ZoomIn(bool isOn) { ZoomTo(*Camera::Main(), isOn ? 900 : 1360, 0.5f); }

void RegisterProof() { Types::Add<Proof, ProofItem>(); }

}  // namespace Verdalis
