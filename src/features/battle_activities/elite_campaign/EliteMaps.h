// The pictures, texts and prices that differ between the elite maps.
#pragma once
#include "ui/Widgets.h"

namespace Protocol {
struct EliteReward;
}

namespace EliteMaps {

inline constexpr int Count = 6;

struct Looks {
    int material;
    const char *background, *button, *materialPicture;
    // The back of a card, as a button. When the player draws a card, the buttons disappear. Behind each of them lies a
    // picture with the `disabled` frame, which then turns over.
    Frames card;
    const char *otherFace, *chosenFace;
};
const Looks& looksOf(int map);  // uses the nearest map if this one doesn't exist

enum Wording { Title, StockLine, PriceLine, BuyQuestion, DrawQuestion, CardWon, NoCards };
// Returns a text for this map, or "" if the map doesn't exist.
std::string text(Wording wording, int map, int64_t first = 0, int64_t second = 0);

int toldMap();        // the map to which `G::s_eliteInstanceInfo` belongs
int64_t cardPrice();  // on the map `toldMap()`, after any discount
int cardStock();      // how many cards the player has for the displayed map

std::string materialCaption(int id, int count);
void announce(const Protocol::EliteReward& reward);

}  // namespace EliteMaps
