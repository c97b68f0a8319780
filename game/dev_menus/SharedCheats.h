#pragma once

#include <string>
#include <string_view>

// What both of the developers' main menus can do.
namespace Verdalis::SharedCheats {

void EndTutorial();
void LoadEntryScene();
// The level being played ends as it is, and the first scene takes the newest configurations.
void Restart();
void ResetProgress();
// To the start of the level with that number, counted from 1 over all regions: those before it count as passed. No
// number stands for 0. One beyond the last level leads to that, and one that doesn't exist back to where the player
// was.
void JumpToLevel(std::string_view number);
// In place of the game: a screen on which the ad libraries are tried alone.
void OpenAdExample(const std::string& scene);

}  // namespace Verdalis::SharedCheats
