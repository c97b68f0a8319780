/*
 * Runs tweens as nodes in one list, which the tween pass of each frame walks in short slices of
 * time. A node turns its elapsed time into a loop and a moment in that loop; a step then applies
 * its change, and a sequence passes the moment on to its steps, which may be sequences too.
 * Callbacks run in the midst of this and may stop, rewind or kill what is walked, so after each of
 * them the walk is asked whether it goes on. Dead nodes stay in the list until the end of the
 * frame or until scenes free their objects.
 */
#include "engine/frames/Tween.h"

#include <numbers>

#include "engine/base/Lists.h"
#include "engine/frames/Frames.h"
#include "engine/objects/Scenes.h"

namespace engine {
namespace {

// Whole microseconds: the same moments are the same number, however many frames led to them.
using Ticks = int64_t;
constexpr double TicksPerSecond = 1e6;
constexpr Ticks Slice = 16'667;  // a long frame is walked in slices of a 60th of a second

Ticks ToTicks(double seconds) { return std::llround(seconds * TicksPerSecond); }

}  // namespace

struct Tween::Node {
  // As it was built.
  LifeSign Target, Owner;
  std::function<Change(bool isRelative)> Begin;  // of a step
  std::vector<std::shared_ptr<Node>> Steps;      // of a sequence, by their start
  Ticks Start = 0;                               // in the sequence that holds it
  Ticks Delay = 0, Length = 0;                   // Length is one loop's
  Ticks LastStart = 0;                           // of what was last appended
  int Loops = 1;
  engine::Ease Ease = engine::Ease::OutQuad;
  // A nested one is moved by its sequence alone: `Advance` passes over it and the list lets go of
  // it.
  bool IsRelative = false, IsNested = false, AutoKill = true;
  std::function<void()> Started, Completed;

  // As it runs.
  double Elapsed = 0;
  Change Apply;
  int Loop = 0;
  int Turn = 0;  // another number after each call that moves it or ends it
  bool IsPlaying = true, HasStarted = false, IsComplete = false, IsKilled = false;
  // Set by `Complete` on an endless tween, which makes the running loop the last.
  bool EndsWithLoop = false;

  // One walk through it; ends when a callback stops, moves or kills what is walked, or destroys its owner.
  struct Walk {
    Node& Root;
    bool Completes = false, WithCallbacks = true;
    int Turn = Root.Turn;
    // Completing also moves a tween that is paused, so only an ordinary walk asks whether it
    // plays.
    bool GoesOn() const { return Root.Turn == Turn && Root.IsAlive() && (Completes || Root.IsPlaying); }
  };

  bool IsAlive() const {
    return !IsKilled && (!Target.WasGiven() || Target.Lives()) && (!Owner.WasGiven() || Owner.Lives());
  }
  // One below the greatest int, so that the number of loops, one more than this, still fits.
  int LastLoop() const { return EndsWithLoop ? Loop : Loops < 0 ? std::numeric_limits<int>::max() - 1 : Loops - 1; }
  // An endless loop without length would never let go.
  Ticks LoopLength() const { return Length == 0 && Loops < 0 ? Slice : Length; }
  Ticks Total() const { return Delay + Length * std::max(Loops, 1); }

  static void Tell(const std::function<void()>& callback, const Walk& walk) {
    if (callback && walk.WithCallbacks) Guarded(callback);
  }

