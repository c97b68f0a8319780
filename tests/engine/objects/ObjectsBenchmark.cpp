#include <benchmark/benchmark.h>

#include "engine/Engine.h"
#include "engine/files/Files.h"
#include "engine/frames/Frames.h"
#include "engine/objects/Packages.h"
#include "engine/objects/Scenes.h"
#include "engine/objects/Types.h"

namespace engine {
namespace {

class Idle : public Component {
 public:
  Color Tint;
  std::string Text;
  Vector2 Size;
  int Order = 0;
  void Describe(Fields& f) override { FIELDS(f, Tint, Text, Size, Order) }
};

class Busy : public Component {
  void WhenUpdated() override { benchmark::DoNotOptimize(++_count); }
  int _count = 0;
};

void IdleFrame(benchmark::State& state) {
  Start({.IsHeadless = true});
  for (int i = 0; i < 1000; ++i) {
    Object* object = Object::Make("object");
    object->Add<Idle>();
    if (i % 5 == 0) object->Add<Busy>();
  }
  Frames::Step(0.01f);
  for (auto _ : state) {
    Frames::Each().Update.Fire();
    Frames::Each().LateUpdate.Fire();
    Frames::Each().End.Fire();
  }
  Stop();
}
BENCHMARK(IdleFrame);

void LoadScene(benchmark::State& state) {
  std::filesystem::path folder = std::filesystem::temp_directory_path() / "objects-benchmark";
  std::filesystem::create_directories(folder / "resources");
  std::string text = "<scene>";
  for (int i = 0; i < 1000; ++i)
    text += "<Idle name='Object " + Print(i) + "' position='3, 4' Text='Hello' Order='" + Print(i) + "'/>";
  Files::Write(folder / "resources/Big.scene.xml", text + "</scene>");
  Files::SetContentFolder(folder);
  Start({.IsHeadless = true});
  Types::Add<Idle>();
  for (auto _ : state) {
    Scenes::Load("Big");
    Frames::Each().End.Fire();
  }
  Stop();
  Files::SetContentFolder({});
  std::filesystem::remove_all(folder);
}
BENCHMARK(LoadScene)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
