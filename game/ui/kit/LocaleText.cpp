#include "game/ui/kit/LocaleText.h"

#include "game/ui/Texts.h"
#include "game/values/LogTags.h"

namespace Verdalis {

void LocaleText::CheckDescription() {
  if (Id.empty()) VQ::Log::TraceErrorFormat(VerdalisLogTag::Locale, "{0}: LocaleText without a key", Owner().Path());
}

void LocaleText::Refresh() { Get<engine::Label>()->SetText(Trans(Id)); }

}  // namespace Verdalis
