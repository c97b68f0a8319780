#include "engine/base/Random.h"
#include "engine/drawing/Film.h"
#include "engine/files/Files.h"
#include "tests/support/Driver.h"

namespace engine {
namespace {

TEST(Film, ShowsItsPicturesInTimeAndRefusesWhatIsNone) {
  Driver play;
  const std::string bytes = Files::Read(Files::FindResource("AdSystem/film", ResourceKind::Video));
  Film film(bytes);
  EXPECT_EQ(film.At(0.01)->Size(), (Vector2{360, 640}));
  EXPECT_FALSE(film.At(0.02));  // still the same
  EXPECT_TRUE(film.At(5));
  EXPECT_FALSE(film.HasEnded());
  film.At(60);
  EXPECT_TRUE(film.HasEnded());
  EXPECT_THROW(Film("no film"), Exception);

  for (int round = 0; round < 20; ++round) {
    std::string damaged = bytes;
    for (int i = 0; i < 200; ++i)
      damaged[static_cast<size_t>(Random::Int(0, static_cast<int>(damaged.size())))] = static_cast<char>(i);
    try {
      Film(damaged).At(60);
    } catch (const Exception&) {  // just as good
    }
  }
}

}  // namespace
}  // namespace engine
