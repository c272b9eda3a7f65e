/*
 * Lets the player type a number of floors, shows what they cost and yield, and sends the request
 * to clear them. A timer reads the text field ten times a second, lowers the number if necessary,
 * and refreshes the labels and the start button. A click on that button asks for confirmation,
 * then `rush` checks everything again and sends the request, and `rushed` sums up the rewards in
 * one message.
 */
#include "features/trials_tower/CAutoEnterTowerDialog.h"

#include <map>

#include "config/lookups/campaigns.h"
#include "config/lookups/entries.h"
#include "net/messages/character.h"
#include "state/presentation.h"
#include "state/rewards.h"
#include "state/towers_floors.h"
#include "state/trials_tower_rush.h"
#include "ui/TextFieldTTFDefaultTest.h"

static const Opens<CAutoEnterTowerDialog> NAMELESS{[] { addToScene(make<CAutoEnterTowerDialog>(G::curTowerLayerId)); }};

// Players with VIP level 0 pay 1 gold for each floor; all others pay nothing.
static int goldForRush(int floors) { return G::charInfo.vipLevel == 0 ? floors : 0; }

// `m_floor` refers to the caller's variable and follows its changes, so that variable must outlive
// the dialog.
CAutoEnterTowerDialog::CAutoEnterTowerDialog(const int& floor) : m_floor(floor) {
    const auto addText = [this](const std::string& text, CCPoint at, int z, ccColor3B color = Cream) {
        CCLabel* label = add(this, make<CCLabel>(text, 21), at, z);
        label->setAnchorPoint(LeftMiddle);
        label->setColor(color);
        return label;
    };
    // Adds a caption and, to its right, a blank label, which it returns for the value.
    const auto addLine = [&](const char* key, float y, int z, ccColor3B color = Cream) {
        addText(game_str(key), {310, y}, z);
        return addText(" ", {450, y}, z + 1, color);
    };
    const auto addTitle = [&](const char* key, float y, int z) {
        addSpriteFrame(this, "d759.png", {400, y}, Middle, z);
        addText(game_str(key), {400, y}, z + 1)->setAnchorPoint(Middle);
    };
    addSpriteFrame(this, "a90.png", {400, 215}, Middle, 1);
    addTitle("tower.enter.notice18", 358, 2);
    addSpriteFrame(this, "d758.png", {400, 323}, Middle, 20);
    m_floorCountField = addTextField(this,
                                     {.at = {300, 306},
                                      .touchArea = {297, 313, 205, 23},
                                      .anchor = BottomLeft,
                                      .size = 21,
                                      .most = 3,
                                      .digitsOnly = true},
                                     nullptr, 30);
    m_costLabel = addLine("tower.enter.notice19", 290, 4, Yellow);
    m_floorLabel = addLine("tower.enter.notice20", 260, 6);
    addTitle("tower.enter.notice21", 230, 8);
    addLine("tower.enter.notice22", 200, 10);
    m_meritLabel = addLine("tower.enter.notice24", 170, 14);
    const float captionWidth = addText(game_str("tower.enter.notice25"), {310, 140}, 16)->getContentSize().width;
    addText(CCDataTools::getTowerDropGood(m_floor), {310 + captionWidth, 140}, 17);
    CCMenu* menu = add(this, make<MyMenuNotPass>(), {}, 500);
    m_startButton =
        addTextBtn(menu, {Start, {"c48_1.png", "c48_2.png", "c47_3.png"}, "dialog.cg.text4", {340, 70}, Straw, 21});
    addTextBtn(menu, {Cancel, {"c47", 3}, "dialog.cg.text5", {460, 70}, Straw, 21});
    // Sets the labels and the button at once instead of after the first 0.1 seconds. It needs the
    // field, the labels and the button, so it comes last.
    inputListener(0);
    schedule(&CAutoEnterTowerDialog::inputListener, 0.1f);
}

