#pragma once

#include <string>

// What the developers' menus are made of, in sizes that fit the screen.
namespace Verdalis::DebugGuiUtils {

float RelativeSize(float value);  // in twelfths of the screen's smaller side
bool Button(const std::string& text);
void TextArea(const std::string& text, int relativeHeight = 1);
bool TextFieldWithButton(std::string& fieldText, const std::string& buttonText);

}  // namespace Verdalis::DebugGuiUtils
