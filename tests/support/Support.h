// What the tests of every floor use.
#pragma once
