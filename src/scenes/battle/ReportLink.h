// The report of a battle that a letter or a line of the chat leads to: "http://host/BattleReport/id", or the id alone.
#pragma once
#include <cstdint>
#include <string>

struct ReportLink {
    enum Kind { Battle = 6, GroupBattle, Duel, NewerGroupBattle = 28 };

    explicit ReportLink(const std::string& address);
    void play(int kind) const;

    std::string host, id;  // without a host it is the player's own server
    bool isValid;          // it comes from others, and may be anything
};

// Plays a battle that a message names by its number. Without a host the player's own server keeps it.
void replayBattle(uint64_t reportId, const std::string& host = "");
