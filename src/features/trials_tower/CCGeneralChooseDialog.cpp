/*
 * Shows the generals that can be recruited with souls from the tower, and recruits them one after
 * another in the order of the list. `load` fetches the state, `showCards` builds the list from it,
 * and `choose` shows a general and enables the button if he is the next one. After a successful
 * request, `recruited` updates the stored state itself and builds the list again without another
 * load.
 */
#include "features/trials_tower/CCGeneralChooseDialog.h"

#include "features/general_panels/CCGeneralInfoPanel.h"
#include "features/trials_tower/CGenChoScrollList.h"
#include "state/trials_tower.h"

using namespace Protocol;

static const DialogTab<CCGeneralChooseDialog> NAMELESS{Tab::TowerGenerals};

CCGeneralChooseDialog::CCGeneralChooseDialog() {
    addSprite(this, "UI/a/a379.png", {320, 223}, Middle, 1);
    m_chooseButton = addTextBtn(add(this, make<MyMenuNotPass>(), {}, 30),
                                {0, {"c48_1.png", "c48_2.png", "c47_3.png"}, "tower.generalChoose", {650, 58}},
                                {this, &CCGeneralChooseDialog::menuChooseCallBack});
    m_chooseButton->setAnchorPoint(TopLeft);
    // Stays disabled until `showCards` knows whether there is a next general.
    m_chooseButton->setEnabled(false);
    const auto addText = [this](const std::string& text, CCPoint at, ccColor3B color, int z) {
        CCLabel* label = addLabel(this, text, at, color, AlignLeft, 18);
        label->setAnchorPoint(BottomLeft);
        reorderChild(label, z);
        return label;
    };
    addText(game_str("tower.generalChoose.str1"), {30, 86}, Cream, 10);
    addText(game_str("tower.generalChoose.str2"), {30, 66}, Cream, 11);
    addText(game_str("tower.generalChoose.str3"), {30, 46}, Cream, 12);
    const CCLabel* caption = addText(game_str("tower.generalChoose.str5"), {390, 86}, {255, 255, 102}, 14);
    // The number begins where the caption ends, whatever the caption's length in the current
    // language.
    m_soulLabel = addText("", {390 + caption->getContentSize().width, 86}, {255, 255, 102}, 15);
    m_infoPanel = add(this, make<CCGeneralInfoPanel>(), {633, 53}, 100);
    // Comes last, because `showCards` uses the label and the button created above.
    load();
}

void CCGeneralChooseDialog::load() {
    request(Packet_C2S_LoadTowerRecruitInfo(), {S_2_C_LOAD_TOWER_RECRUIT_INFO}, &CCGeneralChooseDialog::showCards,
            Quietly);
}
void CCGeneralChooseDialog::showCards() {
    m_soulLabel->setString(to_str(G::loadTowerRecruitInfo.soul));
    discard(m_list);
    m_list = make<CGenChoScrollList>(this);
    m_list->show();
    addChild(m_list, 50);
    // If no general is left, `next` returns empty data, which converts to false and disables the
    // button.
    m_chooseButton->setEnabled(bool(m_list->next()));
    m_next.chosen(m_list->next().number("generalId"));
}
void CCGeneralChooseDialog::choose(int generalId) {
    // The player may look at any card, but only the next general can be recruited.
    m_chooseButton->setEnabled(generalId == m_list->next().number("generalId"));
    m_infoPanel->updateGeneralInfo(uint32_t(generalId));
}

void CCGeneralChooseDialog::menuChooseCallBack(CCObject*) {
    const auto& tower = G::loadTowerRecruitInfo;
    const CCXMLData& next = m_list->next();
    // These checks use the last loaded state and spare a request. With 250 souls and a price of
    // 300, the player is refused here, before the floor is compared.
    if (tower.soul < uint32_t(next.number("needSoul"))) return refuse("tower.generalChoose.notice2");
    if (tower.layerId < uint32_t(next.number("preLayerId"))) return refuse("tower.generalChoose.notice1");
    if (m_next.noteHastyTap(next.number("generalId"))) return;
    // The lambda keeps its own copy of `next`, since the original belongs to the list, which
    // `showCards` may replace before the answer arrives.
    request(
        Packet_C2S_RecruitTowerGeneral{uint32_t(next.number("generalId"))}, {S_2_C_RECRUIT_TOWER_GENERAL},
        [this, next] { recruited(next); }, Quietly);
}
void CCGeneralChooseDialog::recruited(const CCXMLData& general) {
    // If the server refuses, load the list again. An earlier request may have recruited the general, although its
    // answer was lost.
    if (G::recruitTowerGeneral.result != 0) return load();
    // With 500 souls and a price of 300, the first answer leaves 200. If the stored id already
    // matches, the number stays as it is.
    auto& tower = G::loadTowerRecruitInfo;
    const auto id = uint32_t(general.number("generalId"));
    // If `lastGeneralId` is already this general, the server has sent the new number of souls. Don't subtract the price
    // again.
    if (std::exchange(tower.lastGeneralId, id) != id) tower.soul -= uint32_t(general.number("needSoul"));
    showCards();
}
