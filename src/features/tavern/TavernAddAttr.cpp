/*
 * Shows a list of generals for the attribute on offer and gives points to the selected one, in two
 * variants on a shared panel. TavernAddAttr asks for confirmation, sends one lesson through the
 * tavern window and closes itself. TavernAddAttrExt draws on the pool G::s_mapGeneralAttAdd, stays
 * open and moves through its attributes. In both, offer must have made the list before a general
 * can be read from it.
 */
#include "features/tavern/TavernAddAttr.h"

#include "engine/CCAction.h"
#include "features/tavern/CCTarvernDialog.h"
#include "features/tavern/CCTavernGeneralList.h"
#include "net/messages/generals.h"
#include "state/ownGeneral.h"
#include "state/tavern.h"
#include "ui/CDialogButtonWidget.h"

using namespace Protocol;

static constexpr CCPoint OfferPlace{393, 405}, OkPlace{400, 50};
static constexpr float EffectSeconds = 0.6f;

TavernPointsPanel::TavernPointsPanel() {
    addSprite(this, "UI/a/a566.png", {400, 240});
    addLabel(this, game_str("dialog.tavern.selectHero"), {330, 460}, Sand, AlignLeft, 18);
    Tavern::addTitles(*this, addSprite(this, "UI/a/a570_1.png", {400, 340}), {85, 200, 320, 440, 560, 705});
    addPlate(this, "UI/a/a571.png", {400, 100}, game_str("dialog.tavern.notice"), Red, 16);
    m_menu = add(this, make<MyMenuNotPass>(), {}, 100);
    addTextBtn(m_menu, {0, "c52", "", {769, 449}}, {this, &TavernPointsPanel::menuCloseCallback});
}
void TavernPointsPanel::offer(const Tavern::Lesson& lesson) {
    m_lesson = lesson;
    // Read before the old list is discarded. The new list ignores this general if he can't learn
    // the new attribute, and then its first row stays selected.
    const uint32_t selected = m_list ? m_list->getSelected() : 0;
    discard(m_list);
    m_list = addList(make<CCTavernGeneralList>(lesson.attribute), {0, 125}, {789, 196}, 2);
    m_list->select(selected);
}
void TavernPointsPanel::playEffect() {
    CDialogButtonWidget::playAnimal(this, {400, 40}, 12, "QT099_", EffectSeconds, 4096);
}
static std::string textOf(const Tavern::Lesson& lesson) {
    return game_str("dialog.tavern.addAtt", Tavern::attributeName(lesson.attribute), lesson.amount);
}

TavernAddAttr::TavernAddAttr(const Tavern::Lesson& lesson, CCTarvernDialog* tavern) : m_tavern(tavern) {
    const CCNode* plate = addSpriteFrame(this, "c298_1.png", OfferPlace);
    addLabel(this, textOf(lesson), plate->getPosition(), Lime, 14);
    addTextBtn(m_menu, {0, "c48", "dialog.tavern.ok", OkPlace, Sand}, {this, &TavernAddAttr::confirm});
    offer(lesson);
}
void TavernAddAttr::confirm() {
    // Null if the list is empty or the general is no longer there, and then no question is asked.
    auto* general = ownGeneral(m_list->getSelected());
    if (!general) return;
    ask(
        game_str("dialog.tavern.addAttr", general->name.str(), Tavern::attributeName(m_lesson.attribute)),
        [this, id = general->generalId] { learn(id); }, 2048);
}
void TavernAddAttr::learn(uint32_t generalId) {
    if (m_tavern) m_tavern->sendAddAttrMsg(generalId);
    playEffect();
    // Prevents a second confirmation while the effect plays. The panel goes away when the effect
    // ends.
    m_menu->setVisible(false);
    runAction(Do::sequence({Do::wait(EffectSeconds), Do::remove()}));
}

TavernAddAttrExt::TavernAddAttrExt() {
    m_kindButton =
        addTextBtn(m_menu, {0, "c298", "", OfferPlace, Lime, 14}, {this, &TavernAddAttrExt::resetButtonInfo});
    m_okMenu = add(this, make<MyMenuLongPress>(), {}, 100);
    m_okMenu->setNeedLong(true);
    m_okButton = addTextBtn(m_okMenu, {0, "c48", "dialog.tavern.ok", OkPlace, Sand}, {this, &TavernAddAttrExt::learn});
    // Comes last, because it writes to both buttons.
    resetButtonInfo();
}
void TavernAddAttrExt::resetButtonInfo() {
    const auto& pool = G::s_mapGeneralAttAdd;
    if (pool.empty()) return toast(game_str("dialog.tavern.text10"));
    // Takes the next higher attribute and starts again after the highest: with 3, 5 and 8 in the
    // pool, 5 leads to 8 and 8 to 3. This also works if the current attribute has just left the
    // pool.
    auto next = pool.upper_bound(m_lesson.attribute);
    if (next == pool.end()) next = pool.begin();
    offer({next->first, next->first == TavernSoldiers ? 100 : 1});
    getTextBtnLabel(m_kindButton)->setString(textOf(m_lesson));
    // A rest smaller than one step can't be given: with 60 soldiers left, the step of 100 keeps
    // the button disabled.
    m_okButton->setEnabled(next->second >= m_lesson.amount);
}
void TavernAddAttrExt::learn() {
    // Tested before m_list is used, because a panel opened with an empty pool has no list yet.
    if (G::s_mapGeneralAttAdd.empty()) return toast(game_str("dialog.tavern.text10"));
    if (!m_list->getSelected() || m_next.noteHastyTap({m_lesson.attribute, m_list->getSelected()})) return;
    request(Packet_C2S_TavernAttriAdd{m_list->getSelected(), uint32_t(m_lesson.attribute), m_lesson.amount},
            {S_2_C_TAVERN_ATTRI_ADD}, &TavernAddAttrExt::learnt, Quietly);
}
void TavernAddAttrExt::learnt() {
    playEffect();
    const auto left = G::s_mapGeneralAttAdd.find(m_lesson.attribute);
    const bool isLeft = left != G::s_mapGeneralAttAdd.end() && left->second >= m_lesson.amount;
    // RefreshInfo stands first so that the values are updated even when the points have run out.
    // If a listed general is full, the next attribute is offered. If the pool has just one, the
    // same attribute comes again with a new list that leaves him out.
    if (!m_list->RefreshInfo() || !isLeft) {
        if (!G::s_mapGeneralAttAdd.empty()) resetButtonInfo();
        m_next.chosen({m_lesson.attribute, m_list->getSelected()});
    } else if (m_okMenu->getIsLong() && m_okMenu->getOnSelectItem()) {
        // While the button is held, each answer starts the next lesson, so there is one request at
        // a time. A change of attribute ends this chain.
        learn();
    }
}
