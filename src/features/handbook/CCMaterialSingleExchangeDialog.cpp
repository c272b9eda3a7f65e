/*
 * Builds a dialog for one exchange offer and turns the slider's position into an amount. A slider
 * move goes through `updatePress` to `updateExchangeNum`, which stores how many units the player
 * will receive and rewrites the label. The exchange button sends that stored number, and the
 * server's answer sets it back to zero. `OnInit` must load both materials before the slider is
 * used, because each amount is a share of the owned count.
 */
#include "features/handbook/CCMaterialSingleExchangeDialog.h"

#include "config/lookups/activities.h"
#include "engine/Json.h"
#include "features/handbook/materials.h"
#include "net/messages/handbook.h"
#include "ui/Slider.h"

enum { ExchangeButton = 1, CloseButton };

void CCMaterialSingleExchangeDialog::OnInit() {
    // `m_displaceInfo.count` is read once, in `OnInit`. New amounts would make it outdated, so the
    // dialog closes when they arrive.
    await(
        {S_2_C_LOAD_REWARD_GENERAL_RESOURCE_INFO}, [this] { Close(); }, EachTime);
    m_ident = jsonNumber(m_json["clickIndex"]);
    const CCXMLData offer = CCDataTools::getSingleMaterialExchangeInfo(m_ident);
    if (!offer) return Close();

    CCSprite* panel = addSprite(this, "UI/a/a224.png", {400, 240});
    const float centre = middle(panel).x;
    addLabel(panel, game_str("material.exchange.text2"), {centre, panel->getContentSize().height - 10},
             {244, 255, 146});
    m_displaceInfo = addMaterial(*this, panel, {centre - 150, 155}, offer.number("displace"));
    m_replaceInfo = addMaterial(*this, panel, {centre + 150, 155}, offer.number("replace"));
    // Without this label, `updateExchangeNum` returns early. `m_exchangeNum` then stays 0 and the
    // exchange button sends nothing.
    if (!m_displaceInfo.name.empty() && !m_replaceInfo.name.empty())
        m_exchangeLabel = addPlate(panel, "UI/a/a813.png", {centre, 135}, "", Green, 15);
    buildSlider(panel);
    CCMenu* menu = add(panel, make<MyMenuNotPass>(), {}, 50);
    addTextBtn(menu, {ExchangeButton, "c207", "material.exchange.text2", {centre - 80, 40}, Wheat, 20});
    addTextBtn(menu, {CloseButton, "c207", "material.exchange.text6", {centre + 80, 40}, Wheat, 20});
    updateExchangeNum(0);
}

void CCMaterialSingleExchangeDialog::OnClick(int tag) {
    if (tag == ExchangeButton && m_exchangeNum)
        request(Protocol::Packet_C2S_EpiphanyMaterialExchange{m_ident, m_exchangeNum},
                {S_2_C_EPIPHANY_MATERIAL_EXCHANGE}, &CCMaterialSingleExchangeDialog::answered);
    if (tag == CloseButton) Close();
}
// The new amounts may arrive after the answer. So set the slider back. Otherwise a second tap would repeat the
// exchange.
void CCMaterialSingleExchangeDialog::answered() {
    m_slider->setShare(0);
    updateExchangeNum(0);
}

void CCMaterialSingleExchangeDialog::buildSlider(CCNode* panel) {
    CCSprite* track = addSpriteFrame(panel, "b51_1.png", {middle(panel).x, 170});
    CCSprite* bar = addSpriteFrame(track, "b51_2.png", {9, middle(track).y}, LeftMiddle);
    CCSprite* knob = addSpriteFrame(panel, "d1027.png", {150, 170});
    m_slider = addSlider(panel,
                         {.knob = knob,
                          .fill = bar,
                          .from = 150,
                          .to = 150 + bar->getContentSize().width,
                          .stretches = true,
                          .grip = Slider::UnderFinger},
                         {this, &CCMaterialSingleExchangeDialog::updatePress});
}
void CCMaterialSingleExchangeDialog::updatePress(float part) {
    // The cast drops the fraction: half of 7 owned units is 3.5, which gives 3.
    if (m_exchangeLabel) updateExchangeNum(int64_t(double(m_displaceInfo.count) * double(part)));
}
void CCMaterialSingleExchangeDialog::updateExchangeNum(int64_t given) {
    if (!m_exchangeLabel) return;
    // Halving rounds down, so an odd unit stays with the player. If 7 units are chosen, he
    // receives 3 and the label says that he gives 6.
    m_exchangeNum = int32_t(given / 2);
    m_exchangeLabel->setString(
        game_str("material.exchange.text5", m_exchangeNum * 2, m_displaceInfo.name, m_exchangeNum, m_replaceInfo.name));
}
