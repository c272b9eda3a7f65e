// Turns a chat message into coloured texts and links.
#pragma once
#include <string>
#include <vector>

#include "config/ChatCont.h"
#include "engine/geometry.h"

namespace Protocol {
struct Packet_S2C_ChatMsg;
}

struct ChatLine {
    enum Kind {
        Spoken,     // `runs` contains only one text, with markup for a `CCMarkupLabel`
        Notice,     // the first run is a prefix like "[Legion][Wu]". The others can have links
        Invitation  // the first run is the text before the link, the second is the link's label
    };
    enum Place { Window, Bar };  // the bar leaves out some titles and the names of horses
    // `mark` is a text before the channel's name, like the sender's server in brackets. Lines of the kind `Notice`
    // don't show it.
    ChatLine(const Protocol::Packet_S2C_ChatMsg& message, const std::string& mark, Place place = Window);

    Kind kind = Spoken;
    ccColor3B color;  // the colour of runs that have none
    std::vector<ChatCont> runs;

private:
    void invite(const std::string& text);
};

std::string inBrackets(const std::string& text);  // an empty text gets no brackets
