/*
 * Runs the school screen: the children stand in a list on the left, and one page at a time fills
 * the right side. `chooseChild` turns a child's stage into a page. `showPage` then removes the
 * previous page, records the child in `m_chosenChild` and shows or hides the confirm button. The
 * pages get a reference to this dialog and call back into it when the child moves on. The list and
 * the other buttons appear in `build`, which waits until the player's items are loaded.
 */
#include "features/school/SchoolDialog.h"

#include "config/lookups/generals.h"
#include "features/harem/CellaDialog.h"
#include "features/harem/SendGiftLayer.h"
#include "features/school/awakening/CCAwakenDialog.h"
#include "features/school/awakening/CCAwakeShowAttDialog.h"
#include "features/school/CCChildNoticeInstructionDialog.h"
#include "features/school/ChildNaming.h"
#include "features/school/ChooseTeacherBefore.h"
#include "features/school/GraduatePage.h"
#include "features/school/NewChildBornLayer.h"
#include "net/messages/generals.h"
#include "net/messages/items.h"
#include "state/family.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/eachChange.h"
#include "ui/Lists.h"

static const Opens<SchoolDialog> NAMELESS{SchoolDialog::open};

void SchoolDialog::open() { addToScene(make<SchoolDialog>(), 56)->setTag(Tag); }

// Load the player's items first: a child that wears items can't repeat its study. Add the close button before they
// arrive. Otherwise the player couldn't leave if the reply gets lost.
SchoolDialog::SchoolDialog() {
    Harem::addCloseButton(*this, this, addSprite(this, "UI/a/a107_1.png", {400, 240}, Middle, 2), {20, 20},
                          {this, &SchoolDialog::menuCloseCallback});
    if (!G::isLoadItems) send(Protocol::Packet_C2S_EquipmentLoadAll());
    when([] { return G::isLoadItems; }, &SchoolDialog::build, G::isLoadItems ? Quietly : WithIndicator);
}

void SchoolDialog::build() {
    using Harem::button;
    CCSprite* bar = addSprite(this, "UI/a/a477.png", {400, 440}, Middle, 2);
    addLabel(bar, game_str("wifeandson.school"), middle(bar) + CCPoint{0, 15}, White, 20);
    CCMenu* menu = add(this, make<MyMenu>(), {}, 10);
    addTextBtn(menu, button("c47", "wifeandson.goroom", {100, 35}), [this] {
        CellaDialog::open();
        removeFromParent();
    });
    // Create this button before the first `chooseChild` below, because `showPage` shows or hides
    // it together with the page.
    m_makesureButton = addTextBtn(menu, button("c47", "dialog.dynamic.text2", {365, 35}), [this] { makesure(); });
    addTextBtn(menu, button("c47", "wifeandson.childNotice", {100, 450}),
               [] { CCChildNoticeInstructionDialog::addDialogToScene(nullptr, CCDialogUiExtBase::noModel(), 60); });
    addTextBtn(menu, button("c48", "wifeandson.goback", {700, 35}), {this, &SchoolDialog::menuCloseCallback});
    CCSprite* panel = addSprite(this, "UI/a/a474.png", {130, 250}, Middle, 2);
    addLabel(panel, game_str("wifeandson.qinyuanlist"), {middle(panel).x, panel->getContentSize().height - 10});
    addSonsList();
    // A change of the children's data redraws the contents of the existing rows. `m_rows` itself
    // is filled once, by `addSonsList`.
    eachChange(
        this, [] { return G::generalSchoolChildren.children; }, [this] { updateRows(); });
    // A new child comes first, and no page is selected then. `m_chosenChild` keeps UINT32_MAX
    // until the player taps a row.
    if (G::isHasNewChild == 1)
        addChild(make<NewChildBornLayer>(), 10);
    else if (!m_rows.empty())
        chooseChild(m_rows[0].first);
}

void SchoolDialog::addSonsList() {
    // Absent children get no row, so a row stores the child's own index. If child 1 of 0, 1 and 2
    // is absent, the two rows hold 0 and 2.
    for (uint32_t index = 0; School::exists(index); ++index)
        if (!School::child(index).absence) m_rows.push_back({index, nullptr});
    const float count = float(m_rows.size());
    // Three rows of 105 fill the full height of 315, and a longer list has to scroll. A shorter
    // list gets a smaller view: one child gives a bottom edge of 305 and a height of 105, two give
    // 205 and 210.
    const CCRect view = count > 2 ? CCRect{5, 100, 230, 315} : CCRect{5, 405 - 100 * count, 230, 105 * count};
    m_sonsList = Harem::addList(this, view, 105 * count, 100);
    // Starts one row too high, since each card subtracts 105 before it is placed. One child starts
    // at 460 and stands at 355. Two or more start at 465 and stand at 360, 255 and so on.
    float y = count > 2 ? 465 : 455 + 5 * count;
    for (auto& [index, row] : m_rows) {
        CCMenuItem* card = m_sonsList->addChoice(makeSprite("UI/a/a472_1.png"), makeSprite("UI/a/a472_2.png"),
                                                 {130, y -= 105}, [this, chosen = index] { chooseChild(chosen); });
        // The texts go into an empty node on the card, so `fillRow` can clear them without
        // removing the card's own pictures.
        row = add(card, make<CCNode>(), {}, 10);
    }
    updateRows();
}
void SchoolDialog::updateRows() {
    for (const auto& [index, row] : m_rows) fillRow(row, index);
}
void SchoolDialog::fillRow(CCNode* row, uint32_t index) {
    // Runs again after each change of the data, so the old texts must go first or the new ones
    // would be drawn over them.
    row->removeAllChildren();
    const School::Child& child = School::child(index);
    // The middle of the card's top edge. The row must already be attached to its card, because the
    // size comes from the parent.
    const CCPoint top{middle(row->getParent()).x, row->getParent()->getContentSize().height};
    addLabel(row, School::titleOf(child), top - CCPoint{0, 15}, White, 18);
    CDialogButtonWidget::addGeneralTag(School::addPortrait(row, School::portraitOf(child), {40, 45}, 0.7f, 0),
                                       CCDataTools::getGeneralQualityByGeneralId(int(child.generalId)));
    const auto addFact = [&](const char* key, float below, const std::string& value, ccColor3B color) {
        addLabel(row, game_str(key), top + CCPoint{-10, -below}, White, 18);
        addLabel(row, value, top + CCPoint{60, -below}, color, 18);
    };
    addFact("wifeandson.name", 40, child.name.str(), School::colorOfGeneral(child.generalId));
    addFact("wifeandson.shuxing6", 64, School::occupationName(child.occupationType), White);
    addFact("wifeandson.shuxing5", 88, School::skillName(child.skillId), White);
    // Relies on the order of the stages: a child up to Unnamed gets no button for a new name. Its
    // first name is asked for in `chooseChild`.
    if (child.stage <= School::Unnamed) return;
    CCMenu* menu = keptInView(add(row, make<MyMenuNotPass>(), {}, 30), m_sonsList);
    addTextBtn(menu, Harem::button("c299", "createAccount.notice.changeName", {178, 95}),
               [this, index] { renameCallback(index); });
}

