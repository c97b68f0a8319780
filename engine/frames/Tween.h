#pragma once

#include <cmath>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Base.h"
#include "engine/frames/Ease.h"

namespace engine {

// Something that changes over time: one step, or a sequence of them. It starts by itself at the next tween update and
// then goes on whether or not anybody keeps it; this is a handle that copies share. It runs on while its owner is
// inactive and ends silently with it. What one step of 5 s does, 300 frames do, callbacks included.
class Tween {
 public:
  Tween() = default;
  explicit operator bool() const { return IsAlive(); }

  // --- How it runs; said before it starts.
  Tween& SetEase(Ease ease);                     // OutQuad for a step, Linear for a sequence
  Tween& SetDelay(float seconds);                // before the first loop only
  Tween& SetLoops(int count);                    // each begins as the first did; -1: endless, once inside a sequence
  Tween& SetRelative();                          // the end value counts from the start value
  Tween& SetOwner(const Living& owner);          // ends with this one, too
  Tween& SetAutoKill(bool autoKill);             // off: stays after its end and can be restarted
  Tween& OnStart(std::function<void()> act);     // at each start, after the delay
  Tween& OnComplete(std::function<void()> act);  // after the last loop

  // --- Without effect on one that was killed, and `Play` on one that has finished.
  void Play();
  void Pause();
  void Rewind();   // puts back the values of its first run and rests there; the delay counts again
  void Restart();  // the same, and plays
  // Goes to its end at once; an endless one to the end of its running loop. With callbacks all pending ones run in
  // order, else none does.
  void Complete(bool withCallbacks = false);
  void Kill();  // leaves everything as it is

  bool IsAlive() const;
  bool IsPlaying() const;
  bool IsComplete() const;

 private:
  friend class Sequence;
  friend class TweenList;
  struct Node;
  explicit Tween(std::shared_ptr<Node> node) : _node(std::move(node)) {}
  Node& Get() const;
  template <class T>
  Tween& Set(T Node::*field, std::type_identity_t<T> value);

  std::shared_ptr<Node> _node;
};

class Sequence : public Tween {
 public:
  Sequence() = default;
  explicit Sequence(const Living& owner);

  // A step belongs to its sequence from here on. Steps with equal times run in the order of adding.
  Sequence& Append(const Tween& step);
  Sequence& Join(const Tween& step);  // starts with what was last appended
  Sequence& Insert(float seconds, const Tween& step);
  Sequence& AppendInterval(float seconds);
  Sequence& AppendCallback(std::function<void()> act);
  Sequence& InsertCallback(float seconds, std::function<void()> act);

 private:
  void Add(int64_t start, const Tween& step);
};

// What a step does at a share of its way: 0 is its start, 1 its end; some eases go beyond.
using Change = std::function<void(float share)>;
// A step of any kind. `begin` runs when it first runs: it reads the start value and gives the change.
Tween MakeStep(const Living& target, float seconds, std::function<Change(bool isRelative)> begin);

inline int Lerp(int from, int to, float share) {
  return static_cast<int>(std::lround(from + (static_cast<double>(to) - from) * static_cast<double>(share)));
}

// From what `get` gives when the step first runs:
//   TweenTo(*this, [this] { return _shown; }, [this](float value) { Show(value); }, 5, 0.3F)
template <class Get, class Set, class T = std::decay_t<std::invoke_result_t<Get>>>
Tween TweenTo(const Living& target, Get get, Set set, std::type_identity_t<T> end, float seconds) {
  return MakeStep(target, seconds, [=](bool isRelative) -> Change {
    T from = get(), to = isRelative ? from + end : end;
    return [=](float share) { set(share == 1 ? to : Lerp(from, to, share)); };
  });
}

// Swings around the value that it finds and ends there.
struct Swings {
  int Count = 10;         // one way each, weaker and weaker
  float Elasticity = 1;   // how far the ways back go beyond the rest, of the ways forth
  bool Snapping = false;  // by whole units
};
// How far it is out at a share of its way, of its full strength.
float SwingAt(const Swings& swings, float share);

inline float Snapped(float value) { return std::round(value); }
inline Vector2 Snapped(Vector2 value) { return {Snapped(value.X), Snapped(value.Y)}; }
inline Vector3 Snapped(Vector3 value) { return {Snapped(value.X), Snapped(value.Y), Snapped(value.Z)}; }

// A punch; with an elasticity of 1, a shake.
template <class Get, class Set, class T = std::decay_t<std::invoke_result_t<Get>>>
Tween TweenPunch(const Living& target, Get get, Set set, std::type_identity_t<T> strength, float seconds,
                 Swings swings = {}) {
  return MakeStep(target, seconds, [=](bool) -> Change {
    T rest = get();
    return [=](float share) {
      T offset = strength * SwingAt(swings, share);
      set(rest + (swings.Snapping ? Snapped(offset) : offset));
    };
  });
}

namespace Tweens {

void KillAll(const Living& target);  // those that stand alone or as a sequence; not the steps inside others

}  // namespace Tweens

void StartTweens();  // the engine's start calls it

}  // namespace engine