// Each floor takes 3 orders. If the player types 150 and has 20 orders, the number drops to 100
// and then to 20 / 3 = 6, with a message each time. An empty field counts as 0.
int CAutoEnterTowerDialog::limitFloorCount() {
    constexpr int most = 100, ordersAFloor = 3;
    int count = std::atoi(m_floorCountField->getText().c_str());
    const auto limitTo = [&](int limit, const char* key) {
        if (count <= limit) return;
        // Writing the lower number back also keeps the timer from repeating the message at its
        // next call.
        m_floorCountField->setText(to_str(count = limit));
        toast(game_str(key), Red, {400, 350});
    };
    limitTo(most, "dialog.general.error12");
    limitTo(int(G::charInfo.towerOrders / ordersAFloor), "dialog.general.error13");
    return count;
}
void CAutoEnterTowerDialog::inputListener(float) {
    m_floorLabel->setString(m_floor == -1 ? "" : to_str(m_floor) + game_str("tower.str2"));
    // This must be read before `limitFloorCount`, which may lower the number to 0. With 5 typed
    // and only 2 orders, the labels then still change to show 0.
    const bool isTyped = std::atoi(m_floorCountField->getText().c_str()) > 0;
    const int count = limitFloorCount();
    m_startButton->setEnabled(count >= 1 && !isAsking(S_2_C_AUTORUSH_TOWER_EXCHANGE));
    if (!isTyped) return;
    m_costLabel->setString(game_str("tower.enter.notice29") + to_str(goldForRush(count)));
    int merit = 0;
    for (const CCXMLData& guard : CCDataTools::getAutoEnterTowerGeste(m_floor)) merit += guard.number("baseMerit");
    // The guards' merit is added up for one floor, converted, and then multiplied by the number of
    // floors, in 64 bits so that the product has room.
    m_meritLabel->setString(to_str(int64_t(CCDataTools::getBuildRewardValue(Reward::Merit, merit)) * count));
}

void CAutoEnterTowerDialog::OnClick(int tag) {
    if (tag == Cancel) return menuCloseCallback();
    if (m_floor == -1) return refuse("tower.enter.notice");
    ask(game_str("tower.enter.notice28"), {this, &CAutoEnterTowerDialog::rush}, 500);
}
void CAutoEnterTowerDialog::rush() {
    // The number is read again, because the orders or the text may have changed while the question
    // was open.
    const int count = limitFloorCount();
    if (count < 1 || isAsking(S_2_C_AUTORUSH_TOWER_EXCHANGE)) return;
    if (int64_t(G::charInfo.gold) < goldForRush(count)) return tell(game_str("dialog.workshop.error1"), OneLine, 601);
    request(Protocol::Packet_C2S_AutoRushTowerExchange{uint32_t(m_floor), uint32_t(count)},
            {S_2_C_AUTORUSH_TOWER_EXCHANGE}, &CAutoEnterTowerDialog::rushed, Quietly);
}
void CAutoEnterTowerDialog::rushed() {
    std::map<std::string, int64_t> won;
    for (const auto& [type, value] : G::autoRushTowerExchange.rewards) {
        // For an item, `value` is its id and each entry counts as one piece. For other rewards it
        // is the amount. So silver of 100 and 50 becomes 150, and the same item twice becomes 2.
        // Items that the tables lack are left out.
        if (type != Reward::Item)
            won[CCDataTools::getRewardInfoName(type)] +=
                type == Reward::Merit ? CCDataTools::getBuildRewardValue(type, value) : value;
        else if (const CCXMLData item = CCDataTools::getItemInfo(value))
            ++won[item.text("name")];
    }
    std::string text = game_str("tower.enter.notice26");
    for (const auto& [name, amount] : won) text += name + ":" + to_str(amount) + ".";
    // Removes the full stop after the last reward. Without rewards, this would cut off the end of
    // the heading instead.
    if (!won.empty()) text.pop_back();
    toast(text, Green);
}
