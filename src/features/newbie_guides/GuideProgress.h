// What the device remembers of the guides, for each account and server: a number under the ident of each guide, which
// is 0 until it has been shown, and the lesson at which the main chain stands.
#pragma once

namespace Guides {
// Two guides count their stages: the one of the harbour, and the one that leads from a campaign to the world map, which
// has a second counter.
constexpr int Harbour = 61, ToTheWorld = 24, ToTheWorldStage = 80;

int stageOf(int guide);
void setStage(int guide, int stage);

struct Place {
    int guide, lesson;
};
Place chainPlace();
void setChainPlace(Place place);
// False for all, unless the chain has begun in this run of the game.
bool isOfChain(int guide);
void skipChain();
}  // namespace Guides
