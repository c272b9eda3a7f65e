/*
 * Shows a general in a scrolling list, in one layout for the arena and one with a background and
 * title. The list forwards touches to the panel, which opens explanations for captions and
 * selected items. `show` fills the rows, adding link and shared bonuses for the player's own
 * generals, and decides which extra buttons appear. A timer compares the displayed force and
 * soldiers with the current record and refreshes the panel when they differ.
 */
#include "features/general_panels/CCGeneralInfoPanelNew.h"

#include <json/value.h>

#include "config/CCDataTools.h"
#include "config/lookups/generals.h"
#include "config/lookups/skills.h"
#include "features/general_panels/CCGeneralLockDialog.h"
#include "features/general_panels/CCSkillInfoDialog.h"
#include "features/general_panels/GeneralDetails.h"
#include "features/general_panels/GeneralTips.h"
#include "features/general_training/CCGeneralLinkPanle.h"
#include "features/general_training/GeneralSkillUpgradePanel.h"
#include "net/messages/generals.h"
#include "state/fightForce.h"
#include "state/general_training.h"
#include "state/ownGeneral.h"
#include "ui/Captions.h"
#include "ui/Dialog.h"
#include "ui/Numbers.h"

static const Opens<CCGeneralInfoPanelNew> NAMELESS{[] {
    add(addToScene(make<Dialog>()), make<CCGeneralInfoPanelNew>(nullptr), {143, 59})->updateGeneralInfo(1, true);
}};

// The position of a `CCScrollView` must be in pixels of the screen, because the view clips its content there. So the
// constructor scales the position. But the dialog around the list scales it a second time when the content is drawn.
// `content` is shifted to make up for this.
CCGeneralInfoPanelList::CCGeneralInfoPanelList(CCGeneralInfoPanelNew* panel, CCPoint at, CCSize view, float height)
    : content(make<CCNode>()), m_panel(panel) {
    const float scaleX = G::scaleX, scaleY = G::scaleY;
    setAnchorPoint(BottomLeft);
    setPosition({at.x * scaleX, at.y * scaleY});
    setViewSize({view.width * scaleX, view.height * scaleY});
    setContentSize({view.width * scaleX, height * scaleY});
    setDivisors(scaleX, scaleY);
    setDirection(Vertical);
    // Starts the list at its top. This comes after both sizes are set, because the offset depends
    // on them: a view of 345 over a content of 435 leaves 90 to scroll.
    setContentOffset(minOffset());
    // With a scale of 2 and `at.x` of 140, the list sits at 280 and the content is shifted by
    // -140. That gives 140, which the dialog scales to the intended 280.
    add(this, content, {(1 - scaleX) * at.x, (1 - scaleY) * at.y});
}
bool CCGeneralInfoPanelList::ccTouchBegan(CCTouch* touch) {
    const bool isInView = CCScrollView::ccTouchBegan(touch);
    // A touch outside the visible part must not open explanations for rows that are scrolled out
    // of sight.
    if (!isInView) return false;
    m_panel->touchHelp(touch->getLocation());
    m_panel->touchCheck();
    return true;
}
void CCGeneralInfoPanelList::ccTouchEnded(CCTouch* touch) {
    m_panel->touchEnd();
    CCScrollView::ccTouchEnded(touch);
}

// Layout

