#include "features/general_training/GeneralSoldiersPanel.h"

#include "app/GlobelValue.h"
#include "config/lookups/entries.h"
#include "config/lookups/types.h"
#include "features/general_training/GeneralReinforcedPanel.h"
#include "net/messages/generals.h"
#include "net/messages/soldiers.h"
#include "ui/MyMenu.h"
#include "web/CCReourceManager.h"

using G = GlobelValue;

GeneralSoldiersPanel::GeneralSoldiersPanel() {
    const CCSize size = addSprite(this, "UI/a/a224.png", {}, BottomLeft)->getContentSize();
    addLabel(this, game_str("dialog.general.soldierpanel.title"), {size.width / 2, size.height - 13}, Straw, 14);
    auto* menu = add(this, make<MyMenuNotPass>());
    const auto addType = [&](CCPoint at) {
        CCMenuItem* button = addTextBtn(menu, {0, {"c205_1.png", "c205_2.png", "c205_2.png"}, "", at},
                                        {this, &GeneralSoldiersPanel::menuSoldierCallback});
        return Type{button, addLabel(button, "", {middle(button).x, 23}, White, 15)};
    };
    m_types[0] = addType({75, 140});
    m_types[1] = addType({190, 140});
    m_descriptionLabel = addMultiLineLabel(this, "", {240, 80}, {135, 30}, Straw, AlignLeft, 15);

    const CCSprite* category = addSprite(this, "UI/a/a226.png", {360, 190});
    const CCPoint at = category->getPosition();
    addLabel(this, game_str("dialog.general.soldierpanel.soldiertype"), at - CCPoint{45, 0}, Cream);
    m_categoryLabel = addLabel(this, "", at + CCPoint{45, 0}, Leaf);
    static constexpr const char* captions[SoldierGrades::Count] = {
        "dialog.general.soldierpanel.property0", "dialog.general.soldierpanel.property1",
        "dialog.general.soldierpanel.property2", "dialog.general.soldierpanel.property3",
        "dialog.general.soldierpanel.property4", "dialog.general.soldierpanel.property5"};
    for (int i = 0; i < SoldierGrades::Count; ++i) {
        CCSprite* cell = addSprite(this, "UI/a/a227.png", {i % 2 == 0 ? 306.f : 414.f, 160 - 30 * float(i / 2)});
        addLabel(cell, game_str(captions[i]), {32, middle(cell).y}, Cream, 14);
        m_grades[i] = addLabel(cell, "", {78, middle(cell).y}, White, 14);
    }
    const Frames frames{"c47", 3};
    m_defaultButton = addTextBtn(menu, {SetDefault, frames, "dialog.general.soldierpanel.default", {425, 40}, Cream});
    m_strengthenButton = addTextBtn(menu, {Strengthen, frames, "dialog.general.soldierpanel.streng", {425, 40}, Cream});
    show(m_strengthenButton, false);
}

void GeneralSoldiersPanel::updateGeneralSoldiers(uint32_t generalId) {
    m_generalId = generalId;
    if (m_reinforcedPanel) m_reinforcedPanel->UpdateReinforcedPanel(generalId);
    const auto found = G::generalMap.find(generalId);
    if (found == G::generalMap.end()) return;
    const Protocol::SGeneralInfo& general = *found->second;
    const uint32_t types[] = {general.soldierType1, general.soldierType2};
    m_canStrengthen = false;
    for (size_t i = 0; i < std::size(types); ++i) {
        const CCXMLData soldier = CCDataTools::getSoldierInfo(int(types[i]));
        auto& [button, name, picture] = m_types[i];
        if (picture) picture->removeFromParent();
        picture = add(button, CCReourceManager::spriteWithFile(SoldierGrades::pictureOf(soldier)),
                      middle(button) + CCPoint{0, 10});
        name->setString(soldier.text("name"));
        button->setTag(int(types[i]));
        m_canStrengthen |= soldier.number("level") > 3;
    }
    choose(m_types[general.battleSoldierType == general.soldierType1 ? 0 : 1].button);
}
void GeneralSoldiersPanel::menuSoldierCallback(CCObject* sender) {
    if (G::g_reinforcedMenu) choose(static_cast<CCMenuItem*>(sender));
}
void GeneralSoldiersPanel::choose(CCMenuItem* button) {
    for (const Type& type : m_types) type.button->setEnabled(type.button != button);
    m_shownType = uint32_t(button->getTag());
    const CCXMLData soldier = CCDataTools::getSoldierInfo(int(m_shownType));
    m_categoryLabel->setString(CCDataTools::getSoldierType(soldier.number("type")).text("name"));
    m_descriptionLabel->setString(soldier.child("Content").text("TextValue"));
    m_grades.show(soldier);

    const auto general = G::generalMap.find(m_generalId);
    const bool isInUse = general != G::generalMap.end() && general->second->battleSoldierType == m_shownType;
    m_defaultButton->setEnabled(!isInUse);
    show(m_strengthenButton, isInUse && m_canStrengthen);
}

void GeneralSoldiersPanel::OnClick(int tag) {
    if (!G::g_reinforcedMenu) return;
    if (tag == SetDefault)
        return request(Protocol::Packet_C2S_SetGenaralBattleSoldier{m_generalId, m_shownType}, {2216},
                       &GeneralSoldiersPanel::refresh, Quietly);
    m_reinforcedPanel =
        add(getParent(), make<GeneralReinforcedPanel>(m_generalId, Callback<>(this, &GeneralSoldiersPanel::onCancel)),
            {143, 11}, 13);
    G::g_reinforcedMenu = false;
}
void GeneralSoldiersPanel::onCancel() {
    m_reinforcedPanel = nullptr;
    G::g_reinforcedMenu = true;
    refresh();
}
