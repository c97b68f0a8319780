#pragma once

#include "engine/objects/Scenes.h"

namespace engine {

// Gives every component the moment that its state asks for, runs the passes of a frame and frees at its end what was
// destroyed. Other rooms see only what objects and scenes do.
class Life {
 public:
  // Looks at the state anew before each moment, since a moment may change anything.
  static void Attend(const std::vector<Object*>& tops);
  static void Attend(Component& component);

  // Last moments of everything below, the last in hierarchy order first; then all handles to it read null.
  static void End(Object& top);
  static void End(std::unique_ptr<Scene>& scene);  // takes it

  static void Update();
  static void LateUpdate();
  static void Gui();
  static void Free();

  // Tells every component that is active and enabled.
  static void TellPaused(bool isPaused);
  static void TellFocused(bool inFocus);
  static void TellQuitting();

  // What is being built gets no moments: a loose object until it has joined others and was started, a scene until it
  // is brought up.
  static std::unique_ptr<Object> MakeLoose(std::string name);
  static Object* Join(std::unique_ptr<Object> object, Object* parent, Scene* scene);
  static Object* Start(Object& object);  // null when its moments destroyed it
  static void BringUp(Scene& scene);
  static Scene& Lasting();  // of the objects that survive scene loads

 private:
  static void End(const std::vector<Object*>& tops);
  static void TellAll(const auto& tell);
  static struct FramePasses& Passes();
};

}  // namespace engine
