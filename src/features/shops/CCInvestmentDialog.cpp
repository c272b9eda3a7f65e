/*
 * Sells the investment plans of one event, either for gold or for silver. `m_isGold` selects the
 * event, the currency and the stored replies throughout. The constructor reads the plans from the
 * JSON text of the event and makes a card for each. A purchase goes from `OnClick` through a
 * question to `onOk`, which repeats some checks and sends the order, and ends in `revInvestMsg`. A
 * disabled button is the dialog's only record that a plan has been bought.
 */
#include "features/shops/CCInvestmentDialog.h"

#include "config/lookups/city.h"
#include "engine/Json.h"
#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "state/CCDataUitls.h"
#include "state/event_details.h"
#include "state/events.h"
#include "state/goal_rewards.h"
#include "ui/CCOKDialog.h"
#include "ui/keepText.h"
#include "ui/ScrollPage.h"

using namespace Protocol;

// The constructor needs a kind, so the function for opening is given here. It chooses the gold
// plans.
static const Opens<CCInvestmentDialog> NAMELESS{
    [] { addToScene(make<CCInvestmentDialog>(Packet_C2S_Investment_Info::Gold), 57); }};

class CCInvestmentExplain : public Dialog {
public:
    CCInvestmentExplain(int64_t endTime, int figure) : m_endTime(endTime) {
        CCSprite* back = addSprite(this, "UI/a/a145.png", {400, 240});
        addLabel(back, game_str("dialog.investment.text1"), {275, 255}, Sand, 20);
        addLabel(back, game_str("dialog.investment.text8"), {120, 220}, Green, 20);
        m_countdown = addLabel(back, "", {290, 220}, Green, 20);
        addMultiLineLabel(back, game_str("dialog.investment.text9", figure), {480, 150}, {40, 200}, Sand, AlignLeft, 18,
                          TopLeft);
        addTextBtn(add(this, make<MyMenuNotPass>(), {}, 1000), {0, "c48", "dialog.investment.text7", {400, 140}, Sand});
        // After the end of the event no timer is started, and the countdown stays empty.
        if (endTime > CCDataUitls::serverTime()) schedule(&CCInvestmentExplain::updateTime, 1);
    }

private:
    void OnClick(int) override { removeFromParent(); }
    void updateTime(float) {
        // Splits the remaining seconds: 93784 become 1 day, 2 hours, 3 minutes and 4 seconds.
        // After the end it stays at zero.
        const int64_t left = std::max<int64_t>(0, m_endTime - CCDataUitls::serverTime());
        m_countdown->setString(
            game_str("dialog.investment.text10", left / 86400, left % 86400 / 3600, left % 3600 / 60, left % 60));
    }

    const int64_t m_endTime;
    CCLabel* m_countdown;
};