CCGeneralInfoPanelNew::CCGeneralInfoPanelNew(CCDialogBase1* owner, bool isInArena)
    : GeneralView(owner), m_isInArena(isInArena) {
    if (!isInArena) {
        const CCSize size = addSprite(this, "UI/a/a109.png", {}, BottomLeft)->getContentSize();
        addLabel(this, game_str("general.info"), {size.width / 2, size.height - 10}, colorOfText("eq.iteminfo"), 15);
    }
    m_list = isInArena ? make<CCGeneralInfoPanelList>(this, CCPoint{627, 123}, CCSize{130, 270}, 460.f)
                       : make<CCGeneralInfoPanelList>(this, CCPoint{140, 66}, CCSize{160, 345}, 435.f);
    addChild(m_list, 10);
    // Whatever is added to this node scrolls with the list. The tips are added to the panel
    // itself, so they stay in place.
    CCNode* const content = m_list->content;
    addPortrait(add(content, make<MyMenu>()), {-60, 325});
    addRows(content, {-59, 276}, "general.newinfo.label%d",
            {{&CCGeneralInfoPanelNew::m_name, White},
             {&CCGeneralInfoPanelNew::m_force, {255, 240, 0}},
             {&CCGeneralInfoPanelNew::m_leader, {55, 240, 0}},
             {&CCGeneralInfoPanelNew::m_strength, Leaf},
             {&CCGeneralInfoPanelNew::m_intellect, Leaf},
             {&CCGeneralInfoPanelNew::m_soldiers, White},
             {&CCGeneralInfoPanelNew::m_occupation, White},
             {&CCGeneralInfoPanelNew::m_skill, SkillBlue, "c53_1.png"}});

    auto* buttons = add(content, make<MyMenu>(), {}, 5);
    const auto addButton = [&](const Frames& frames, const char* key, CCPoint at, ccColor3B color, auto pressed) {
        // The view clips only the drawing, so a button that has scrolled out of sight could still
        // be tapped. Each handler therefore runs only if the touch lies in the view.
        const auto pressedInSight = [this, pressed](CCObject* sender) {
            if (m_list->isTouchInView()) (this->*pressed)(sender);
        };
        CCMenuItem* button = addTextBtn(buttons, {0, frames, key, at, color, 16}, pressedInSight);
        ::show(button, false);
        return button;
    };
    using Panel = CCGeneralInfoPanelNew;
    m_epiphanyButton =
        addButton("c242", "", isInArena ? CCPoint{-8, 285} : CCPoint{-18, 355}, White, &Panel::epiphqnyCallback);
    m_showButton = addButton("c223", "eq9", {-60, 285}, Yellow, &Panel::showCallback);
    m_linkButton = addButton("c48", "general.link.text06", {-60, -30}, White, &Panel::ganeralLinkCallback);
    m_decomposeButton = addButton("c356", "", {-110, 355}, White, &Panel::decompositionCallback);
    m_skillButton = addButton("c48", "dialog.general.skillUpGrade", {-60, 20}, White, &Panel::generalSkillUpgrade);
    addShowArea(content, {-120, 45});
    if (!isInArena) {
        // A button takes the place of the soldiers label so that the number can be tapped. The
        // hidden label stays the source of the text: `show` copies it to the button, and
        // `followRecord` compares it with the record.
        m_soldiersButton = addLabelBtn(m_rowMenu, 0, "", m_soldiers->getPosition(), White, 14);
        m_soldiersButton->setCallback({this, &Panel::bingliLblClick});
        m_soldiers->setVisible(false);
    }
    m_helpTip = add(this, make<TextTip>(), {-125, 211}, 15);
    addTips(this);
    m_growthTip->setPosition(isInArena ? CCPoint{-275, 109} : CCPoint{-15, 209});
    m_soldierTip->setPosition(isInArena ? CCPoint{-261, 6} : CCPoint{-1, 6});
    schedule(&Panel::followRecord, 0.1f);
}

// Values

void CCGeneralInfoPanelNew::show(const GeneralDetails& general) {
    constexpr int openLevel = 100;  // needed level of the main building
    const bool isGrown = G::mainLevel() >= openLevel;
    // The bonuses go into a copy, since they are meant for the displayed values only. `addGrade`
    // below still gets the details without them.
    GeneralDetails shown = general;
    m_shownId = general.generalId;
    if (general.own) {
        // The entries 4, 5 and 6 hold the bonuses for `leader`, `strength` and `intellect`.
        const std::array<int32_t, 7> links = CCDataTools::getGeneralLinkAddPower(general.generalId);
        const auto& shared = G::rankPowerAtriInfo;
        shown.leader += links[4] + shared.horseEffect27;
        shown.strength += links[5] + shared.horseEffect28;
        shown.intellect += links[6] + shared.horseEffect29;
    }
    GeneralView::show(shown);
    if (general.own) addGrade(general);
    m_force->setString(general.own ? to_str(CCDataTools::getGeneralForce(*general.own)) : "");
    ::show(m_skillButton, isGrown && general.own && isListed() &&
                              CCDataTools::getSkillUpgradeInfoBySkillId(int(general.own->skillId)));
    ::show(m_linkButton, isGrown && m_generalId && CCDataTools::judegeGenerralIsHaveLinkById(int(m_generalId)) > 0);
    // The arena layout has no soldiers button, so nothing is left to do there.
    if (!m_soldiersButton) return;
    auto* label = static_cast<CCLabel*>(m_soldiersButton->getLabel());
    label->setString(m_soldiers->getString());
    // The button's size follows its text, so it must be set after the new string. Otherwise the
    // touch area would keep the width of the previous number.
    m_soldiersButton->setContentSize(label->getContentSize());
    m_soldiersButton->setEnabled(m_isFromColumn);
}

