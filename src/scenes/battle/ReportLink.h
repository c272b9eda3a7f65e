// The link to a battle report, for example in a chat line: "http://host/BattleReport/id", or only the id.
#pragma once
#include <cstdint>
#include <string>

#include "config/ReportKind.h"

struct ReportLink {
    explicit ReportLink(const std::string& address);
    void play(int kind) const;  // a `ReportKind`

    std::string host, id;  // without a host, the game asks the player's own server for the report
    bool isValid;          // false for malformed links; players can send anything
};

// Replays the battle with this number. Without a host, the report is on the player's own server.
void replayBattle(uint64_t reportId, const std::string& host = "");
