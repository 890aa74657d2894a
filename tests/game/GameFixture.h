/*
 * Gives each test a newly built `Game` through protected inheritance.
 */
#pragma once

#include <gtest/gtest.h>

#include "game/Game.h"

class GameFixture : public testing::Test, protected Game {};
