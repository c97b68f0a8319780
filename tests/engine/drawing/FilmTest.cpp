#include <ogg/ogg.h>

#include <ctime>

#include "engine/drawing/Film.h"
#include "engine/files/Files.h"
#include "tests/support/Driver.h"

namespace engine {
namespace {

// The same film, but for what it says of itself at a place of its first packet: a number of so many bytes.
std::string Claiming(std::string film, size_t place, size_t bytes, uint32_t number) {
  constexpr size_t HeadSize = 28, BodySize = 42;  // of the first page
  for (size_t i = 0; i < bytes; ++i) film[HeadSize + place + i] = static_cast<char>(number >> 8 * (bytes - 1 - i));
  auto* start = reinterpret_cast<unsigned char*>(film.data());
  ogg_page page{start, HeadSize, start + HeadSize, BodySize};
  ogg_page_checksum_set(&page);
  return film;
}
std::string WithWidth(const std::string& film, uint32_t pixels) {
  return Claiming(Claiming(film, 10, 2, pixels / 16 + 1), 14, 3, pixels);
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
  EXPECT_THROW(Film(Claiming(bytes, 10, 2, 4'000)), Exception) << "of which little is seen";
  EXPECT_THROW(Film(Claiming(bytes, 22, 4, 1'000'000)), Exception) << "pictures a second";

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

// Bytes that look like the beginning of a page, again and again, once took half a minute to be skipped.
TEST(Film, EndsWhereItIsDamaged) {
  Driver play;
  const std::string bytes = Files::Read(Files::FindResource("AdSystem/film", ResourceKind::Video));
  std::string worthless;
  while (worthless.size() < 8 << 20) worthless += "OggS";
  const std::clock_t begin = std::clock();
  EXPECT_THROW(Film{worthless}, Exception);
  const Film whole(bytes);
  Film followed(bytes + worthless), half(bytes.substr(0, bytes.size() / 2) + worthless);
  EXPECT_EQ(followed.Seconds(), whole.Seconds());
  EXPECT_EQ(followed.Sound(1000), whole.Sound(1000));
  EXPECT_LT(half.Seconds(), whole.Seconds());
  EXPECT_LT(half.Sound(1000).size(), whole.Sound(1000).size());
  EXPECT_TRUE(half.At(60));
  EXPECT_FALSE(half.At(61));
  EXPECT_LT((std::clock() - begin) / CLOCKS_PER_SEC, 10) << "it looks for a film among worthless bytes";
}

TEST(Film, NoMoreSoundIsDecodedThanIsHeard) {
  Driver play;
  const Film film(Files::Read(Files::FindResource("AdSystem/film", ResourceKind::Video)));
  constexpr size_t Head = 44, Second = 44'100 * 2 * 2;
  EXPECT_EQ(film.Sound(1).size(), Head + Second);
  EXPECT_EQ(film.Sound(0.5).size(), Head + Second / 2);
  EXPECT_NEAR(static_cast<double>(film.Sound(1000).size()), Head + film.Seconds() * Second, Second / 2);
}

}  // namespace
}  // namespace engine