// Updates the reset button. Shows the general again when his fight force or his number of soldiers has changed.
void CCGeneralInfoPanelNew::followRecord(float) {
    showDecomposeButton();
    const auto* own = ownGeneral(m_generalId);
    // Comparing with the displayed texts avoids a rebuild on each tick, ten times a second. The
    // refresh passes on `m_isFromColumn` and `m_column`, so it doesn't lose where the general was
    // chosen.
    if (own && (m_force->getString() != to_str(CCDataTools::getGeneralForce(*own)) ||
                m_soldiers->getString() != outOf(own->curSoldiers, own->maxSoldiers)))
        updateGeneralInfo(m_generalId, m_isFromColumn, m_column);
}

// Explanations

void CCGeneralInfoPanelNew::touchHelp(CCPoint at) {
    const std::pair<CCLabel*, const char*> helps[] = {{m_leader, "general.info.label33"},
                                                      {m_strength, "general.info.label34"},
                                                      {m_intellect, "general.info.label35"}};
    for (const auto& [value, key] : helps) {
        // Only the caption, which lies left of the value, reacts to the finger.
        const CCPoint inRows = value->getParent()->convertToNodeSpace(at) - value->getPosition();
        // The area reaches from 105 to 35 left of the value, and 12.5 up and down. A finger 70 to
        // the left counts, while one on the number itself doesn't.
        if (inRows.x < -105 || inRows.x > -35 || std::abs(inRows.y) > 12.5f) continue;
        m_helpTip->setText(game_str(key));
        m_helpTip->setVisible(true);
        return;
    }
}
void CCGeneralInfoPanelNew::touchCheck() {
    if (!G::g_reinforcedMenu) return;
    // The list calls this while the finger is still down, so a selected item is the one being
    // pressed. Unlike the two tips, the skill opens a dialog of its own, which gets `m_shownId`.
    if (m_SoldierItem->isSelected())
        m_soldierTip->setVisible(true);
    else if (m_skillItem->isSelected())
        addToScene(make<CCSkillInfoDialog>(this, int(m_shownId)), 100);
    else if (iconItem->isSelected())
        m_growthTip->setVisible(true);
}
void CCGeneralInfoPanelNew::hideTips() {
    GeneralView::hideTips();
    m_helpTip->setVisible(false);
}

// What the buttons do

void CCGeneralInfoPanelNew::decompositionCallback(CCObject* sender) {
    // Hides the function of the same name in the base class, so that the reset button does nothing
    // while `g_reinforcedMenu` is off.
    if (G::g_reinforcedMenu) GeneralView::decompositionCallback(sender);
}
void CCGeneralInfoPanelNew::ganeralLinkCallback(CCObject*) { CCGeneralLinkPanle::create(int(m_generalId)); }
void CCGeneralInfoPanelNew::generalSkillUpgrade(CCObject*) {
    addToScene(make<GeneralSkillUpgradePanel>(m_generalId, m_owner), 100);
}
void CCGeneralInfoPanelNew::bingliLblClick(CCObject*) {
    constexpr int openLevel = 16;  // needed level of the main building
    // This button isn't made by `addButton`, so it has to check for itself that the touch is in
    // the view.
    if (!m_list->isTouchInView()) return;
    if (G::mainLevel() < openLevel) return refuse("general.tip.label1");
    auto* general = ownGeneral(m_generalId);
    if (!general) return;
    Json::Value model;
    model["general_id"] = int(general->generalId);
    model["current_soldiers"] = general->curSoldiers;
    model["max_soldiers"] = general->maxSoldiers;
    // A limit of 0 means that none is set, and the dialog then starts with the maximum. With a
    // maximum of 900, limits of 0 and 500 give 900 and 500.
    model["limit_soldier_num"] = general->soldierLimit > 0 ? general->soldierLimit : general->maxSoldiers;
    CCGeneralLockDialog::addDialogToScene(nullptr, model);
}
