// For the tests of features: a player who has just logged in, with the generals of the tables, on a stage.
//
//     TEST_F(Arena, …) { open("CCAthleticsDialog"); tap("Fight"); expect({"3", "9 min 59 s"}); }
#pragma once
#include <gtest/gtest.h>

#include "support/Stage.h"

struct PlayerTest : testing::Test {
    Stage stage;

    PlayerTest();
    ~PlayerTest() override;

    void addGeneral(uint32_t id);
    // What the server does first, as a script that finds the player in `player`; then the dialog and its first answers.
    void open(const std::string& dialog, const std::string& before = "");
    // Taps a text or a picture and lets the server answer.
    void tap(const char* name);
    void expect(std::initializer_list<const char*> shown);
};
