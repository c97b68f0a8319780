#include <ogg/ogg.h>

#include "engine/drawing/Film.h"
#include "engine/files/Files.h"
#include "tests/support/Driver.h"

namespace engine {
namespace {

// The same film, but for what it says of the width of its pictures.
std::string WithWidth(std::string film, uint32_t pixels) {
  constexpr size_t HeadSize = 28, BodySize = 42, BlocksAt = HeadSize + 10,
                   PixelsAt = HeadSize + 14;  // of the first page
  const uint32_t blocks = pixels / 16 + 1;
  for (size_t i = 0; i < 2; ++i) film[BlocksAt + i] = static_cast<char>(blocks >> (8 - 8 * i));
  for (size_t i = 0; i < 3; ++i) film[PixelsAt + i] = static_cast<char>(pixels >> (16 - 8 * i));
  auto* bytes = reinterpret_cast<unsigned char*>(film.data());
  ogg_page page{bytes, HeadSize, bytes + HeadSize, BodySize};
  ogg_page_checksum_set(&page);
  return film;
}

TEST(Film, ShowsItsPicturesInTimeAndRefusesWhatIsNone) {
  Driver play;
  const std::string bytes = Files::Read(Files::FindResource("AdSystem/film", ResourceKind::Video));
  Film film(bytes);
  EXPECT_EQ(film.At(0.01)->Size(), (Vector2{360, 640}));
  EXPECT_FALSE(film.At(0.02));  // still the same
  EXPECT_TRUE(film.At(5));
  EXPECT_TRUE(film.At(60));
  EXPECT_FALSE(film.At(61));  // it has ended
  EXPECT_THROW(Film("no film"), Exception);
  EXPECT_NO_THROW(Film(WithWidth(bytes, 400)));
  for (uint32_t width : {0U, 60'000U}) EXPECT_THROW(Film(WithWidth(bytes, width)), Exception) << width;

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
