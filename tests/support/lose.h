#pragma once
#include "support/Stage.h"

// Loses the game's next message with this id on its way to the server.
inline void lose(Stage& stage, int message) {
    stage.server("local once, lost = received, " + std::to_string(message) + R"(
        function received(link, bytes)
            local low, high = bytes:byte(1, 2)
            if low + 256 * high ~= lost then return once(link, bytes) end
            received = once
            return true
        end)");
}

// Loses the server's next message with this id on its way to the game.
inline void loseReply(Stage& stage, int message) {
    stage.server("local told, lost = transmit, " + std::to_string(message) + R"(
        function transmit(link, bytes)
            if bytes:sub(1, 4) ~= u32(lost) then return told(link, bytes) end
            transmit = told
        end)");
}