void SchoolDialog::showPage(uint32_t index, CCNode* page, bool canGoOn) {
    // Cancels a waiting `chooseChildSoon`. Otherwise its timer could replace the page that the
    // player has opened in the meantime.
    unschedule(&SchoolDialog::waitChooseChild);
    discard(m_page);
    m_page = add(this, page, {}, 10);
    m_chosenChild = index;
    show(m_makesureButton, canGoOn);
}
void SchoolDialog::showCard(uint32_t index, SchoolLayer::Mode mode) {
    showPage(index, make<SchoolLayer>(*this, index, mode), mode == SchoolLayer::Pupil || mode == SchoolLayer::Result);
}
void SchoolDialog::showGraduate(uint32_t index, bool makesGeneral) {
    auto* page = make<GraduatePage>(*this, index);
    showPage(index, page, false);
    // Comes after `showPage`, so that the page is already part of the dialog when it starts to
    // make the general.
    if (makesGeneral) page->makeGeneral();
}
void SchoolDialog::teachAnew(uint32_t index) { showPage(index, make<ChooseTeacherBefore>(*this, index, true), false); }
void SchoolDialog::choosePortrait(uint32_t index) {
    // The callback goes back to `chooseChild`, which picks the page again from the stage that the
    // child has by then.
    showPage(index, make<SendGiftLayer>(int(index), [this, index] { chooseChild(index); }), false);
}

void SchoolDialog::chooseChild(uint32_t index) {
    // The index may come from a timer or from another window, so an index without a child is
    // ignored.
    School::Child* known = School::find(index);
    if (!known) return;
    School::Child& child = *known;
    switch (child.stage) {
        // The stage changes in the local data here. The next tap on this child therefore takes the
        // Unnamed branch and asks for a name.
        case School::Newborn: child.stage = School::Unnamed; return m_sonsList->addChild(make<NewChildBornLayer>(), 10);
        case School::Unnamed:
            // The card is shown first and stays behind the notice. The naming window gets
            // `chooseChild` as its callback, so the page can be picked anew afterwards.
            showCard(index, SchoolLayer::Pupil);
            return tell(game_str("wifeandson.quname"), OneLine, 60, [this, index] {
                addToScene(make<NameGetDialog>(index, Callback<uint32_t>(this, &SchoolDialog::chooseChild)), 56);
            });
        case School::Learning:
        case School::Specializing: return showCard(index, SchoolLayer::Pupil);
        case School::Faceless: return showCard(index, SchoolLayer::Faceless);
        case School::Trained:
            // A former occupation means that the child has repeated its study. The player then
            // sees the result and goes on to compare both studies. Without one there is nothing to
            // compare, and the general is made at once.
            if (child.formerOccupationType) return showCard(index, SchoolLayer::Result);
            return showGraduate(index, true);
        case School::Graduated:
        case School::Awakened: return showGraduate(index);
        case School::Awakening: return showPage(index, make<CCAwakenDialog>(*this, index), false);
        case School::ChoosingSkill: return showPage(index, make<CCAwakeShowAttDialog>(*this, index), false);
    }
}
void SchoolDialog::chooseChildSoon(uint32_t index) {
    // The timer reads this field when it fires, so a later call replaces the child of an earlier
    // one.
    m_pendingChild = index;
    scheduleOnce(&SchoolDialog::waitChooseChild, 0.2f);
}

void SchoolDialog::makesure() {
    if (!School::exists(m_chosenChild)) return refuse("wifeandson.chooseskill");
    // The button is visible on the Pupil and Result cards. For a trained child it leads to the
    // comparison of the two studies, for the others to the choice of a teacher.
    if (School::child(m_chosenChild).stage == School::Trained) return showCard(m_chosenChild, SchoolLayer::Comparison);
    showPage(m_chosenChild, make<ChooseTeacherBefore>(*this, m_chosenChild), false);
}

void SchoolDialog::renameCallback(uint32_t index) {
    if (!School::exists(index)) return;
    ask([this, index] {
        // After the change `chooseChild` can build the page again, so that the card doesn't keep
        // the old name.
        addToScene(make<CChangeChildNameDialog>(index, Callback<uint32_t>(this, &SchoolDialog::chooseChild)), 100);
    })->setStr1(game_str("wifeandson.child.changeName"));
}
