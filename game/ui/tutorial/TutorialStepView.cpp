#include "game/ui/tutorial/TutorialStepView.h"

#include "engine/frames/Frames.h"
#include "game/events/TutorialEvents.h"
#include "game/ui/Texts.h"
#include "game/values/LogTags.h"

namespace Verdalis {
namespace {

constexpr std::string_view PaddockRobot = "PaddockRobot";

void Mirror(engine::Layout& layout, bool isMirrored) {
  layout.Owner().SetLocalRotation({0, isMirrored ? 180.0F : 0.0F, 0});
}

void PlaceAt(engine::Layout& layout, engine::Vector2 anchor, engine::Vector2 position) {
  layout.SetAnchor(anchor);
  layout.SetAnchoredPosition(position);
}

void Lift(engine::Layout& layout, float height) {
  layout.SetAnchoredPosition(layout.AnchoredPosition() + engine::Vector2{0, height});
}

engine::Rect Around(const engine::Rect& one, const engine::Rect& other) {
  if (one == engine::Rect()) return other;
  if (other == engine::Rect()) return one;
  const float x = std::min(one.X, other.X), y = std::min(one.Y, other.Y);
  return {x, y, std::max(one.Max().X, other.Max().X) - x, std::max(one.Max().Y, other.Max().Y) - y};
}

bool Overlap(const engine::Rect& one, const engine::Rect& other) {
  return one.X < other.Max().X && other.X < one.Max().X && one.Y < other.Max().Y && other.Y < one.Max().Y;
}

}  // namespace

void TutorialStepView::Describe(engine::Fields& f) {
  FIELDS(f, StepText, DragHand, Pointer, WholeScreenTapZone, OldManRoot, TextRootBubbleRoot, TextBubbleBack,
         TextBubbleFairBack, TextBubbleTextBlock, OldMan, OldManFull, OldManHands, OldManFair, OldManRobot, RobotFigure,
         OldManCanvas)
}

// After the views have been refreshed and before the frame is drawn.
void TutorialStepView::WhenEnabled() { engine::Frames::Each().Layout.Add({this, &TutorialStepView::Place}); }
void TutorialStepView::WhenDisabled() { engine::Frames::Each().Layout.Remove({this, &TutorialStepView::Place}); }

void TutorialStepView::InitStep(const TutorialStepDesc& step, const std::string& tutorialName, int stepIndex) {
  HoleScreen& screen = *HoleScreen::Instance();
  screen.Reset();
  if (step.HideBackground) screen.HideTint();
  _holes.clear();
  _wasPlaced = false;
  for (const TutorialHoleInfo& each : step.Holes) {
    if (const int index = screen.ShowHole({.IsSquare = each.IsSquare}); index >= 0) _holes.push_back({index, each});
    VQ::EventManager::Fire(Events::Tutorials::TutorialTargetFound{each.TargetParam});
  }

  DragHand->Hide();
  _drag.reset();
  if (step.DragInfo.Visible) {
    _drag = step.DragInfo;
    DragHand->Show();
  }
  Pointer->Hide();
  _pointer = step.PointerInfo;
  if (_pointer.Visible) {
    Pointer->Show();
    Pointer->StartAnimation(_pointer.InvertSpriteX);
  }
  const auto isHe = [](const TutorialHoleInfo& each) { return each.TargetParam == PaddockRobot; };
  if (stepIndex == 0 || std::ranges::any_of(step.Holes, isHe)) MeetRobot();
  ShowSpeaker(step.OldmanInfo);
  ShowBubble(step.BubbleInfo, tutorialName, stepIndex);
  WholeScreenTapZone->SetActive(step.UseWholeScreenTapArea);
}

// The one in the paddock at whom steps point speaks for himself, also when he works somewhere by then.
void TutorialStepView::MeetRobot() {
  if (const TutorialTarget* robot = TutorialTarget::Find(TutorialHoleTargetType::Custom, PaddockRobot))
    RobotFigure->SetSkins(robot->Owner().Parent()->Find("Figure")->Get<engine::FigureGraphic>()->Skins());
}

void TutorialStepView::ShowSpeaker(const OldmanInfo& speaker) {
  OldManRoot->Owner().SetActive(speaker.Visible);
  if (!speaker.Visible) return;
  OldMan->SetActive(speaker.Type == TutorialOldManType::Default);
  OldManFull->SetActive(speaker.Type == TutorialOldManType::Full);
  OldManHands->SetActive(speaker.Type == TutorialOldManType::Hands);
  OldManFair->SetActive(speaker.Type == TutorialOldManType::Fair);
  OldManRobot->SetActive(speaker.Type == TutorialOldManType::Robot);
  Mirror(*OldManRoot, speaker.InvertedX);
  PlaceAt(*OldManRoot, speaker.Anchor, speaker.AnchoredPosition);
  OldManCanvas->SortingLayer = speaker.UseCameraSorting ? speaker.SortingLayer : engine::SortingLayer{};
  OldManCanvas->SortingOrder = speaker.UseCameraSorting ? speaker.SortingIndex : OldmanInfo::DefaultSortingOrder;
  OldManCanvas->SortsOnItsOwn = speaker.UseCameraSorting;
}

void TutorialStepView::ShowBubble(const TextBubbleInfo& bubble, const std::string& tutorialName, int stepIndex) {
  TextRootBubbleRoot->Owner().SetActive(bubble.Visible);
  if (!bubble.Visible) return;
  TextBubbleBack->Owner().SetActive(!bubble.IsFairBubble);
  TextBubbleFairBack->Owner().SetActive(bubble.IsFairBubble);
  engine::Layout& back = bubble.IsFairBubble ? *TextBubbleFairBack : *TextBubbleBack;
  Mirror(back, bubble.InvertedX);
  back.SetSize(bubble.Size);
  TextBubbleTextBlock->SetSize(bubble.Size);
  PlaceAt(*TextRootBubbleRoot, bubble.Anchor, bubble.AnchoredPosition);
  const int textIndex = bubble.OverrideTextStepIndex < 0 ? stepIndex : bubble.OverrideTextStepIndex;
  StepText->SetText(Trans(engine::Format("Gameplay.Tutorials.{0}.Step_{1}", tutorialName, textIndex)));

  engine::Object& root = TextRootBubbleRoot->Owner();
  engine::Tweens::KillAll(root);
  root.SetLocalScale({0.7F, 0.7F, 1});
  engine::ScaleTo(root, {1, 1, 1}, 0.3F).SetEase(engine::Ease::OutBack);
}

bool TutorialStepView::OnTutorialEvent(TutorialEventType type, const std::optional<std::string>& param) {
  std::erase_if(_holes, [&](const OpenHole& each) {
    const bool closes = each.Info.Event == type && (each.Info.EventParam.empty() || param == each.Info.EventParam);
    if (closes) HoleScreen::Instance()->HideHole(each.Index);
    return closes;
  });
  if (_drag && _drag->Event == type && param == _drag->EventParam) {
    DragHand->Hide();
    _drag.reset();
  }
  return _holes.empty();
}

void TutorialStepView::Place() {
  constexpr float Margin = 36;  // around a target that its hole fits
  for (const auto& [index, info] : _holes) {
    const engine::Rect area = AreaOf(info.Target, info.TargetParam, info.Center);
    HoleScreen::Hole hole{area.Center() + info.Offset, info.RadiusX, info.RadiusY, info.IsSquare};
    if (hole.RadiusX == 0 && area.Width > 0) {
      const float share = info.IsSquare ? 1 : 0.5F;
      hole.RadiusX = (area.Width + 2 * Margin) * share;
      hole.RadiusY = (area.Height + 2 * Margin) * share;
    }
    HoleScreen::Instance()->MoveHole(index, hole);
  }
  if (_drag) {
    const engine::Rect view = engine::Layout::Of(&Owner())->WorldRect();
    const auto placeOf = [&](TutorialHoleTargetType type, const std::string& param) {
      constexpr float Edge = 60;  // stands for what lies beyond it: a robot held there turns the page
      const engine::Vector2 place = AreaOf(type, param, {}).Center() + _drag->Offset;
      return engine::Vector2{std::clamp(place.X, view.X + Edge, view.Max().X - Edge), place.Y};
    };
    DragHand->SetDragCoords(placeOf(_drag->Source, _drag->SourceParam), placeOf(_drag->Target, _drag->TargetParam));
  }
  if (_pointer.Visible) {
    const TutorialTarget* target = TutorialTarget::Find(_pointer.Target, _pointer.TargetParam);
    const engine::Vector2 scale = Owner().Scale().Flat();
    Pointer->Owner().SetActive(target ? target->IsSeen() : _pointer.Target == TutorialHoleTargetType::Point);
    Pointer->SetPointerCoords((target ? target->Area().Center() : engine::Vector2()) + _pointer.Offset * scale);
  }
  StepAside();
  _wasPlaced = true;
}

// The nearest height at which all holes can be seen; without one he stays.
void TutorialStepView::StepAside() {
  const engine::Rect speech = SpeechArea(), view = engine::Layout::Of(&Owner())->WorldRect();
  std::vector<engine::Rect> targets;
  for (const OpenHole& each : _holes)
    if (const engine::Rect area = HoleScreen::Instance()->Holes()[static_cast<size_t>(each.Index)].Area();
        area.Width > 0)
      targets.push_back(area);
  const auto isFree = [&](float way) {
    const engine::Rect there{speech.X, speech.Y + way, speech.Width, speech.Height};
    return std::ranges::none_of(targets, [&](const engine::Rect& each) { return Overlap(each, there); });
  };
  if (isFree(0)) return;
  std::vector<float> ways;
  for (const engine::Rect& each : targets) {
    ways.push_back(each.Max().Y - speech.Y);
    ways.push_back(each.Y - speech.Max().Y);
  }
  std::ranges::sort(ways, {}, [](float way) { return std::abs(way); });
  for (const float way : ways) {
    if (speech.Y + way < view.Y || speech.Max().Y + way > view.Max().Y || !isFree(way)) continue;
    const float height = way / Owner().Scale().Y;
    Lift(*OldManRoot, height);
    Lift(*TextRootBubbleRoot, height);
    return;
  }
}

engine::Rect TutorialStepView::SpeechArea() const {
  engine::Rect area;
  for (const auto& each : {OldMan, OldManFull, OldManHands, OldManFair, OldManRobot})
    if (each->IsActive()) area = engine::Layout::Of(each.Get())->WorldRect();
  const engine::Object& root = TextRootBubbleRoot->Owner();
  if (!root.IsActive()) return area;
  const engine::Rect now = TextBubbleTextBlock->WorldRect();
  const engine::Vector2 at = root.Position().Flat();
  const float scale = root.LocalScale().X;
  return Around(area,
                {at.X + (now.X - at.X) / scale, at.Y + (now.Y - at.Y) / scale, now.Width / scale, now.Height / scale});
}

engine::Rect TutorialStepView::AreaOf(TutorialHoleTargetType type, const std::string& param, engine::Vector2 fallback) {
  if (const TutorialTarget* target = TutorialTarget::Find(type, param))
    return target->IsSeen() ? target->Area() : engine::Rect();
  if (type == TutorialHoleTargetType::Point) return {fallback.X, fallback.Y, 0, 0};
  if (_wasPlaced) return {};
  BoosterType booster = BoosterType::Unknown;
  if (type != TutorialHoleTargetType::WindowBoosterButton)  // the player may have done something else with it
    VQ::Log::TraceWarningFormat(VerdalisLogTag::Tutorial, "Unsupported HoleTarget '{0}' '{1}'", type, param);
  else if (!engine::Parse(param, booster))
    VQ::Log::TraceErrorFormat(VerdalisLogTag::Tutorial, "Can't parse target param '{0}' into valid BoosterType", param);
  return {};
}

}  // namespace Verdalis
