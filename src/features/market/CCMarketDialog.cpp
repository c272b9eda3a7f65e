#include "features/market/CCMarketDialog.h"

#include "features/market/CMarketPanel.h"
#include "net/messages/character.h"
#include "state/market.h"
#include "ui/NumberTexts.h"

using namespace Protocol;

static const DialogTab<CCMarketDialog> NAMELESS{Tab::Market};

CCMarketDialog::CCMarketDialog()
    : m_priceLabel(addPrice({100, 390}, "market.currPrice", White)),
      m_blackPriceLabel(addPrice({400, 390}, "market.blackMarketPrice", {102, 255, 255})),
      m_buyPanel(add(this, make<CMarketPanel>(CMarketPanel::Buy), {25, 270})),
      m_salePanel(add(this, make<CMarketPanel>(CMarketPanel::Sale), {25, 145})) {
    add(this, make<CMarketPanel>(CMarketPanel::BlackMarket), {25, 20});
    await({S_2_C_BUY_FOOD}, &CCMarketDialog::bought, EachTime);
    await({S_2_C_SALE_FOOD}, &CCMarketDialog::sold, EachTime);
    await({S_2_C_BUY_ILLEGALMARK_FOOD}, &CCMarketDialog::boughtIllegally, EachTime);
    load();
}
CCLabel* CCMarketDialog::addPrice(CCPoint at, const char* key, ccColor3B color) {
    CCSprite* plate = addSprite(this, "UI/a/a193.png", at, BottomLeft);
    addLabel(plate, game_str(key), {39, middle(plate).y}, {204, 255, 153}, 18);
    return addLabel(plate, "", {160, middle(plate).y}, color, 18);
}

void CCMarketDialog::load() {
    request(Packet_C2S_LoadMarketInfo(), {S_2_C_LOAD_MARKET_INFO}, &CCMarketDialog::loadInfo, EachTime);
}
void CCMarketDialog::loadInfo() {
    const auto& market = G::loadMarketInfo;
    const std::string trend = game_str(market.trend == 1 ? "market.rise" : "market.down");
    m_priceLabel->setString(withDecimals(market.price, 2) + "(" + trend + ")");
    m_blackPriceLabel->setString(withDecimals(2 * market.price, 2));
    showTraded(market.traded);
}
void CCMarketDialog::showTraded(uint32_t amount) {
    G::currFoodNums = int32_t(amount);
    for (CMarketPanel* panel : {m_buyPanel, m_salePanel}) panel->showLimit();
}

// Shows how much food the player has already traded. If this amount is the same as before, the last trade has failed.
void CCMarketDialog::traded(uint32_t amount, const char* key) {
    m_sound.play();
    if (int32_t(amount) != G::currFoodNums) tellDone(key);
    showTraded(amount);
}
void CCMarketDialog::bought() { traded(G::buyFood.traded, "market.buy.success"); }
void CCMarketDialog::sold() { traded(G::saleFood.traded, "market.sale.success"); }
void CCMarketDialog::boughtIllegally() {
    m_sound.play();
    if (G::buyIllegalMarketFood.result == 0) tellDone("market.buy.success");
}
