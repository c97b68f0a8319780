#include "engine/frames/Ease.h"

#include <cmath>
#include <numbers>

namespace engine {
namespace {

float InBack(float share, float overshoot) { return share * share * ((overshoot + 1) * share - overshoot); }

float InBounce(float share) {
  struct Arc {
    float Until, Middle, Height;
  };
  constexpr Arc Arcs[] = {{1, 0, 0}, {2, 1.5F, 0.75F}, {2.5F, 2.25F, 0.9375F}, {3, 2.625F, 0.984375F}};
  float time = (1 - share) * 2.75F;
  const Arc* arc = Arcs;
  while (time > arc->Until) ++arc;
  return 1 - (time - arc->Middle) * (time - arc->Middle) - arc->Height;
}

enum Form { In, Out, InOut };

float EasedIn(Ease ease, float share, Form form) {
  switch (ease) {
    case Ease::InSine: return 1 - std::cos(share * std::numbers::pi_v<float> / 2);
    case Ease::InQuad: return share * share;
    case Ease::InCubic: return share * share * share;
    case Ease::InExpo: return std::exp2(10 * (share - 1));
    case Ease::InBack: return InBack(share, form == InOut ? 1.70158F * 1.525F : 1.70158F);
    case Ease::InBounce: return InBounce(share);
    default: return share;
  }
}

}  // namespace

float Eased(Ease ease, float share) {
  if (share <= 0) return 0;
  if (share >= 1) return 1;
  if (ease == Ease::Linear) return share;
  // The enumeration lists the three forms of each curve one after another.
  int place = static_cast<int>(ease) - static_cast<int>(Ease::InSine);
  Form form = static_cast<Form>(place % 3);
  Ease in = static_cast<Ease>(static_cast<int>(ease) - form);
  if (form == In) return EasedIn(in, share, form);
  if (form == Out) return 1 - EasedIn(in, 1 - share, form);
  return share < 0.5F ? EasedIn(in, 2 * share, form) / 2 : 1 - EasedIn(in, 2 - 2 * share, form) / 2;
}

}  // namespace engine
