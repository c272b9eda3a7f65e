// The channels of the chat, with their names and colours.
#pragma once
#include <string>
#include <vector>

#include "engine/geometry.h"

struct ChatChannel {
    enum Id { System, World, Country, Legion, Area, Private, Battlefield = 7, Camp, Power = 10 };
    int id;
    const char* key;
    ccColor3B color;

    std::string name() const;

    static const ChatChannel* find(int id);  // null if no channel has this number
    // Returns the channels in the order of their tabs. On a battlefield, Battlefield and Camp replace Area and Private.
    static std::vector<const ChatChannel*> open(bool isOnBattlefield);
    static bool isPowerOpen();  // true if the player has chosen a lord in the war for the world
};
