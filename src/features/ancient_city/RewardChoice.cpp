/*
 * Shows the rewards from MEET_TREASURE and lets the player multiply them for gold before he takes
 * them. The constructor leaves the list empty, so the owner has to call `updateRightPanelInfo`
 * with the first rate, as `CCAncientCityRewardDialog` does with 1. A click on an offer runs
 * through `changeReward` to the server, and `rateChanged` redraws the badge and the list from the
 * rate in the answer.
 */
#include "features/ancient_city/RewardChoice.h"

#include "config/numberedKey.h"
#include "features/ancient_city/AncientCity.h"
#include "state/ancient_city.h"
#include "ui/CCOKDialog.h"
#include "ui/Numbers.h"

using namespace Protocol;

static constexpr int CheapChange = 20, DearChange = 100, HighestRate = 5;

RewardChoice::RewardChoice(const Places& places, Callback<> taken, Callback<> unanswered) {
    CCSprite* panel = addSprite(this, "UI/a/a552_10.png", places.panel);
    CCSprite* heading =
        addSprite(panel, "UI/a/a552_9.png", {middle(panel).x, panel->getContentSize().height}, Middle, 1);
    addSpriteFrame(heading, "d891_2.png", middle(heading) - CCPoint{0, 5});
    m_items = add(panel, make<CCNode>());
    m_offer = add(panel, make<CCNode>(), {}, 2);
    addMultiLineLabel(m_offer, game_str("dialog.ancientCity.text99"), {200, 20}, {180, 170}, Red, AlignCentre, 18);
    addSpriteFrame(m_offer, "d872.png", {90, 110});
    m_badge = addSpriteFrame(m_offer, "d873_01.png", {50, 110});
    m_menu = add(this, make<MyMenuNotPass>(), {}, 2);
    m_cheap = addTextBtn(m_menu, {1, {"d875.png", "d875.png", "d875_1.png"}, "", places.cheap},
                         [this] { changeReward(CheapChange); });
    CCMenuItemSprite* dear = addTextBtn(m_menu, {2, {"d874.png", "d874.png", "d874_1.png"}, "", places.dear},
                                        [this] { changeReward(DearChange); });
    dear->getLook(CCMenuItemSprite::Selected)->setOpacity(100);
    m_dear = dear;
    AncientCity::addButton(this, m_menu, "c281", "dialog.ancientCity.text102", 15, places.take, [=, this] {
        request(Packet_C2S_AncientCityGetReward(), {S_2_C_ANCIENT_CITY_GET_REWARD}, [taken] {
            AncientCity::tellGains(G::s_ancientCityGetReward.rewards);
            taken();
        });
        // The condition becomes true when the request is over, whether it was answered or not. It
        // can't tell the two apart.
        when([this] { return !isAsking(S_2_C_ANCIENT_CITY_GET_REWARD); }, unanswered, Quietly);
    });
}
// The menu also holds the button to take the rewards, so hiding the offer hides that button too.
void RewardChoice::setRewardRateVisiable(bool visible) {
    m_offer->setVisible(visible);
    m_menu->setVisible(visible);
}
void RewardChoice::updateRightPanelInfo(int rate) {
    m_items->removeAllChildren();
    // Starts one step too far left, since the loop adds 59 before each use. The first item stands
    // at 35, the second at 94 and the sixth at 330.
    float x = 35 - 59;
    for (const AncientCityReward& reward : pageOf(G::s_ancientCityMeetTreasure.rewards, 1, 6))
        AncientCity::addRewardItem(this, m_items, reward, rate, {x += 59, 250}, 70)->setScale(0.7f);
}

void RewardChoice::changeReward(int cost) {
    askOnce(CostNotice::AncientCityReward,
            [this, cost] {
                // The gold is checked here, when the change is about to be sent, not when the
                // question is opened.
                if (!AncientCity::hasGold(cost)) return refuse("rider.label.goldNotEnough");
                request(Packet_C2S_AncientCityChangeReward{cost == CheapChange}, {S_2_C_ANCIENT_CITY_CHANGE_REWARD},
                        &RewardChoice::rateChanged);
            },
            {.z = 60, .checkBox = "wifeandson.nonoitce222"})
        ->costNotice1("dialog.ancientCity.text105", cost, 1);
}
void RewardChoice::rateChanged() {
    // Limits the rate before the conversion to `int`, so 0 becomes 1 and 9 becomes 5, and the
    // badge number stays between 1 and 5.
    const int rate = int(std::clamp<uint32_t>(G::s_ancientCityChangeReward.rate, 1, HighestRate));
    // The cheap offer ends with the first increase. The dear one remains until the highest rate is
    // reached.
    if (rate > 1) m_cheap->setEnabled(false);
    if (rate == HighestRate) m_dear->setEnabled(false);
    discard(m_badge);
    m_badge = addSpriteFrame(m_offer, numberedKey("d871_%02d.png", rate), {50, 110});
    updateRightPanelInfo(rate);
}

CCAncientCityRewardDialog::CCAncientCityRewardDialog(Callback<> taken, Callback<> leave) {
    CCMenuItem* exit = addTextBtn(add(this, make<MyMenuNotPass>(), {}, 2), {0, "c52", "", {725, 425}}, leave);
    show(exit, false);
    add(this, make<RewardChoice>(RewardChoice::Places{{400, 240}, {370, 185}, {490, 185}, {400, 110}},
                                 Callback<>([this, taken] {
                                     taken();
                                     menuCloseCallback();
                                 }),
                                 Callback<>([exit] { show(exit, true); })))
        ->updateRightPanelInfo(1);
}
