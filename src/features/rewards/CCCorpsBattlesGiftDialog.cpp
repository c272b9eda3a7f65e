/*
 * Shows the gift for team victories and lets the player claim it. G::m_mutiNpcAttackInfo holds how
 * many gifts are allowed and how many are used, and the difference decides whether drawGift sends
 * a claim. After the claim, drawGift waits for the used count to change, and waitRewardInfo then
 * announces the rewards.
 */
#include "features/rewards/CCCorpsBattlesGiftDialog.h"

#include "config/lookups/activities.h"
#include "net/messages/events.h"
#include "net/messages/goal_rewards.h"
#include "state/event_states.h"
#include "state/Reward.h"
#include "ui/keepText.h"
#include "ui/RewardIcon.h"

using namespace Protocol;

static const Opens<CCCorpsBattlesGiftDialog> NAMELESS;

// The table entry depends on the player's main level, and it is looked up again on each call, once
// for the icons and once for the notices.
static std::vector<Reward> legionGift() {
    std::vector<Reward> rewards;
    for (const CCXMLData& reward : CCDataTools::getLoginGiftInfoByLvl(G::mainLevel()).children("Reward"))
        rewards.push_back(Reward::of(reward));
    return rewards;
}
// Subtracts in signed 64 bits, so that a used count above the allowed one gives a negative number
// and not a huge one. With 3 allowed and 5 used the result is -2, which drawGift refuses like 0.
static int64_t legionGiftsLeft() {
    return int64_t(int32_t(G::m_mutiNpcAttackInfo.allowed)) - int32_t(G::m_mutiNpcAttackInfo.used);
}

CCCorpsBattlesGiftDialog::CCCorpsBattlesGiftDialog() : Dialog(0, 1) {
    CCSprite* back = addSprite(this, "UI/a/a413.png", {400, 240}, Middle, 1);
    const auto [width, height] = back->getContentSize();
    CCSprite* bar = addSprite(back, "UI/a/a410.png", {width / 2, height - 22}, Middle, 1);
    addPlate(bar, "UI/a/a626.png", middle(bar), game_str("cropsBattlesGift.text1"), Straw, 20, {0, 3});
    CCSprite* panel = addSprite(back, "UI/a/a725.png", {width / 2, 275}, Middle, 1);
    for (const float x : {6.f, 672.f}) addSprite(panel, "UI/a/a727.png", {x, 200}, Middle, 1);
    addMultiLineLabel(panel, game_str("cropsBattlesGift.text3"), {200, 20}, {115, 232}, Straw, AlignLeft, 18);
    // The frames stand 120 apart from the left, at 165, 285, 405 and so on.
    float x = 165;
    for (const Reward& reward : legionGift()) {
        CCSprite* frame = addSprite(panel, "UI/a/a728.png", {x, 120}, Middle, 1);
        addRewardIcon(frame, reward.icon, middle(frame), 90);
        addLabel(frame, reward.caption(), {45, -20}, Green, 18);
        x += 120;
    }
    CCSprite* note = addSprite(back, "UI/a/a726.png", {width / 2, 130}, Middle, 1);
    addLabel(note, game_str("cropsBattlesGift.text2"), {355, middle(note).y}, {255, 150, 0}, 20);
    // The text is given as a function, not as a finished string, so that it can be made again when
    // the counts change.
    keepText(addLabel(back, "", {355, 100}, {255, 188, 66}), [] {
        return game_str("cropsBattlesGift.text4", int32_t(G::m_mutiNpcAttackInfo.allowed), legionGiftsLeft());
    });
    CCMenu* menu = add(back, make<MyMenuNotPass>(), {}, 2);
    addTextBtn(menu, {1, "c281", "cropsBattlesGift.text5", {345, 50}, Straw, 20},
               {this, &CCCorpsBattlesGiftDialog::drawGift});
    addTextBtn(menu, {2, "c52", "", {680, 420}}, {this, &CCCorpsBattlesGiftDialog::menuCloseCallback});
}

void CCCorpsBattlesGiftDialog::drawGift() {
    if (legionGiftsLeft() < 1) return refuse("cropsBattlesGift.text7");
    // The same function gives the count before the claim and the one that whenChanged watches.
    // "before" is captured while the arguments are built, so it is taken before the request goes
    // out.
    const auto drawn = [] { return int64_t(G::m_mutiNpcAttackInfo.used); };
    // The server also sends this message after each victory in a team, so it may not be the answer to the claim yet.
    // Wait until the number of claimed gifts changes.
    request(Packet_C2S_AttackMutiNpcReward(), {S_2_C_MUTI_NPC_ATTACK_INFO}, [this, drawn, before = drawn()] {
        whenChanged(drawn, before, [this, before] { waitRewardInfo(uint32_t(before)); });
    });
}
// Shows what the player has got. If the server has refused, the number of claimed gifts is the same as before.
void CCCorpsBattlesGiftDialog::waitRewardInfo(uint32_t drawnBefore) {
    if (G::m_mutiNpcAttackInfo.used <= drawnBefore) return;
    toast(game_str("cropsBattlesGift.text6"));
    for (const Reward& reward : legionGift()) toast(game_str("dialog.patrol.text6") + reward.caption());
}
