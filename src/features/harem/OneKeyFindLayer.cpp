/*
 * Lets the player tick the persons for the automatic search, and turns the ticks into a list of
 * ids. The constructor builds the check boxes first and then restores the ticks of the saved
 * choice. `sureCallback` reads the boxes and the number field, saves the choice in
 * `G::s_confidantConfig`, and hands the ids and the count to the search through global state. The
 * two boxes for "all" only set the ticks of the single boxes, from which the list of ids is made.
 */
#include "features/harem/OneKeyFindLayer.h"

#include <algorithm>

#include "features/harem/TalkFindLayer.h"
#include "state/GameConfig.h"
#include "state/harem.h"
#include "ui/AutoRun.h"
#include "ui/CCOKDialog.h"
#include "ui/CheckBox.h"
#include "ui/TextFieldTTFDefaultTest.h"

OneKeyFindLayer::OneKeyFindLayer(CCLayer* ownerDialog) : m_ownerDialog(ownerDialog) {
    CCSprite* panel = addSprite(this, "UI/a/a136.png", {400, 240}, Middle, 2);
    addLabel(panel, game_str("wifeandson.onekey"), {middle(panel).x, panel->getContentSize().height - 22}, Cream, 18);
    CCMenu* menu = add(panel, make<MyMenu>(), {}, 10);
    addTextBtn(menu, Harem::button("c47", "dialog.dynamic.text2", {200, 35}), [this] { sureCallback(); });
    addTextBtn(menu, Harem::button("c48", "seatrade.nosure", {500, 35}), [this] { menuCloseCallback(); });
    addChoices();
    restoreChoice();
}

void OneKeyFindLayer::addChoices() {
    const std::vector<int> beauties = CCDataTools::getYellowGirlIds();
    // The integer division moves the heading down by 50 for each full pair of beauties. With 7
    // beauties, the last row is at 230 - 150 = 80 and the heading at 150 - 150 = 0.
    const float bottom = 150 - 50 * float(beauties.size() / 2);  // y position of the last heading
    // The sheet grows only when the beauties need more than 750. With 16 of them, `bottom` is
    // -250, so the height is 755.
    Harem::List* list = Harem::addList(this, {{40, 100}, {700, 320}}, std::max(750.f, 505 - bottom), 100);
    CCNode* sheet = list->sheet();
    CCMenu* menu = add(sheet, make<MyMenu>(), {}, 9);
    const auto addHeading = [&](const char* key, float y, float textX, ccColor3B color) {
        CCSprite* heading = addSprite(sheet, "UI/a/a520.png", {60, y}, BottomLeft);
        addLabel(heading, game_str(key), {textX, middle(heading).y}, color, 18);
        return heading;
    };
    // The boxes scroll with the sheet, so a box can lie outside the visible part of the list. The
    // check of the touch ignores presses there.
    const auto addBox = [&](int tag, CCPoint at, const std::string& text, std::function<void(CCMenuItem*)> pressed) {
        CCMenuItem* box = addCheckBox(*this, menu, {tag, "c206", "", at}, [list, pressed](CCObject* sender) {
            if (list->isTouchInView()) pressed(static_cast<CCMenuItem*>(sender));
        });
        addLabel(sheet, text, at + CCPoint{100, 0}, White, 18);
        return box;
    };
    // The handlers change the ticks themselves. So a box can stay as it is until the player has
    // agreed to a question.
    const auto toggle = [](CCMenuItem* box) { tick(box, !isTicked(box)); };

    addHeading("wifeandson.normalallselect", 370, 300, Amber);
    m_allOrdinary = addBox(0, {190, 395}, "", [this, toggle](CCMenuItem* all) {
        toggle(all);
        for (CCMenuItem* box : m_classes) tick(box, isTicked(all));
    });
    m_classes = {addBox(39, {490, 340}, game_str("wifeandson.fushang"), toggle),
                 addBox(24, {190, 340}, game_str("wifeandson.shanggu"), toggle)};

    addHeading("wifeandson.girlallselect", 260, 270, Amber);
    m_allBeauties = addBox(0, {190, 285}, "", [this](CCMenuItem*) { chooseAllBeauties(); });
    for (size_t i = 0; i < beauties.size(); ++i)
        m_beauties.push_back(addBox(beauties[i], {190 + 300 * float(i % 2), 230 - 50 * float(i / 2)},
                                    Harem::Woman(beauties[i]).name(), [this](CCMenuItem* box) { chooseBeauty(box); }));

    CCSprite* heading = addHeading("wifeandson.pleaseentertimes", bottom, 200, White);
    addSprite(heading, "UI/a/a318.png", {450, 25})->setScaleY(0.7f);
    m_countField = addTextField(heading, {.at = {450, 25},
                                          .touchArea = {{270, 0}, {281, 46}},
                                          .placeholder = game_str("area.input.prompt"),
                                          .size = 24,
                                          .most = 3});
    addLabel(sheet, game_str("wifeandson.pleaseentertimescons1"), {60, bottom - 40}, White, 18)
        ->setAnchorPoint(BottomLeft);
    addLabel(sheet, game_str("wifeandson.pleaseentertimescons2"), {200, bottom - 75}, White, 18)
        ->setAnchorPoint(BottomLeft);
}
// Sets the ticks directly, without the handlers, so that no question appears for a confidant or
// the wife. Saved ids without a box are ignored. The saved count isn't restored, so the player has
// to enter it again.
void OneKeyFindLayer::restoreChoice() {
    const ConfidantNode& saved = G::s_confidantConfig;
    if (!saved.hasConfig) return;
    tick(m_allOrdinary, saved.isNpc == 1);
    tick(m_allBeauties, saved.isConfidant == 1);
    for (CCMenuItem* box : m_classes) tick(box, std::ranges::count(saved.nList, box->getTag()));
    for (CCMenuItem* box : m_beauties) tick(box, std::ranges::count(saved.cList, box->getTag()));
}

