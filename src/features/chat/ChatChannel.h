// The channels of the chat: their names and colours, and which of them the player can use.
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

    static const ChatChannel* find(int id);  // null for numbers that are no channel
    // In the order of the tabs. On a battlefield two others stand in the places of the area and of private talk.
    static std::vector<const ChatChannel*> open(bool isOnBattlefield);
    static bool isPowerOpen();  // while there is a war for the world
};
