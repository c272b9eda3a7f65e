// The player's progress in the guides. The device stores it for each account and server. Each guide has a stage, which
// is 0 until the guide has been shown or skipped. The guides for beginners form the main chain: they follow one after
// the other. For this chain, the device also stores the current guide and lesson.
#pragma once

namespace Guides {
// Most guides only have the stages 0 and 1. These two have more: the guide of the harbour, and the one that leads from
// a campaign to the world map. The latter also has a second stage counter.
constexpr int Harbour = 61, ToTheWorld = 24, ToTheWorldStage = 80;

int stageOf(int guide);
void setStage(int guide, int stage);

struct Place {
    int guide, lesson;
    bool operator==(const Place&) const = default;
};
Place chainPlace();
void setChainPlace(Place place);
// True if the guide belongs to the main chain. The game only loads this chain for beginners. For all other players, the
// result is false.
bool isOfChain(int guide);
void skipChain();
}  // namespace Guides
