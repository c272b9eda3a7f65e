// What differs from one elite map to the next.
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
    Frames card;  // face down; the disabled one also lies under the button
    const char *otherFace, *chosenFace;
};
const Looks& looksOf(int map);  // of the nearest one, where there is no such map

enum Wording { Title, StockLine, PriceLine, BuyQuestion, DrawQuestion, CardWon, NoCards };
// Empty where there is no such map.
std::string text(Wording wording, int map, int64_t first = 0, int64_t second = 0);

int toldMap();        // the one that the server has last told of
int64_t cardPrice();  // there, less any discount
int cardStock();      // on the map that the dialogs show

std::string materialCaption(int id, int count);
void announce(const Protocol::EliteReward& reward);

}  // namespace EliteMaps
