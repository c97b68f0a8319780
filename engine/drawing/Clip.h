#pragma once

#include "engine/drawing/Performer.h"
#include "engine/objects/Template.h"

namespace engine {

// Frames that a sequence takes from its picture, counted from 1: "1-6, 8".
struct FrameRange {
  int First = 1, Last = 1;
  bool operator==(const FrameRange&) const = default;
};
bool Parse(std::string_view text, FrameRange& value);
std::string Print(FrameRange value);

// Named sequences of frames. The frames of a picture stand in it side by side, as its `data-frames` says.
class Clip : public DataAsset {
 public:
  struct Sequence {
    std::shared_ptr<Sprite> Picture;
    std::vector<FrameRange> Frames;  // none: all of the picture
    std::vector<int> Cells;          // of each frame, counted from 0

    void Describe(Fields& f);
  };
  float Rate = 12;  // frames a second
  OrderedMap<std::string, Sequence> Sequences;

  void Describe(Fields& f) override;
  void CheckDescription() override;
};

class ClipPlayer : public Performer {
 public:
  std::shared_ptr<engine::Clip> Clip;
  bool Loops = true;
  bool IsPlaying = true;
  Signal<> FrameChanged;

  // Shows another sequence from that frame on; false, and nothing changes, when the clip has none of that name.
  bool Play(std::string_view sequence, int fromFrame = 0);
  void Play() { IsPlaying = true; }  // on from where it stands
  void Stop() { IsPlaying = false; }
  void GoToAndStop(int frame);

  const std::string& Sequence() const { return _sequence; }
  int Frame() const { return _frame; }
  int FrameCount() const;
  float Rate() const { return Clip ? Clip->Rate : 0; }

  void Advance(float seconds) override;
  void Paint(Painter& painter, const Matrix& toWorld, Color tint) override;
  void DescribePerformer(Fields& f) override;

 private:
  const engine::Clip::Sequence* Shown() const;
  void GoTo(int frame);

  std::string _sequence;  // none: the clip's first
  int _frame = 0;
  double _passed = 0;  // of the frame that is shown, in frames
};

class ClipRenderer : public InWorld<ClipPlayer> {};

}  // namespace engine
