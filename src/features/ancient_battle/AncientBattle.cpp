/*
 * Looks up the reward factor for the player's VIP level and puts together the numbered badges that
 * mark the members of a team.
 */
#include "features/ancient_battle/AncientBattle.h"

#include "net/messages/character.h"

int AncientBattle::vipMultiplier() {
    const int vip = G::charInfo.vipLevel;
    // Levels up to 6 give 1, levels 7 to 11 give 2, and 12 or more give 3.
    return vip > 11 ? 3 : vip > 6 ? 2 : 1;
}

std::string AncientBattle::numberFrame(int number) {
    static constexpr const char* frames[] = {"d977_1.png", "d977_2.png", "d977_3.png",
                                             "d977_4.png", "d977_5.png", "d977_6.png"};
    return frames[number - 1];
}

CCSprite* AncientBattle::createTagSprite(CCNode* parent, bool isMe, int number, CCPoint at) {
    CCSprite* badge = addSpriteFrame(parent, isMe ? "d963.png" : "d962.png", at);
    addSpriteFrame(badge, numberFrame(number), middle(badge))->setScale(0.45f);
    return badge;
}
