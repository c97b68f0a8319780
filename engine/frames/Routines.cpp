/*
 * Keeps the running step functions in one list and calls each once a frame in the routines pass.
 * `Run` adds one and steps it at once, `After` only adds a countdown. An ended entry stays in the
 * list, passed over, until the end of the frame or until scenes free their objects.
 */
#include "engine/frames/Routines.h"

#include "engine/base/Lists.h"
#include "engine/frames/Frames.h"
#include "engine/objects/Scenes.h"

namespace engine {

struct Routine::Entry {
  LifeSign Host;
  std::function<bool()> IsDone;
  // Starts as the current frame, so what is added during a frame gets its first step from the list
  // in the next one.
  uint64_t SteppedIn = Clock::FrameNumber();
  bool HasEnded = false;

  bool IsRunning() const { return !HasEnded && Host.Lives(); }
  void Step() {
    SteppedIn = Clock::FrameNumber();
    // Stays true when the function throws, which ends the routine.
    bool isDone = true;
    Guarded([&] { isDone = IsDone(); });
    if (isDone) HasEnded = true;
  }
};

class RoutineList {
 public:
  using Entry = std::shared_ptr<Routine::Entry>;

  static Routine Add(Component& host, std::function<bool()> isDone) {
    Routine routine;
    routine._entry = std::make_shared<Routine::Entry>(Routine::Entry{LifeSign(&host), std::move(isDone)});
    All().push_back(routine._entry);
    return routine;
  }

  static void Step(const Routine& routine) {
    Entry entry = routine._entry;
    if (entry->IsRunning()) entry->Step();
  }

  static void StepAll() {
    // By index and with an own copy of the entry, since a step may add routines and so move the
    // list's memory.
    for (size_t i = 0; i < All().size(); ++i) {
      Entry each = All()[i];
      if (each->IsRunning() && each->SteppedIn != Clock::FrameNumber()) each->Step();
    }
  }

  // Runs before the memory of this frame's destroyed objects goes, so that a closure may still hold on to its host.
  static void DropEnded() {
    // Handles may keep the entry itself on, so its closure is emptied here.
    for (Entry& each : TakeOut(All(), [](const Entry& entry) { return !entry->IsRunning(); })) each->IsDone = nullptr;
  }

 private:
  static std::vector<Entry>& All() {
    static std::vector<Entry> all;
    return all;
  }
};

void Routine::Stop() {
  if (_entry) _entry->HasEnded = true;
}

Routine Run(Component& host, std::function<bool()> isDone) {
  Routine routine = RoutineList::Add(host, std::move(isDone));
  RoutineList::Step(routine);
  return routine;
}

Routine After(Component& host, float seconds, std::function<void()> act) {
  return RoutineList::Add(host, [left = static_cast<double>(seconds), act = std::move(act)]() mutable {
    // With 1 s and frames of 0.25 s it acts in the fourth frame after the call.
    left -= static_cast<double>(Clock::FrameSeconds());
    if (left > 0) return false;
    act();
    return true;
  });
}

void StartRoutines() {
  Frames::Each().Routines.Add(&RoutineList::StepAll);
  Frames::Each().End.Add(&RoutineList::DropEnded);
  Scenes::WillFree().Add(&RoutineList::DropEnded);
}

}  // namespace engine