// Any kind other than `Gold` is treated as silver.
CCInvestmentDialog::CCInvestmentDialog(int kind) : Dialog(0, 1), m_isGold(kind == Packet_C2S_Investment_Info::Gold) {
    const Packet_S2C_ActivityInfo& event = m_isGold ? G::s_investmentInfo : G::s_silverInvestmentInfo;
    // The text contains groups of plans, and each plan is an array: id, price, and the figures for
    // the card and for the question. Shorter entries are skipped.
    for (const Json::Value& group : readJson(event.text.str()))
        for (const Json::Value& plan : group)
            if (plan.isArray() && plan.size() >= 4)
                m_plans.push_back({jsonNumber(plan[0]), jsonNumber(plan[1]), jsonNumber(plan[2]), jsonNumber(plan[3])});

    CCSprite* back = addSprite(this, "UI/a/a573.png", {400, 240});
    addSpriteFrame(back, m_isGold ? "d905_1.png" : "d905_2.png", {390, 410});
    auto* list =
        make<ScrollPage>(CCRect{80, 90, 630, 275}, CCSize{210 * float(m_plans.size()), 0}, ScrollPage::Horizontal);
    back->addChild(list);
    CCMenu* buttons = list->addMenu<MyMenu>(1000);
    const auto isKnown = [](const CinvestmentInfo& plan) {
        return bool(CCDataTools::getInvestmentTypeXmlNode(plan.id));
    };
    // If the configuration lacks even one of the plans, no cards are made at all. The buttons then
    // remain null, which `markAllBought` has to allow for.
    if (std::ranges::all_of(m_plans, isKnown))
        for (int place = 0; place < std::ssize(m_plans); ++place) createInvestmentItem(list->page(), buttons, place);
    markAllBought();

    CCMenu* menu = add(this, make<MyMenuNotPass>(), {}, 1000);
    addTextBtn(menu, {0, "c52", "", {769, 449}}, {this, &CCInvestmentDialog::menuCloseCallback});
    // `event` refers to a global object, so the reference outlives the constructor. The end time
    // is read when the button is pressed.
    addTextBtn(menu, {0, "c48", "dialog.investment.text1", {700, 50}, Sand}, [this, &event] {
        addToScene(make<CCInvestmentExplain>(event.endTime, m_plans.empty() ? 0 : m_plans[0].confirmFigure), 157);
    });
    if (m_isGold) return;
    addSpriteFrame(this, "d906_1.png", {530, 50});
    keepText(addLabel(this, "", {570, 50}, White, 18), [] { return to_str(G::charInfo.investment); });
}
void CCInvestmentDialog::createInvestmentItem(CCNode* page, CCMenu* menu, int place) {
    // This must be a reference, because the new button is stored in the plan.
    CinvestmentInfo& plan = m_plans[size_t(place)];
    const CCXMLData type = CCDataTools::getInvestmentTypeXmlNode(plan.id);
    CCSprite* card = addSprite(page, "UI/a/a574.png", {100 + 210 * float(place), 135});
    addLabel(card, type.text("name"), {95, 255}, Sand, 20);
    if (plan.id >= 1 && plan.id <= 5)
        addPicture(card, "UI/a/tz" + to_str(plan.id) + ".png", {.size = {125, 125}, .at = CCPoint{100, 160}});
    addSprite(card, "UI/a/a575.png", {100, 115});
    addLabel(card, game_str("dialog.investment.text4", plan.cardFigure), {100, 120}, Green, 15);
    addMultiLineLabel(card, type.text("effectValue"), {200, 0}, {100, 105}, Green, AlignCentre, 12);
    addSpriteFrame(card, m_isGold ? "d906.png" : "d906_1.png", {80, 80});
    addLabel(card, to_str(plan.price), {120, 80}, Sand, 20);
    // The button belongs to the menu of the list, not to the card. So its place is calculated from
    // the lower left corner of the card.
    const CCPoint at = card->getPosition() - middle(card) + CCPoint{100, 40};
    // The id of the button is the position in `m_plans`, which `OnClick` receives.
    plan.button =
        addTextBtn(menu, {place, {"c235_1.png", "c235_2.png", "c235_2.png"}, "dialog.investment.text2", at, Sand});
}
uint8_t CCInvestmentDialog::kind() const {
    return m_isGold ? Packet_C2S_Investment_Info::Gold : Packet_C2S_Investment_Info::Silver;
}
// Each plan has one bit, counted from id 1: plan 3 is bit 2, with the value 4. Ids above 32 have
// no bit in the 32-bit state, and shifting that far would be undefined. Ids below 1 use the first
// bit.
void CCInvestmentDialog::markAllBought() {
    const uint32_t bought = (m_isGold ? G::s_investInfoStatus : G::s_silverInvestInfoStatus).state;
    for (const CinvestmentInfo& plan : m_plans)
        if (plan.button && plan.id <= 32 && bought >> (std::max(plan.id, 1) - 1) & 1) markBought(plan);
}
void CCInvestmentDialog::markBought(const CinvestmentInfo& plan) {
    getTextBtnLabel(plan.button)->setString(game_str("dialog.investment.text3"));
    plan.button->setEnabled(false);
}

// Shows the message itself, so a caller only has to return when the result is true.
static bool refusesInvestments() {
    if (G::s_investmentState || G::s_silverInvestmentState) return false;
    refuse("dialog.investment.text13");
    return true;
}
void CCInvestmentDialog::OnClick(int place) {
    const CinvestmentInfo& plan = m_plans[size_t(place)];
    // A price of -1 must be caught before the comparison below. Converted to `uint32_t` it would
    // become 4294967295, and the player would be told that he has too little money.
    if (isAsking(S_2_C_BUY_INVESTMENT) || refusesInvestments() || plan.price == -1) return;
    if ((m_isGold ? G::charInfo.gold : G::charInfo.investment) < uint32_t(plan.price))
        return refuse(m_isGold ? "dialog.investment.text6" : "dialog.investment.text11");
    ask([this, place] { onOk(size_t(place)); }, 1024)
        ->setStr1(game_str(m_isGold ? "dialog.investment.text5" : "dialog.investment.text12", plan.price,
                           CCDataTools::getInvestmentTypeXmlNode(plan.id).text("name"), plan.confirmFigure));
}
void CCInvestmentDialog::onOk(size_t place) {
    // While the question was open, a late reply may have shown that the player already has this plan. The event may
    // also have ended.
    if (!m_plans[place].button->isEnabled() || refusesInvestments() || isAsking(S_2_C_BUY_INVESTMENT)) return;
    // Clear the result of the previous purchase. Otherwise it could look like a success of this one.
    (m_isGold ? G::s_buyInvestment : G::s_buySilverIInvestment) = {};
    // The position travels with the request, so the reply is applied to the plan that was ordered,
    // whatever the player taps meanwhile.
    request(
        Packet_C2S_BuyInvestment{kind(), uint8_t(m_plans[place].id)}, {S_2_C_BUY_INVESTMENT},
        [this, place] { revInvestMsg(place); }, Quietly);
}
// `onOk` has emptied the stored result, so `isBought` can be true here only through a reply that
// came afterwards.
void CCInvestmentDialog::revInvestMsg(size_t place) {
    // If the reply to an earlier purchase got lost, the player may already have this plan. Load his plans to find out.
    if (!(m_isGold ? G::s_buyInvestment : G::s_buySilverIInvestment).isBought)
        return request(Packet_C2S_Investment_Info{kind()}, {S_2_C_INVESTMENT_INFO}, &CCInvestmentDialog::markAllBought,
                       Quietly);
    toast(game_str("rich.label.comupter"));
    markBought(m_plans[place]);
}
