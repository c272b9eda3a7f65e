// What a message of the chat looks like, in its window and in the bar over the maps.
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
        Spoken,     // one run, with the mark-up of labels
        Notice,     // who tells it where, then the runs of a text with links
        Invitation  // the words, then the link that joins
    };
    enum Place { Window, Bar };  // the bar knows fewer titles and links
    // `mark` stands before what was spoken.
    ChatLine(const Protocol::Packet_S2C_ChatMsg& message, const std::string& mark, Place place = Window);

    Kind kind = Spoken;
    ccColor3B color;  // of runs without their own
    std::vector<ChatCont> runs;

private:
    void invite(const std::string& text);
};

std::string inBrackets(const std::string& text);  // "" stays empty
