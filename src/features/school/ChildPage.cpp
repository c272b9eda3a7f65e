/*
 * Holds what the pages for a child share: the panel with the gold, the tip under the finger, and
 * the requests that repeat the study or make the child a general. A page calls clear to get an
 * empty panel and then adds its own content. When a reply arrives, the page checks the child's
 * record and has m_school show what comes next. If the reply to a repeated study gets lost, giveUp
 * loads the record again.
 */
#include "features/school/ChildPage.h"

#include <tuple>

#include "features/school/SchoolDialog.h"
#include "features/school/showConmentLayer.h"
#include "net/messages/formations.h"
#include "state/family.h"
#include "state/formations.h"
#include "ui/AutoRun.h"
#include "ui/tellForceChange.h"

using namespace Protocol;

ChildPage::ChildPage(SchoolDialog& school, uint32_t index) : Widgets(0, 3), m_school(school), m_index(index) {
    setTouchEnabled(true);
}
// Removes all nodes of the page, so pointers that a derived class keeps to them must be set anew
// afterwards. m_background, m_menu and m_gold are replaced here.
CCSprite* ChildPage::clear() {
    removeAllChildren();
    m_background = Harem::addSidePanel(this);
    CCSprite* frame = Harem::addBackdrop(m_background);
    frame->setContentSize({618, 410});
    m_menu = add(m_background, make<MyMenu>(), {}, 10);
    addSpriteFrame(this, "d625_1.png", {390, 22}, Middle, 11);
    m_gold = addLabel(this, to_str(G::charInfo.gold), {420, 22}, {251, 216, 96}, AlignLeft);
    reorderChild(m_gold, 11);
    schedule(&ChildPage::goldListener, 1);
    return frame;
}
void ChildPage::goldListener(float) {
    if (const std::string gold = to_str(G::charInfo.gold); gold != m_gold->getString()) m_gold->setString(gold);
}

void ChildPage::makeGeneral() {
    request(Packet_C2S_GeneralSchoolMakeGeneral{m_index, 0}, {S_2_C_GENERAL_SCHOOL_CHILD_INFO}, [this] {
        const School::Child& grown = G::generalSchollChildInfo.child;
        // The reply may be about another child, which must not graduate this one.
        if (grown.childNo != m_index) return;
        CCDataTools::getGeneralInfo(int(grown.generalId)).overwrite("skillId", to_str(grown.skillId));
        change(&School::Child::stage, School::Graduated);
        m_school.showGraduate(m_index);
        showConmentLayer::say(grown, CCDataTools::getWifeTalkContent(0, 9, 1));
    });
    School::reloadGenerals();
}

// Lets the child repeat its study. That can change the player's generals and formations, so request them at once.
// Otherwise they would be outdated if the player closes the school before the reply.
void ChildPage::studyAnew(Rebuild::Kind kind) {
    // Copies the record before the requests go out, since backAtSchool needs the former state for
    // its comparison.
    const auto told = [this, before = child()] { backAtSchool(before); };
    if (kind == Rebuild::Whole) {
        request(Rebuild{m_index, kind}, {S_2_C_GENERAL_SCHOOL_CHILD_REBUILD});
        // After a whole rebuild the record must be requested separately; for the other kinds the
        // awaited reply itself brings the records of the children.
        request(Packet_C2S_GeneralSchoolChildInfo{m_index}, {S_2_C_GENERAL_SCHOOL_CHILD_INFO}, told);
        whenLost(S_2_C_GENERAL_SCHOOL_CHILD_INFO, &ChildPage::giveUp);
    } else {
        request(Rebuild{m_index, kind}, {S_2_C_GENERAL_SCHOOL_CHILDREN_INFO}, told);
        whenLost(S_2_C_GENERAL_SCHOOL_CHILDREN_INFO, &ChildPage::giveUp);
    }
    tellForceChange();
    School::reloadGenerals();
    reloadFormations();
}
void ChildPage::giveUp() {
    // Stops the automatic run first, so that it takes no further step while the child's state is
    // unclear.
    AutoRun::training.stop();
    request(
        Packet_C2S_GeneralSchoolChildInfo{m_index}, {S_2_C_GENERAL_SCHOOL_CHILD_INFO},
        [this] { m_school.chooseChild(m_index); }, Quietly);
}
void ChildPage::backAtSchool(const School::Child& before) {
    const auto state = [](const School::Child& one) { return std::tuple(one.stage, one.progress, one.teacherId); };
    if (state(child()) == state(before)) return;  // the server has refused
    m_school.teachAnew(m_index);
}

void ChildPage::registerWithTouchDispatcher() { TouchDispatcher::shared().addTargeted(this, 0, false); }
bool ChildPage::ccTouchBegan(CCTouch* touch) {
    hideTip();
    m_tip = addTipAt(touch->getLocation());
    // Claims the touch, because otherwise the page wouldn't be told of its end and the tip would
    // stay.
    return true;
}
void ChildPage::hideTip() { discard(m_tip); }