// Only ticking a confidant or the wife needs the player's consent. Unticking takes effect at once.
void OneKeyFindLayer::chooseBeauty(CCMenuItem* box) {
    const Harem::Woman woman(box->getTag());
    const auto agreed = [box] { tick(box, true); };
    if (isTicked(box))
        tick(box, false);
    else if (woman.asFriend())
        ask(agreed, 500)->setStr(game_str("wifeandson.onekeyfindFriendNotice"));
    else if (woman.isWife())
        ask(agreed, 500)->setStr1(game_str("wifeandson.onekeyfindWifeNotice"));
    else
        agreed();
}
void OneKeyFindLayer::chooseAllBeauties() {
    const auto isWon = [](const CCMenuItem* box) {
        const Harem::Woman woman(box->getTag());
        return woman.asFriend() || woman.isWife();
    };
    const bool on = !isTicked(m_allBeauties);
    // The question is answered later. So this keeps the new state `on` from the moment of the
    // press, and checks that the dialog still exists.
    const auto tickAll = [panel = Weak<OneKeyFindLayer>(this), on, isWon](bool evenTheWon) {
        if (!panel) return;
        tick(panel->m_allBeauties, on);
        for (CCMenuItem* box : panel->m_beauties)
            if (evenTheWon || !isWon(box)) tick(box, on);
    };
    if (!on || std::ranges::none_of(m_beauties, isWon)) return tickAll(true);
    // If 2 of 5 beauties are a confidant and the wife, agreeing ticks all 5. Cancelling ticks the
    // other 3 and leaves those 2 as they were.
    ask([tickAll] { tickAll(true); }, 500)
        ->setStr(game_str("wifeandson.onekeyfindFriendAndWifeNotice"))
        ->setOnCancel([tickAll] { tickAll(false); });
}

// A refusal returns before anything is saved or started, and the dialog stays open for a
// correction.
void OneKeyFindLayer::sureCallback() {
    const auto refuse = [this](const char* key) { ask([] {}, 160)->setStr(game_str(key)); };
    if (m_countField->getText().empty()) return refuse("wifeandson.notimeswrite");
    ConfidantNode choice;
    // `atoi` returns 0 for text that doesn't begin with a number, so the range check refuses such
    // text, too.
    choice.count = std::atoi(m_countField->getText().c_str());
    if (choice.count < 1 || choice.count > 999) return refuse("wifeandson.timewarring");
    std::vector<int32_t> wanted;
    for (const CCMenuItem* box : m_classes) {
        if (!isTicked(box)) continue;
        choice.nList.push_back(box->getTag());
        // The saved choice gets only the tag, because `restoreChoice` compares it with the tags of
        // the boxes. The search gets both persons: tag 39 adds 39 and 40.
        wanted.insert(wanted.end(), {box->getTag(), box->getTag() + 1});
    }
    for (const CCMenuItem* box : m_beauties)
        if (isTicked(box)) choice.cList.push_back(box->getTag());
    wanted.insert(wanted.end(), choice.cList.begin(), choice.cList.end());
    if (wanted.empty()) return refuse("wifeandson.nochooseswrite");

    choice.hasConfig = true;
    choice.isConfidant = isTicked(m_allBeauties);
    choice.isNpc = isTicked(m_allOrdinary);
    G::s_confidantConfig = choice;
    G::sendGameConfig();
    // The page can be gone by now. Then the choice is saved, but no search starts.
    if (CCLayer* page = m_ownerDialog.get()) {
        // `oneKeyFindFun` has no parameters, so the ids and the count must be set before the call.
        // A search layer that is already on the page is used again.
        G::oneKeyIds = wanted;
        AutoRun::finding.start(choice.count);
        auto* search = dynamic_cast<TalkFindLayer*>(page->getChildByTag(Harem::SearchTag));
        (search ? search : TalkFindLayer::open(page))->oneKeyFindFun();
    }
    menuCloseCallback();
}
