// A base class for tests of rewards. It tells by how much the player's gold and silver have changed since the test
// began.
#pragma once
#include "net/messages/character.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

struct GiftTest : VeteranTest {
    const Protocol::Packet_S2C_CharInfo before = GlobelValue::charInfo;

    int64_t goldWon() const { return int64_t(GlobelValue::charInfo.gold) - before.gold; }
    int64_t silverWon() const { return int64_t(GlobelValue::charInfo.silver) - before.silver; }
    void tapAt(float x, float y) {
        stage.tap(CCPoint{x, y});
        stage.run(0.4f);
    }
};
