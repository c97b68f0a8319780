#include "engine/drawing/Figure.h"

namespace engine {
namespace {

void Fail(const Figure& figure, std::string_view where, std::string_view problem) {
  Console::Write(LogType::Error, "Figure", Format("{0}: {1}: {2}", figure.Name(), where, problem));
}

template <class T>
void Spread(std::vector<Key<T>>& keys, float seconds) {
  for (size_t i = 0; i < keys.size(); ++i)
    if (keys[i].Time < 0)
      keys[i].Time = keys.size() < 2 ? 0 : seconds * static_cast<float>(i) / static_cast<float>(keys.size() - 1);
  std::ranges::stable_sort(keys, {}, &Key<T>::Time);
}

template <class T>
T ValueAt(const std::vector<Key<T>>& keys, float time, Ease ease, T atRest) {
  if (keys.empty()) return atRest;
  auto next = std::ranges::upper_bound(keys, time, {}, &Key<T>::Time);
  if (next == keys.begin()) return next->Value;
  const Key<T>& last = *std::prev(next);
  if (next == keys.end()) return last.Value;
  return Lerp(last.Value, next->Value, Eased(ease, (time - last.Time) / (next->Time - last.Time)));
}

std::string_view PartOf(const Sprite& picture) {
  std::string_view name = picture.Name();
  return name.substr(name.rfind('-') + 1);
}
std::string_view PartOf(const std::string& name, const Figure::Slot& slot) {
  return slot.Part.empty() ? name : slot.Part;
}

}  // namespace

void Figure::Slot::Describe(Fields& f) { FIELDS(f, In, Part, At, Turn, Scale, Alpha) }
void Figure::Skin::Describe(Fields& f) { FIELDS(f, Pictures) }
void Figure::Track::Describe(Fields& f) { FIELDS(f, Move, Scale, Turn, Alpha, Ease) }
void Figure::Animation::Describe(Fields& f) { FIELDS(f, Seconds, Events, Tracks) }
void Figure::Describe(Fields& f) { FIELDS(f, Slots, Skins, Animations) }

void Figure::CheckDescription() {
  auto placeOf = [&](const std::string& name) {
    auto found = std::ranges::find(Slots, name, [](const auto& each) { return each.first; });
    return found == Slots.end() ? -1 : static_cast<int>(found - Slots.begin());
  };
  for (size_t i = 0; i < Slots.Size(); ++i) {
    auto& [name, slot] = Slots.At(i);
    if (slot.In.empty()) continue;
    int parent = placeOf(slot.In), above = parent;
    while (above >= 0 && above != static_cast<int>(i)) above = Slots.At(static_cast<size_t>(above)).second.Parent;
    if (parent < 0 || above >= 0)
      Fail(*this, name, parent < 0 ? "there is no slot \"" + slot.In + "\"" : "it hangs on itself");
    else
      slot.Parent = parent;
  }
  for (auto& [name, skin] : Skins)
    for (const auto& picture : skin.Pictures)
      if (picture && std::ranges::none_of(
                         Slots, [&](const auto& slot) { return PartOf(slot.first, slot.second) == PartOf(*picture); }))
        Fail(*this, name, "no slot shows \"" + picture->Name() + "\"");
  for (auto& [name, animation] : Animations) {
    if (animation.Seconds <= 0) {
      Fail(*this, name, "it needs some time");
      animation.Seconds = 1;
    }
    Spread(animation.Events, animation.Seconds);
    for (auto& [slot, track] : animation.Tracks) {
      if (!Slots.Has(slot)) Fail(*this, name, "there is no slot \"" + slot + "\"");
      Spread(track.Move, animation.Seconds);
      Spread(track.Scale, animation.Seconds);
      Spread(track.Turn, animation.Seconds);
      Spread(track.Alpha, animation.Seconds);
    }
  }
}

bool FigurePlayer::Play(std::string_view animation, bool loops) {
  if (!Figure || !Figure->Animations.Has(std::string(animation))) {
    Console::Write(LogType::Error, "Figure",
                   Format("{0} has no animation \"{1}\"", Figure ? Figure->Name() : "No figure", animation));
    return false;
  }
  _animation = animation;
  Loops = loops;
  _time = 0;
  _isNew = true;
  return true;
}

float FigurePlayer::Seconds(std::string_view animation) const {
  const auto* found = Figure ? Figure->Animations.Find(std::string(animation)) : nullptr;
  return found ? found->Seconds : 0;
}

void FigurePlayer::SetSkins(std::vector<std::string> skins) {
  _skins = std::move(skins);
  _dressed = nullptr;
}

void FigurePlayer::Advance(float seconds) {
  std::shared_ptr<const engine::Figure> figure = Figure;  // a listener may replace it
  const auto* running = figure ? figure->Animations.Find(_animation) : nullptr;
  if (!running) return;
  double left = static_cast<double>(seconds) * Speed;
  while (left > 0 && (Loops || _time < running->Seconds)) {
    double from = _time, to = std::min<double>(from + left, running->Seconds);
    left -= to - from;
    bool isNew = std::exchange(_isNew, false);
    _time = to;
    for (const Key<std::string>& event : running->Events) {
      if (event.Time > to || (isNew ? event.Time < from : event.Time <= from)) continue;
      Happened.Fire(event.Value);
      if (_isNew) return;  // a listener plays something else
    }
    if (_time >= running->Seconds && Loops) {
      _time = 0;
      _isNew = true;
    }
  }
}

void FigurePlayer::Dress() {
  _dressed = Figure;
  _pictures.assign(Figure->Slots.Size(), nullptr);
  auto wear = [&](const engine::Figure::Skin& skin) {
    for (const auto& picture : skin.Pictures)
      for (size_t i = 0; picture && i < _pictures.size(); ++i)
        if (const auto& [name, slot] = Figure->Slots.At(i); PartOf(name, slot) == PartOf(*picture))
          _pictures[i] = picture.get();
  };
  if (_skins.empty() && !Figure->Skins.IsEmpty()) wear(Figure->Skins.At(0).second);
  for (const std::string& name : _skins)
    if (const auto* skin = Figure->Skins.Find(name))
      wear(*skin);
    else
      Fail(*Figure, name, "there is no such skin");
}

void FigurePlayer::Paint(Painter& painter, const Matrix& toWorld, Color tint) {
  if (!Figure) return;
  if (_dressed != Figure) Dress();
  const auto* running = Figure->Animations.Find(_animation);
  float time = static_cast<float>(_time);
  auto trackOf = [&](const std::string& slot) { return running ? running->Tracks.Find(slot) : nullptr; };
  auto placeOf = [&](const std::string& name, const engine::Figure::Slot& slot) {
    const auto* track = trackOf(name);
    if (!track) return Matrix::Place(slot.At, {0, 0, slot.Turn}, slot.Scale);
    return Matrix::Place(slot.At + ValueAt(track->Move, time, track->Ease, {}),
                         {0, 0, slot.Turn + ValueAt(track->Turn, time, track->Ease, 0.0f)},
                         slot.Scale * ValueAt(track->Scale, time, track->Ease, {1, 1}));
  };
  for (size_t i = 0; i < _pictures.size(); ++i) {
    if (!_pictures[i]) continue;
    Matrix place;
    for (int each = static_cast<int>(i); each >= 0;) {
      const auto& [name, slot] = Figure->Slots.At(static_cast<size_t>(each));
      place = placeOf(name, slot) * place;
      each = slot.Parent;
    }
    const auto& [name, slot] = Figure->Slots.At(i);
    const auto* track = trackOf(name);
    float alpha = track ? ValueAt(track->Alpha, time, track->Ease, slot.Alpha) : slot.Alpha;
    DrawSprite(painter, *_pictures[i], toWorld * place, Rect::Around(_pictures[i]->Pivot, _pictures[i]->Size()),
               tint.WithAlpha(tint.A * alpha));
  }
}

void FigurePlayer::DescribePerformer(Fields& f) {
  FIELDS(f, Figure, Loops, Speed)
  f("Animation", _animation);
  f("Skins", _skins);
}

}  // namespace engine