  void GoTo(Ticks moment, const Walk& walk);
  void GoInLoop(Ticks moment, const Walk& walk);
  void Advance(double seconds);
  void PutBack();
  void Kill() {
    ++Turn;
    IsKilled = true;
  }
};

// To a moment since its start, delay and all loops included.
void Tween::Node::GoTo(Ticks moment, const Walk& walk) {
  moment -= Delay;
  // Still in its delay. One that has started can be sent back before its start by the ease of its
  // sequence, and then rests at moment 0.
  if (!IsAlive() || (moment < 0 && !HasStarted)) return;
  if (!HasStarted) {
    HasStarted = true;
    Tell(Started, walk);
    if (!walk.GoesOn() || !IsAlive()) return;
  }

  moment = std::max<Ticks>(moment, 0);
  const Ticks length = LoopLength();
  const int last = LastLoop();
  // With a delay of 0.5 s and 3 loops of 1 s, 2.7 s are 2.2 s after the delay: loop 2, 0.2 s into
  // it. At 3.5 s the limit keeps it in loop 2, at its end. It is applied before the cast, so that
  // a huge quotient fits.
  const int loop = length == 0 ? last : static_cast<int>(std::min<Ticks>(moment / length, last));
  while (Loop < loop) {
    // Each loop passed is first walked to its end, so that no callback of its steps is left out
    // when one move spans several loops.
    GoInLoop(length, walk);
    if (!walk.GoesOn()) return;
    // From the last to the first, so that where several steps change the same value, the start
    // value of the earliest remains.
    for (size_t i = Steps.size(); i-- > 0;) Steps[i]->PutBack();
    ++Loop;
  }
  Ticks inLoop = std::min(moment - loop * length, length);
  GoInLoop(inLoop, walk);
  // A step that its sequence moves back and forth over its end completes only once.
  if (!walk.GoesOn() || Loop < last || inLoop < length || IsComplete) return;
  // Set before the callback: a `Restart` in it clears this again, and `Advance` then doesn't kill
  // the tween.
  IsComplete = true;
  IsPlaying = false;
  Tell(Completed, walk);
}

void Tween::Node::GoInLoop(Ticks moment, const Walk& walk) {
  float share = Length == 0 ? 1 : static_cast<float>(static_cast<double>(moment) / static_cast<double>(Length));
  if (Begin) {
    bool went = Guarded([&] {
      // The start value is read once, at the first run; later loops and restarts use the same
      // change.
      if (!Apply) Apply = Begin(IsRelative);
      Apply(Eased(Ease, share));
    });
    // An exception ends this step only; a sequence around it goes on with the others.
    if (!went) Kill();
    return;
  }
  // The ease of a sequence bends its time: if it gives 0.25 at half of 2 s, the steps are moved to
  // 0.5 s.
  if (Ease != engine::Ease::Linear)
    moment = std::llround(static_cast<double>(Eased(Ease, share)) * static_cast<double>(Length));
  for (size_t i = 0; i < Steps.size() && walk.GoesOn(); ++i) {
    Node& step = *Steps[i];
    Ticks inStep = moment - step.Start;
    // What a finished step left is free to be changed by others.
    if ((inStep < 0 && !step.HasStarted) || (step.IsComplete && inStep >= step.Total())) continue;
    step.GoTo(inStep, walk);
  }
}

void Tween::Node::Advance(double seconds) {
  if (!IsAlive() || !IsPlaying || IsNested) return;
  // The sum is kept in seconds and rounded as a whole, so rounding errors of single slices don't
  // add up.
  Elapsed += seconds;
  GoTo(ToTicks(Elapsed), {*this});
  if (IsComplete && AutoKill) Kill();
}

void Tween::Node::PutBack() {
  for (size_t i = Steps.size(); i-- > 0;) Steps[i]->PutBack();
  // Only what has run has something to put back. `Apply` itself is kept, with the start value in
  // it.
  if (HasStarted && Apply && IsAlive()) Guarded([&] { Apply(0); });
  Elapsed = 0;
  Loop = 0;
  HasStarted = IsComplete = EndsWithLoop = false;
}

class TweenList {
 public:
  using Entry = std::shared_ptr<Tween::Node>;

  static std::vector<Entry>& All() {
    static std::vector<Entry> all;
    return all;
  }

  static Entry Add(const Living& target) {
    Entry node = std::make_shared<Tween::Node>();
    node->Target = LifeSign(&target);
    return All().emplace_back(std::move(node));
  }

  static Tween AddStep(const Living& target, float seconds, std::function<Change(bool)> begin) {
    Entry node = Add(target);
    node->Length = ToTicks(static_cast<double>(std::max(seconds, 0.0F)));
    node->Begin = std::move(begin);
    return Tween(std::move(node));
  }

  static void Step() {
    double seconds = static_cast<double>(Clock::FrameSeconds());
    // The small deduction keeps a frame of a 60th of a second at one slice in spite of rounding;
    // 0.05 s give three. At least one is walked, so steps without length finish even in a frame
    // without time.
    int slices = std::max(1, static_cast<int>(std::ceil(seconds * 60 - 0.001)));
    for (int slice = 0; slice < slices; ++slice)
      // What a callback starts takes its first step in the next slice, as it would in the next frame.
      for (size_t i = 0, count = All().size(); i < count; ++i) All()[i]->Advance(seconds / slices);
  }

  static void DropEnded() {
    TakeOut(All(), [](const Entry& each) { return each->IsNested || !each->IsAlive(); });
  }

