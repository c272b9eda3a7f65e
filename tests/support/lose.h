#pragma once
#include "support/Stage.h"

// Loses the game's next message with this id on its way to the server.
inline void lose(Stage& stage, int message) {
    stage.server("local receive, lost = received, " + std::to_string(message) + R"(
        function received(link, bytes)
            local low, high = bytes:byte(1, 2)
            if low + 256 * high ~= lost then return receive(link, bytes) end
            received = receive
            return true
        end)");
}

// Loses the server's next message with this id on its way to the game.
inline void loseReply(Stage& stage, int message) {
    stage.server("local sendNow, lost = transmit, " + std::to_string(message) + R"(
        function transmit(link, bytes)
            if bytes:sub(1, 4) ~= u32(lost) then return sendNow(link, bytes) end
            transmit = sendNow
        end)");
}
