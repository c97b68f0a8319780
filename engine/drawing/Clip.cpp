#include "engine/drawing/Clip.h"

namespace engine {

bool Parse(std::string_view text, FrameRange& value) {
  size_t dash = text.find('-');
  FrameRange read;
  if (!Parse(Trim(text.substr(0, dash)), read.First)) return false;
  read.Last = read.First;
  if (dash != std::string_view::npos && !Parse(Trim(text.substr(dash + 1)), read.Last)) return false;
  if (read.First < 1 || read.Last < 1) return false;
  value = read;
  return true;
}
std::string Print(FrameRange value) {
  return Print(value.First) + (value.Last == value.First ? "" : "-" + Print(value.Last));
}

void Clip::Sequence::Describe(Fields& f) { FIELDS(f, Picture, Frames) }

void Clip::Describe(Fields& f) { FIELDS(f, Rate, Sequences) }

void Clip::CheckDescription() {
  for (auto& [name, sequence] : Sequences) {
    if (!sequence.Picture) continue;
    int count = sequence.Picture->FrameCount();
    if (sequence.Frames.empty()) sequence.Frames = {{1, count}};
    for (FrameRange range : sequence.Frames) {
      if (std::max(range.First, range.Last) > count) {
        Console::Write(LogType::Error, "Clip",
                       Format("{0}: {1}: the picture has {2} frames, not {3}", Name(), name, count, Print(range)));
        continue;
      }
      int step = range.Last < range.First ? -1 : 1;
      for (int frame = range.First; frame != range.Last + step; frame += step) sequence.Cells.push_back(frame - 1);
    }
  }
}

const engine::Clip::Sequence* ClipPlayer::Shown() const {
  if (!Clip || Clip->Sequences.IsEmpty()) return nullptr;
  return _sequence.empty() ? &Clip->Sequences.At(0).second : Clip->Sequences.Find(_sequence);
}

int ClipPlayer::FrameCount() const {
  const engine::Clip::Sequence* shown = Shown();
  return shown ? static_cast<int>(shown->Cells.size()) : 0;
}

bool ClipPlayer::Play(std::string_view sequence, int fromFrame) {
  if (!Clip || !Clip->Sequences.Has(std::string(sequence))) {
    Console::Write(LogType::Error, "Clip",
                   Format("{0} has no sequence \"{1}\"", Clip ? Clip->Name() : "No clip", sequence));
    return false;
  }
  _sequence = sequence;
  IsPlaying = true;
  GoTo(fromFrame);
  return true;
}

void ClipPlayer::GoToAndStop(int frame) {
  IsPlaying = false;
  GoTo(frame);
}

void ClipPlayer::GoTo(int frame) {
  _passed = 0;
  _frame = std::clamp(frame, 0, std::max(FrameCount() - 1, 0));
  FrameChanged.Fire();
}

void ClipPlayer::Advance(float seconds) {
  if (!IsPlaying || FrameCount() == 0) return;
  _passed += static_cast<double>(seconds) * Rate();
  // A listener may stop it or play something else, which begins anew.
  while (IsPlaying && _passed >= 1) {
    bool isLast = _frame + 1 >= FrameCount();
    if (isLast && !Loops) return Stop();
    --_passed;
    _frame = isLast ? 0 : _frame + 1;
    FrameChanged.Fire();
  }
}

void ClipPlayer::Paint(Painter& painter, const Matrix& toWorld, Color tint) {
  const engine::Clip::Sequence* shown = Shown();
  if (!shown || !shown->Picture || shown->Cells.empty()) return;
  const Sprite& picture = *shown->Picture;
  painter.DrawRect(picture.Picture(), toWorld, Rect::Around(picture.Pivot, picture.FrameSize()),
                   picture.FrameShare(shown->Cells[static_cast<size_t>(_frame) % shown->Cells.size()]), tint);
}

void ClipPlayer::DescribePerformer(Fields& f) {
  FIELDS(f, Clip, Loops, IsPlaying)
  f("Sequence", _sequence);
}

}  // namespace engine
