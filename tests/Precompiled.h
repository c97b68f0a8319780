#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/Precompiled.h"
#include "tests/support/ConsoleLines.h"