  static void Kill(const Living& target) {
    LifeSign sign(&target);
    for (Entry& each : All())
      if (!each->IsNested && (each->Target == sign || each->Owner == sign)) each->Kill();
  }
};

Tween::Node& Tween::Get() const {
  // Setters on an empty handle throw, whereas `Play`, `Kill` and the like do nothing.
  if (!_node) ThrowDeadHandle("Tween", false);
  return *_node;
}

template <class T>
Tween& Tween::Set(T Node::*field, std::type_identity_t<T> value) {
  Get().*field = std::move(value);
  return *this;
}

Tween& Tween::SetEase(Ease ease) { return Set(&Node::Ease, ease); }
Tween& Tween::SetDelay(float seconds) { return Set(&Node::Delay, ToTicks(static_cast<double>(seconds))); }
Tween& Tween::SetLoops(int count) { return Set(&Node::Loops, count); }
Tween& Tween::SetRelative() { return Set(&Node::IsRelative, true); }
Tween& Tween::SetOwner(const Living& owner) { return Set(&Node::Owner, LifeSign(&owner)); }
Tween& Tween::SetAutoKill(bool autoKill) { return Set(&Node::AutoKill, autoKill); }
Tween& Tween::OnStart(std::function<void()> act) { return Set(&Node::Started, std::move(act)); }
Tween& Tween::OnComplete(std::function<void()> act) { return Set(&Node::Completed, std::move(act)); }

bool Tween::IsAlive() const { return _node && _node->IsAlive(); }
bool Tween::IsPlaying() const { return IsAlive() && _node->IsPlaying && !_node->IsNested; }
bool Tween::IsComplete() const { return _node && _node->IsComplete; }

void Tween::Play() {
  if (IsAlive() && !_node->IsComplete) _node->IsPlaying = true;
}

void Tween::Pause() {
  if (IsAlive()) _node->IsPlaying = false;
}

void Tween::Rewind() {
  if (!IsAlive()) return;
  // Ends a walk that is under way when a callback calls this.
  ++_node->Turn;
  _node->PutBack();
  _node->IsPlaying = false;
}

void Tween::Restart() {
  Rewind();
  Play();
}

void Tween::Complete(bool withCallbacks) {
  if (!IsAlive() || _node->IsComplete) return;
  // Keeps the node while callbacks run, which may drop this handle.
  std::shared_ptr<Node> node = _node;
  ++node->Turn;
  node->EndsWithLoop = node->Loops < 0;
  // For an endless tween in its third loop, this is the delay and three loops.
  Ticks end = node->Delay + node->LoopLength() * (node->LastLoop() + 1);
  Node::Walk walk{*node, true, withCallbacks};
  // Goes on from the elapsed time in slices, not in one leap, so that steps side by side take
  // turns and callbacks keep their order as in play.
  for (Ticks moment = ToTicks(node->Elapsed); walk.GoesOn() && !node->IsComplete;)
    node->GoTo(moment = std::min(moment + Slice, end), walk);
  if (node->IsComplete && node->AutoKill) node->Kill();
}

void Tween::Kill() {
  if (_node) _node->Kill();
}

Sequence::Sequence(const Living& owner) : Tween(TweenList::Add(owner)) { SetEase(Ease::Linear); }

void Sequence::Add(int64_t start, const Tween& step) {
  Node& node = *step._node;
  auto& steps = Get().Steps;
  node.IsNested = true;
  node.Start = start;
  node.Loops = std::max(node.Loops, 1);
  // Behind those with the same start. `GoInLoop` walks the steps in this order.
  auto behind = std::ranges::upper_bound(steps, start, {}, [](const auto& each) { return each->Start; });
  steps.insert(behind, step._node);
  // The step's length, delay and loops are read now, so they have to be set before it is added. A
  // step of 1 s with a delay of 0.5 s, appended at 2 s, makes the length 3.5 s.
  Get().Length = std::max(Get().Length, start + node.Total());
}

Sequence& Sequence::Append(const Tween& step) {
  Add(Get().LastStart = Get().Length, step);
  return *this;
}
Sequence& Sequence::Join(const Tween& step) {
  Add(Get().LastStart, step);
  return *this;
}
Sequence& Sequence::Insert(float seconds, const Tween& step) {
  Add(ToTicks(static_cast<double>(seconds)), step);
  return *this;
}
Sequence& Sequence::AppendInterval(float seconds) {
  // The pause counts as appended, so a `Join` after it starts together with the pause.
  Get().LastStart = Get().Length;
  Get().Length += ToTicks(static_cast<double>(seconds));
  return *this;
}

Sequence& Sequence::AppendCallback(std::function<void()> act) {
  // A node without length completes as soon as the sequence reaches it, which calls the function.
  return Append(Tween(std::make_shared<Node>()).OnComplete(std::move(act)));
}
Sequence& Sequence::InsertCallback(float seconds, std::function<void()> act) {
  return Insert(seconds, Tween(std::make_shared<Node>()).OnComplete(std::move(act)));
}

Tween MakeStep(const Living& target, float seconds, std::function<Change(bool)> begin) {
  return TweenList::AddStep(target, seconds, std::move(begin));
}

float SwingAt(const Swings& swings, float share) {
  // Half waves that fade evenly: with a count of 10 it is out 0.95 at a share of 0.05, and at 0.15
  // it is -0.85 times the elasticity.
  float out = std::sin(share * static_cast<float>(swings.Count) * std::numbers::pi_v<float>) * (1 - share);
  return share >= 1 ? 0 : out < 0 ? out * swings.Elasticity : out;
}

void Tweens::KillAll(const Living& target) { TweenList::Kill(target); }

void StartTweens() {
  // Tweens move in their own pass of the frame; dead ones are dropped at its end and also before
  // scenes free objects.
  Frames::Each().Tweens.Add(&TweenList::Step);
  Frames::Each().End.Add(&TweenList::DropEnded);
  Scenes::WillFree().Add(&TweenList::DropEnded);
}

}  // namespace engine
