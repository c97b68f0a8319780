#pragma once

#include "engine/drawing/Performer.h"
#include "engine/frames/Ease.h"
#include "engine/objects/Template.h"

namespace engine {

// What something is at a time, in seconds: "0.4: 12". Without a time the keys of a list stand at equal distances from
// the animation's start to its end.
template <class T>
struct Key {
  float Time = -1;
  T Value{};

  bool operator==(const Key&) const = default;
};
template <class T>
bool Parse(std::string_view text, Key<T>& value) {
  size_t colon = text.find(':');
  Key<T> read;
  if (colon != std::string_view::npos) {
    if (!Parse(Trim(text.substr(0, colon)), read.Time) || read.Time < 0) return false;
    text = Trim(text.substr(colon + 1));
  }
  if (!Parse(text, read.Value)) return false;
  value = std::move(read);
  return true;
}
template <class T>
std::string Print(const Key<T>& value) {
  return (value.Time < 0 ? "" : Print(value.Time) + ": ") + Print(value.Value);
}

// A paper doll (skeletal animation): slots that hang on each other, pictures for them in skins, and animations that
// move the slots. A picture hangs by its pivot.
class Figure : public DataAsset {
 public:
  struct Slot {
    std::string In;    // the slot that it moves with
    std::string Part;  // which pictures it shows: "arm" for "near-arm"; none: its own name
    Vector2 At;        // its joint, from that of the slot that it moves with
    float Turn = 0;
    Vector2 Scale = {1, 1};
    float Alpha = 1;  // 0: only the animations that say so show it
    int Parent = -1;

    void Describe(Fields& f);
  };
  // A picture dresses the slots whose part is the last word of its name: "tin-arm" the part "arm".
  struct Skin {
    std::vector<std::shared_ptr<Sprite>> Pictures;

    void Describe(Fields& f);
  };
  // How one slot differs from its rest. Move and Turn are added, Scale is multiplied, Alpha replaced.
  struct Track {
    std::vector<Key<Vector2>> Move, Scale;
    std::vector<Key<float>> Turn, Alpha;
    engine::Ease Ease = Ease::InOutSine;  // from key to key

    void Describe(Fields& f);
  };
  struct Animation {
    float Seconds = 1;
    std::vector<Key<std::string>> Events;
    OrderedMap<std::string, Track> Tracks;  // by slot

    void Describe(Fields& f);
  };

  OrderedMap<std::string, Slot> Slots;  // the first is drawn first
  OrderedMap<std::string, Skin> Skins;
  OrderedMap<std::string, Animation> Animations;

  void Describe(Fields& f) override;
  void CheckDescription() override;
};

class FigurePlayer : public Performer {
 public:
  std::shared_ptr<engine::Figure> Figure;
  bool Loops = true;
  float Speed = 1;
  Signal<const std::string&> Happened;  // the events of the animation

  // From its start; false, and nothing changes, when the figure has none of that name.
  bool Play(std::string_view animation, bool loops = true);
  const std::string& Animation() const { return _animation; }
  float Seconds(std::string_view animation) const;  // 0 for an unknown one

  // Worn over each other: the last one that has a picture for a part gives it. None: the figure's first.
  void SetSkins(std::vector<std::string> skins);
  const std::vector<std::string>& Skins() const { return _skins; }

  void Advance(float seconds) override;
  void Paint(Painter& painter, const Matrix& toWorld, Color tint) override;
  void DescribePerformer(Fields& f) override;

 private:
  void Dress();

  std::string _animation;  // none: at rest
  std::vector<std::string> _skins;
  std::shared_ptr<const engine::Figure> _dressed;  // keeps the pictures
  std::vector<const Sprite*> _pictures;            // of each slot
  double _time = 0;
  bool _isNew = true;  // what happens at its very start is still to be told
};

class FigureRenderer : public InWorld<FigurePlayer> {};

}  // namespace engine
