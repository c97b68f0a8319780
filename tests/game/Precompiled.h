#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "game/Precompiled.h"
#include "tests/support/ConsoleLines.h"
