#include "features/recharge/month_card/CCMonthCardDialog.h"

#include <algorithm>
#include <cmath>

#include "engine/Json.h"
#include "features/recharge/CCRechargeManage.h"
#include "net/messages/activities.h"
#include "net/messages/events.h"
#include "state/Activity.h"
#include "state/event_details.h"
#include "state/presentation.h"
#include "state/recharge.h"
#include "ui/eachChange.h"

static const Opens<CCMonthCardDialog> NAMELESS{[] { CCMonthCardDialog::addDialogToScene(); }};

// Returns the number of whole days that the card is still valid, or -1 if it isn't valid.
static int64_t daysLeft(int type) {
    const int64_t left = CCRechargeManage::monthCardLeft(type);
    return left > 0 ? left / 86400 : -1;
}
static int32_t cardEndTime(int type) { return type == 1 ? G::s_monthCardInfo.endTime1 : G::s_monthCardInfo.endTime2; }

void CCMonthCardDialog::OnInit() {
    buildWith({"UI/a/a768.png", "UI/a/a728.png", "UI/a/a769.png", "UI/a/a731.png", "UI/a/a770.png"},
              {this, &CCMonthCardDialog::OnInitUI}, [this] { Close(); });
}

void CCMonthCardDialog::OnInitUI() {
    readCards();
    AddCmdIdObserver({S_2_C_MONTH_CARD_DRAW_REWARD, S_2_C_MONTH_CARD_INFO, S_2_C_ACTIVITY_INFO});
    if (G::s_activityMonthCardInfo.type != Activity::MonthCards) loadCards();
    CCSprite* back = addSprite(this, "UI/a/a768.png", {400, 240});
    const CCSize size = back->getContentSize();
    CCSprite* title = addSprite(back, "UI/a/a731.png", {std::trunc(size.width / 2), std::trunc(size.height - 20)});
    addSpriteFrame(title, "d990.png", middle(title));
    auto* menu = add(back, make<MyMenuNotPass>(), {}, 10);
    for (const int type : {1, 2}) addCard(back, menu, type);
    addTextBtn(menu, {0, "c52", "", {size.width - 20, size.height - 20}}, [this] { Close(); });
    eachChange(
        back, [] { return std::pair(daysLeft(1), daysLeft(2)); }, [this] { Refresh(); });
}

void CCMonthCardDialog::loadCards() {
    request(Protocol::Packet_C2S_ActivityInfo{Activity::MonthCards}, {S_2_C_ACTIVITY_INFO});
}
void CCMonthCardDialog::readCards() {
    const Json::Value all = readJson(G::s_activityMonthCardInfo.text.str());
    const auto isNumber = [](const Json::Value& one) { return one.isNumeric(); };
    for (const int type : {1, 2}) {
        const Json::Value& config = jsonField(all, to_str(type).c_str());
        Card& card = cardOf(type) = {};
        card.money = jsonNumber(jsonField(config, "money"));
        card.gold = jsonNumber(jsonField(config, "gold"));
        const Json::Value& rows = jsonField(config, "reward");
        if (!rows.isArray()) continue;
        for (const Json::Value& row : rows) {
            auto& reward = card.rewards.emplace_back();
            if (!row.isArray() || row.size() != 3 || !std::all_of(row.begin(), row.end(), isNumber)) continue;
            reward = CCDataTools::getRewardIconPathAndNameAndCount1(jsonNumber(row[0]), jsonNumber(row[1]),
                                                                    jsonNumber(row[2]));
        }
    }
}

void CCMonthCardDialog::addCard(CCNode* back, CCMenu* menu, int type) {
    constexpr ccColor3B pale{232, 234, 169};
    const bool isLeft = type == 1;
    CCSprite* panel = addSprite(back, isLeft ? "UI/a/a769.png" : "UI/a/a770.png", {isLeft ? 185.f : 520.f, 200});
    addSpriteFrame(panel, isLeft ? "d991.png" : "d992.png", {100, 330});
    addLabel(panel, game_str("monthcard.text5"), {365, 290}, pale, AlignLeft, 20);

    const CCPoint buttonAt{middle(back).x + (isLeft ? -170.f : 170.f), 50};
    if (const int64_t days = daysLeft(type); days >= 0) {
        addLabel(panel, game_str("monthcard.text3"), {275, 355}, {0, 255, 26}, 22);
        addLabel(panel, game_str("monthcard.text4", days), {275, 335}, pale, 15);
        addTextBtn(menu, {0, "c281", "monthcard.text1", buttonAt, pale, 16}, [this, type] { claim(type); });
    } else {
        addLabel(panel, game_str("monthcard.text10"), {275, 345}, Red, 16);
        addTextBtn(menu, {0, "c281", "monthcard.text2", buttonAt, pale, 16}, [this, type] { askToBuy(type); });
    }

    createRewardList(panel, cardOf(type));
    CCSprite* badge = addSpriteFrame(panel, "d988.png", {120, 370});
    addLabel(badge, to_str(cardOf(type).gold), {190, middle(badge).y}, Yellow, 30);
}

void CCMonthCardDialog::createRewardList(CCNode* panel, const Card& card) {
    for (int i = 0; i < std::ssize(card.rewards); ++i) {
        const auto& reward = card.rewards[i];
        if (!reward) continue;
        CCSprite* slot = addSprite(panel, "UI/a/a728.png", {float(60 + 98 * (i % 3)), float(230 - 98 * (i / 3))});
        addPicture(slot, reward->icon, {.size = {90, 90}, .placeholder = ""});
        addLabel(slot, reward->caption(), {46, 13}, White, 15);
    }
}

void CCMonthCardDialog::askToBuy(int type) {
    const int price = cardOf(type).money;
    // If the price hasn't arrived, request it again. Otherwise the game would order a card at a price of 0.
    if (price <= 0) return loadCards();
    ask([this, type, price] {
        buyMonthCard(type, price);
    })->setStr2(game_str(type == 1 ? "monthcard.text11" : "monthcard.text12", price));
}
void CCMonthCardDialog::buyMonthCard(int type, int price) {
    CCRechargeManage::recharge({.monthCardType = type, .price = price}, {this, &Dialog::menuCloseCallback});
}

void CCMonthCardDialog::claim(int type) {
    const auto& info = G::s_monthCardInfo;
    if (cardEndTime(type) <= 0) return refuse("monthcard.error1");
    if (CCRechargeManage::monthCardLeft(type) <= 0) return refuse("monthcard.error2");
    if ((type == 1 ? info.drawState1 : info.drawState2) == 1) return refuse("monthcard.error3");
    s_claims.insert(type);
    request(Protocol::Packet_C2S_MonthCardDrawReward{uint32_t(type)}, {S_2_C_MONTH_CARD_DRAW_REWARD});
}

// Handles the reply to a claim at once. Otherwise the reply for the other card could overwrite it.
bool CCMonthCardDialog::OnCmdIdObserverImmediately(int id) {
    // `S_2_C_MONTH_CARD_INFO` and `S_2_C_ACTIVITY_INFO` can change the state and the prices of the cards. So show both
    // cards again.
    if (id != S_2_C_MONTH_CARD_DRAW_REWARD) return Refresh(), true;
    const auto type = int(G::s_monthCardDrawReward.cardType);
    if (!s_claims.erase(type)) return true;  // a refusal names neither card
    for (const auto& reward : cardOf(type).rewards)
        if (reward) toast(game_str("monthcard.text9") + reward->caption());
    return true;
}
