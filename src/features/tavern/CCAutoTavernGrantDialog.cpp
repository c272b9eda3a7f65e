#include "features/tavern/CCAutoTavernGrantDialog.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "features/tavern/Tavern.h"
#include "net/messages/generals.h"
#include "state/GameConfig.h"
#include "state/tavern.h"
#include "ui/CheckBox.h"

CCAutoTavernGrantDialog::CCAutoTavernGrantDialog(Callback<> chosen)
    : m_whenChosen(std::move(chosen)), m_chosen(G::s_autoTavernConfigInfo.gList) {
    addSprite(this, "UI/a/a566.png", {400, 240});
    addLabel(this, game_str("dialog.tavern.selectHero"), {330, 460}, Sand, AlignLeft, 18);
    addPlate(this, "UI/a/a620.png", {400, 405}, game_str("dialog.tavern.text13"));
    Tavern::addTitles(*this, addSprite(this, "UI/a/a621_01.png", {285, 340}), {95, 165, 240, 320, 400, 500});
    addPlate(this, "UI/a/a571.png", {400, 80}, game_str("dialog.tavern.notice"), Red, 16);
    addSprite(this, "UI/a/a619.png", {675, 245});
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 100);
    const Callback<CCObject*> close{this, &CCAutoTavernGrantDialog::menuCloseCallback};
    addTextBtn(menu, {0, "c52", "", {769, 449}}, close);
    addTextBtn(menu, {0, "c47", "dialog.tavern.text11", {320, 30}, Sand}, close);
    addTextBtn(menu, {0, "c48", "dialog.tavern.text12", {480, 30}, Sand}, {this, &CCAutoTavernGrantDialog::remove});
    m_chosenMenu = add(this, make<MyMenuNotPass>(), {}, 3);
    m_list = addList(make<CCAutoTavernGeneralList>(this), {-115, 125}, {788, 196}, 2);
    std::erase_if(m_chosen, [](int32_t id) { return !G::generalMap.contains(uint32_t(id)); });
    showChosen();
}

void CCAutoTavernGrantDialog::showChosen() {
    m_chosenMenu->removeAllChildren();
    float y = 340;
    for (const int32_t id : m_chosen) {
        const auto mark = [this, id] { clickRightMenuCallback(uint32_t(id)); };
        CCMenuItem* button = addTextBtn(m_chosenMenu, {id, "c225", "", {690, y}, Sand}, mark);
        getTextBtnLabel(button)->setString(CCDataTools::getGeneralInfo(id).text("name"));
        m_list->tick(uint32_t(id), true);
        y -= 48;
    }
}
bool CCAutoTavernGrantDialog::addHeroFromList(uint32_t generalId) {
    constexpr size_t most = 5;
    if (m_chosen.size() >= most) {
        refuse("dialog.tavern.text15");
        return false;
    }
    if (std::ranges::count(m_chosen, int32_t(generalId))) return false;
    m_chosen.push_back(int32_t(generalId));
    showChosen();
    clickRightMenuCallback(m_marked);
    return true;
}
void CCAutoTavernGrantDialog::clickRightMenuCallback(uint32_t generalId) {
    m_marked = generalId;
    for (CCNode* button : m_chosenMenu->getChildren()) {
        auto* item = static_cast<CCMenuItem*>(button);
        item->getTag() == int(generalId) ? item->selected() : item->unselected();
    }
}
void CCAutoTavernGrantDialog::remove() {
    if (!m_marked) return;
    std::erase(m_chosen, int32_t(m_marked));
    m_list->tick(std::exchange(m_marked, 0), false);
    toast(game_str("dialog.tavern.text29"));
    showChosen();
}
void CCAutoTavernGrantDialog::menuCloseCallback(CCObject* sender) {
    G::s_autoTavernConfigInfo.gList = m_chosen;
    G::sendGameConfig();
    m_whenChosen();
    Dialog::menuCloseCallback(sender);
}

// All generals

CCSize CCAutoTavernGeneralList::OnInit() {
    constexpr float height = 50;
    m_menu = add(m_content, make<MyMenu>(), {-135, 85});
    float y = 0;
    for (const Protocol::SGeneralInfo* general : G::generalList) {
        const char* picture = int(y / height) % 2 ? "UI/a/a621_02.png" : "UI/a/a621_03.png";
        CCMenuItem* row = addTextBtn(m_menu, {int(general->generalId), {picture, picture}, "", {400, -y - 30}});
        const std::array<CCLabel*, 4> cells = Tavern::addGeneral(*this, row, *general, {80, 165, 240, 320, 415, 500});
        const int32_t bonuses[] = {general->addLeader, general->addStrength, general->addIntellect,
                                   general->addSoldiers};
        for (size_t i = 0; i < cells.size(); ++i) {
            cells[i]->setString("(+" + to_str(bonuses[i]) + ")");
            cells[i]->setColor(Green);
        }
        addSpriteFrame(row, "c206_1.png", {20, middle(row).y})->setScale(0.7f);
        CCNode* tick = addSpriteFrame(row, "d603.png", {20, middle(row).y});
        tick->setTag(TickTag);
        tick->setVisible(false);
        y += height;
    }
    return {0, y};
}
void CCAutoTavernGeneralList::tick(uint32_t generalId, bool isOn) {
    CCNode* row = m_menu->getChildByTag(int(generalId));
    if (!row) return;
    ::tick(row, isOn);
    if (!isOn && m_highlight && m_highlight->getParent() == row) discard(m_highlight);
}
void CCAutoTavernGeneralList::OnClick(int generalId) {
    if (!m_dialog->addHeroFromList(uint32_t(generalId))) return;
    discard(m_highlight);
    CCNode* row = m_menu->getChildByTag(generalId);
    m_highlight = addSprite(row, "UI/a/a621_04.png", middle(row));
}
