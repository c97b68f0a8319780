#include "game/ui/kit/TextBasedSize.h"

#include "engine/base/Text.h"
#include "engine/controls/Label.h"
#include "framework/log/Log.h"
#include "game/values/LogTags.h"

namespace Verdalis {

void TextBasedSize::CheckDescription() {
  if (CharacterCount.size() != SteppedSizeX.size())
    VQ::Log::TraceError(VerdalisLogTag::Behaviour, this, "TextBasedSize: wrong description");
}

void TextBasedSize::WhenUpdated() {
  const std::string& text = Get<engine::Label>()->Text();
  if (text == _text) return;
  _text = text;
  const auto count = std::ranges::find(CharacterCount, static_cast<int>(engine::ToUtf16(text).size()));
  const auto step = static_cast<size_t>(count - CharacterCount.begin());
  if (step < SteppedSizeX.size()) engine::Layout::Of(&Owner())->SetWidth(SteppedSizeX[step]);
}

}  // namespace Verdalis
