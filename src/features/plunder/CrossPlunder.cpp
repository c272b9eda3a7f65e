/*
 * Finds a war's players by id in the last list from the server, and supplies rank colours and the
 * ranking button.
 */
#include "features/plunder/CrossPlunder.h"

#include "net/messages/character.h"
#include "state/plunder.h"

using namespace Protocol;

const PlunderWarPlayer* CrossPlunder::playerOf(const PlunderWarId& who) {
    for (const PlunderWarPlayer& player : G::s_crossServerPlunderWarSendAllPlayer.rows)
        if (player.accid == who.accid && player.serverId == who.serverId) return &player;
    return nullptr;
}
std::string CrossPlunder::nameOf(const PlunderWarId& who) {
    const PlunderWarPlayer* player = playerOf(who);
    return player ? player->name.str() : "";
}

ccColor3B CrossPlunder::colorOfRank(int rank) {
    static constexpr ccColor3B first[] = {{250, 157, 47}, {185, 0, 255}, {131, 3, 0}};
    // Rank 1 takes index 0 and rank 3 index 2. Rank 0 or 4 gives white.
    return rank >= 1 && rank <= 3 ? first[rank - 1] : White;
}
void CrossPlunder::addWeekButton(Widgets& dialog, CCMenu* menu, int tag, const char* arrow) {
    CCNode* button = dialog.addTextBtn(
        menu,
        {tag, {"UI/a/a710.png", "UI/a/a710.png"}, "crossplunder.rank1", {730, 400}, {255, 204, 102}, 16, {-15, -5}});
    addSpriteFrame(button, arrow, {button->getContentSize().width - 40, middle(button).y - 5});
}
