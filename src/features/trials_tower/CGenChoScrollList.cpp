/*
 * Shows the recruited generals as a row of cards, followed by the next one to recruit, if there is
 * one. The constructor works out from G::loadTowerRecruitInfo how far the player has come, so that
 * state must be filled before. show then lays out the view, which OnInit fills with cards, and
 * OnClick moves the mark to the tapped card and passes its general to the dialog.
 */
#include "features/trials_tower/CGenChoScrollList.h"

#include <algorithm>

#include "config/lookups/generals.h"
#include "features/general_panels/GeneralDetails.h"
#include "features/trials_tower/CCGeneralChooseDialog.h"
#include "net/messages/character.h"
#include "state/trials_tower.h"
#include "ui/FetchedPictures.h"

static constexpr CCSize View{570, 310};
static constexpr float CardWidth = 120;
// Leads from a card's position to that of the mark. addCard and OnClick share it, so the mark sits
// alike on each card.
static constexpr CCPoint MarkOffset{-63, -113};

CGenChoScrollList::CGenChoScrollList(CCGeneralChooseDialog* dialog)
    : CCDialogViewUiExt(0), m_dialog(dialog), m_cards(CCDataTools::getGeneralCardItems()) {
    // Filter before counting, because m_recruitedCount is an index into the filtered list. A
    // player of country 2 keeps the cards with countryId 0 and 2.
    std::erase_if(m_cards, [](const CCXMLData& card) {
        const int country = card.number("countryId");
        return country != 0 && country != G::charInfo.country;
    });
    const auto last = std::ranges::find_if(m_cards, [](const CCXMLData& card) {
        return uint32_t(card.number("generalId")) == G::loadTowerRecruitInfo.lastGeneralId;
    });
    // Relies on the cards being in the order of recruitment. If the last general is at index 4,
    // five are recruited and m_cards[5] is next. If he isn't found, the first card is next; after
    // the last card, m_next stays empty.
    m_recruitedCount = last == m_cards.end() ? 0 : size_t(last - m_cards.begin()) + 1;
    if (m_recruitedCount < m_cards.size()) m_next = m_cards[m_recruitedCount];
}

void CGenChoScrollList::show() {
    setInitInfo(false, {}, {30, 130}, View, Horizontal);
    InitUi();
    // Only possible after InitUi, because the minimum offset depends on the width that OnInit
    // returns.
    setContentOffset(minOffset());
}

CCSize CGenChoScrollList::OnInit() {
    // Create the mark before the cards, because addCard moves it.
    m_selectMark = addSpriteFrame(m_content, "d738.png", {}, TopLeft, 2);
    m_selectMark->setVisible(false);
    auto* menu = add(m_content, make<MyMenu>(), {}, 1);
    for (size_t i = 0; i < m_recruitedCount; ++i) addCard(menu, m_cards[i], i, true);
    if (m_next) addCard(menu, m_next, m_recruitedCount, false);
    // Five recruited generals and a next one give 6 * 120 = 720, which is wider than the view, so
    // the row scrolls.
    return {CardWidth * float(m_recruitedCount + bool(m_next)), View.height};
}

void CGenChoScrollList::addCard(CCMenu* menu, const CCXMLData& card, size_t place, bool isRecruited) {
    const auto& tower = G::loadTowerRecruitInfo;
    const int soul = card.number("needSoul"), layer = card.number("preLayerId"), id = card.number("generalId");
    const GeneralDetails general{uint32_t(id)};
    const CCPoint at{65 + CardWidth * float(place), -42};
    auto* button = addTextBtn(menu, {id, {"d734.png", "d734.png", "d735.png"}, "", at});
    const float middle = button->getContentSize().width / 2, size = isRecruited ? 16 : 18;
    // Red marks a requirement that the player doesn't meet yet. On the card of a recruited general
    // it no longer matters.
    const auto lackColor = [&](bool isEnough) { return isRecruited || isEnough ? White : Red; };
    addSpriteFrame(button, isRecruited ? "d736.png" : "d737.png", {middle, 50});
    add(button, makeIcon(general.row), {middle, 145})->setScale(0.9f);
    if (isRecruited) addSpriteFrame(button, "d739.png", {2 * middle - 20, 180});
    addLabel(button, general.row.text("name"), {middle, 80}, general.nameColor(), size);
    addLabel(button, to_str(soul) + game_str("tower.generalChoose.soul"), {middle, 50},
             lackColor(tower.soul >= uint32_t(soul)), size);
    addLabel(button, game_str("tower.str1") + to_str(layer) + game_str("tower.str2"), {middle, 18},
             lackColor(tower.layerId >= uint32_t(layer)), size);
    if (isRecruited) return;
    m_selectMark->setPosition(at + MarkOffset);
    m_selectMark->setVisible(true);
}

void CGenChoScrollList::OnClick(int generalId) {
    // The content holds the mark as well as the menu, so look for the card in each child.
    for (CCNode* menu : m_content->getChildren())
        if (const CCNode* card = menu->getChildByTag(generalId))
            m_selectMark->setPosition(card->getPosition() + MarkOffset);
    // The mark is still hidden if there was no next general, because addCard shows it only for
    // that one.
    m_selectMark->setVisible(true);
    m_dialog->choose(generalId);
}
