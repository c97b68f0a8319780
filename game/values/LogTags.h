#pragma once

#include "framework/log/LogTag.h"

namespace Verdalis {

// Which part of the game speaks; the foundation has the tags below 100.
LOG_TAGS(VerdalisLogTag, State = 100, Loading, Locale, Behaviour, Starter, Manager, Gameplay, Window, SpriteSetup,
         Statistics, Audio, Ad = 112, Debug, Bot, NetTime, PerfLog, Notifications, Meta, Tutorial, Utils, Analytics,
         QuestGenerator, RobotStateGenerator, Shop, RobotFair)

}  // namespace Verdalis
