/*
 * Runs the page on which a child collects studies until its awakening is complete. `load` blocks
 * touches and requests an offer, `reveal` plays an effect if the offer is good or special, and
 * `showOffer` draws the cards and allows touches again. After that the page leaves if the progress
 * is complete, or continues an automatic run. `m_shown` holds the offer that was drawn last, so
 * `follow` can tell whether a reply brings something new. If a reply gets lost, `giveUp` ends the
 * run and the block and asks for the current offer.
 */
#include "features/school/awakening/CCAwakenDialog.h"

#include "features/school/awakening/AwakenViews.h"
#include "features/school/SchoolDialog.h"
#include "net/messages/generals.h"
#include "state/presentation.h"
#include "state/rewards.h"
#include "ui/AutoRun.h"
#include "ui/CNoTouchProgress.h"
#include "ui/FetchedPictures.h"
#include "ui/keepText.h"

using namespace Protocol;

CCXMLData CCAwakenDialog::offered(size_t slot) {
    const auto& info = Awakening::info();
    // The ordinary studies have the slots below `Special`. A slot without an offer gives an empty
    // row, which `addStudyItem` skips because its grade is out of range.
    return slot < Special && slot < info.offerLength ? CCDataTools::getAwakenInfoById(info.offer[slot]) : CCXMLData();
}
int CCAwakenDialog::priceOfSkill(int skillId) {
    const CCXMLData row = CCDataTools::getChildAwakeSkillInfoBySkillId(skillId);
    // The table of awakening skills goes first. The inheritance table fills in for skills that it
    // lacks.
    return (row ? row : CCDataTools::getInheritInfoBySkillId(skillId)).number("cost");
}

CCAwakenDialog::CCAwakenDialog(SchoolDialog& school, uint32_t index)
    : Widgets(0, 12),
      m_school(school),
      m_index(index),
      m_panel(addSized(this, "UI/a/a475.png", {526, 357}, {520, 250}, Middle, 1)) {
    using Awakening::button;
    addPicture(m_panel, "UI/a/a475_1.png", {.at = CCPoint{263, 190.5f}, .placeholder = ""});
    addLabel(m_panel, game_str("wifeandson.awaken.text3"), {263, 345}, Lime, 18);
    m_studyTimes = Awakening::addLeft(*this, m_panel, "", {535, 105}, 300, Straw, 18);
    m_refreshTimes = Awakening::addLeft(*this, m_panel, "", {340, 105}, 300, Straw, 18);
    // Fills both labels, so they must exist by now. The real numbers replace these zeros in
    // `showOffer`.
    showLeftTimes(0, 0, false);
    m_menu = add(m_panel, make<MyMenu>(), {}, 10);
    addTextBtn(m_menu, button({"c47", 3}, "wifeandson.awaken.text1", {90, 70}),
               [] { addToScene(make<CCAwakenNoticeDialog>(), 56); });
    addTextBtn(m_menu, button({"c47", 3}, "wifeandson.awaken.text7", {270, 70}), [this] { refreshCallBack(); });
    addTextBtn(m_menu, button({"c47", 3}, "wifeandson.awaken.text59", {460, 70}), [this] { stopAwakeCallBack(); });
    addTextBtn(m_menu, button({"c235", 3}, "wifeandson.awaken.text6", {40, -35}),
               [index] { addToScene(make<CCAwakenProgressDialog>(index), 56); });
    if (G::charInfo.vipLevel >= 9)
        addTextBtn(m_menu, button({"c235", 3}, "wifeandson.awaken.text43", {310, -35}), [this] {
            addToScene(make<OneKeyTrainAwakeLayer>(Callback<AwakenPlan>(this, &CCAwakenDialog::startRun)), 56);
        });
    addResources();
    // Moves the origin by half the panel's size. An effect at {390, 440} therefore appears at
    // {127, 261.5} on the panel, over the first card at {130, 245}.
    m_effects = add(m_panel, make<CCNode>(), {-263, -178.5f}, 108);
    AutoRun::training.stop();  // an earlier scene may have left an automatic run on
    // `follow` stays attached for later offers too. It ignores those that arrive during `load`,
    // because touches are blocked then and `reveal` takes care of them.
    request(Packet_C2S_GeneralSchoolAwakeInfo{School::child(m_index).childNo, false}, {S_2_C_GENERAL_SCHOOL_AWAKE_INFO},
            &CCAwakenDialog::follow, EachTime);
    load(false);
}

void CCAwakenDialog::addResources() {
    for (int i = 0; i < 7; ++i) {
        // Five resources fit in the upper row and the other two go below. Number 4 stands at {430,
        // 35} and number 5 at {30, 15}.
        const CCPoint at{float(30 + 100 * (i % 5)), i < 5 ? 35.f : 15.f};
        CCSprite* icon = addSpriteFrame(m_panel, i ? numberedKey("d910_%d.png", i) : "d906.png", at, Middle, 1);
        // Brings the icons to a width of 22. The check avoids a division by zero for a picture
        // without a width.
        if (const float width = icon->getContentSize().width; width > 0) icon->setScale(22 / width);
        // The text comes from a function and not from a fixed string, so the amount can follow
        // later changes. Number 0 is gold, and 1 to 6 are the entries 0 to 5 of `Materials`.
        keepText(addLabel(m_panel, "", at + CCPoint{20, 0}, Yellow, AlignLeft, 18), [i] {
            return to_str(i ? CCDataTools::getEpiphanyMaterialNumById(Materials[size_t(i - 1)])
                            : int64_t(G::charInfo.gold));
        });
    }
}
void CCAwakenDialog::showLeftTimes(int64_t studies, int freeStudies, bool isRefreshFree) {
    // More studies than the free ones make the difference negative, and the label then shows 0.
    m_studyTimes->setString(game_str("wifeandson.awaken.text4", std::max<int64_t>(studies, 0), freeStudies));
    m_refreshTimes->setString(game_str("wifeandson.awaken.text5", int(isRefreshFree), 1));
}

// Blocks touches until `unblock` is called.
void CCAwakenDialog::block() {
    // Removes an earlier blocker first. So there is at most one, and a single `unblock` is enough.
    unblock();
    m_blocker = add(this, make<CNoTouchProgressExt>());
}
void CCAwakenDialog::unblock() { discard(m_blocker); }
// Runs if a reply got lost. The server may have handled the request anyway, and offer other studies than the screen
// shows. So load them again.
void CCAwakenDialog::giveUp() {
    AutoRun::training.stop();
    unblock();
    send(Packet_C2S_GeneralSchoolAwakeInfo{School::child(m_index).childNo, 0});
}
// Runs whenever an offer of studies arrives. While touches are blocked or an automatic run is on, `reveal` shows the
// offer. Otherwise this function shows it, for example after `giveUp`.
void CCAwakenDialog::follow() {
    // An offer equal to `m_shown` is already on the screen and isn't drawn again.
    if (!m_blocker && !AutoRun::training.isOn() && Awakening::info() != m_shown) showOffer();
}

void CCAwakenDialog::load(bool refreshes) {
    block();
    send(Packet_C2S_LoadRewardResourceInfo());
    // `before` is a copy, because the reply overwrites the global offer. It matters for a refresh,
    // while a plain load may well bring back the same offer.
    request(
        Packet_C2S_GeneralSchoolAwakeInfo{School::child(m_index).childNo, refreshes}, {S_2_C_GENERAL_SCHOOL_AWAKE_INFO},
        [this, refreshes, before = Awakening::info()] {
            if (refreshes && Awakening::info() == before) AutoRun::training.stop();  // the server has refused
            reveal();
        },
        Quietly);
    // Without this, a lost reply would leave the touches blocked.
    whenLost(S_2_C_GENERAL_SCHOOL_AWAKE_INFO, &CCAwakenDialog::giveUp);
}

// Plays an effect for a good offer or a special study. Then shows the offer.
void CCAwakenDialog::reveal() {
    const int special = Awakening::info().special;
    int grade = 0;
    // Goes from the last slot to the first, and an empty slot keeps the grade found so far. So the
    // first slot that has a grade decides: if slot 0 is empty and slot 1 has 2, the result is 2.
    for (size_t slot = Special; slot-- > 0;) grade = offered(slot).number("effectValue", grade);
    const bool isGood = grade == 2 || grade == 3;
    if (!isGood && !special) return showOffer();
    const Callback<> then{this, &CCAwakenDialog::showOffer};
    // One effect for each card. `then` must run once, so just the third effect gets it, and none
    // of them if the special effect below follows.
    for (int i = 0; isGood && i < 3; ++i)
        School::play(m_effects, Awakening::FirstSheet, grade == 2 ? "QT132_00" : "QT133_00", 11,
                     {float((special ? 340 : 390) + 130 * i), 440}, i == 2 && !special ? then : nullptr);
    if (special)
        School::play(m_effects, Awakening::SecondSheet, special == -1 ? "QT137_00" : "QT134_00", 11, {730, 440}, then);
}

void CCAwakenDialog::showOffer() {
    // `info` refers to the page's own copy, which `follow` compares with later offers.
    const auto& info = m_shown = Awakening::info();
    m_effects->removeAllChildren();
    // The difference is signed, so it can fall below zero without wrapping around. The refresh
    // counts as free as long as none has been made.
    showLeftTimes(School::FreeLessons - int64_t(info.freeStudies), School::FreeLessons, !info.refreshes);
    // Remove all old cards first. `addChoice` overwrites the pointers, and a slot without a new
    // offer would otherwise keep its old card.
    for (Weak<CCMenuItem>& item : m_items) discard(item);
    const std::vector<int> awaitedEvents = CCDataTools::getEventIds(Awakening::chain());
    for (size_t slot = 0; slot < Special; ++slot) addStudyItem(slot, awaitedEvents);
    if (info.special) addSpecialItem();
    unblock();
    // Check this before the automatic run goes on, or the run would continue with an awakening
    // that is already complete.
    if (info.progress >= Awakening::Complete) return leave();
    if (AutoRun::training.isOn()) beginAutoAwaken();
}
// Leaves the page when the awakening is complete. Wait for the child's new stage. Otherwise the school would open this
// page again and again.
void CCAwakenDialog::leave() {
    AutoRun::training.stop();
    if (School::child(m_index).stage != School::Awakening) return m_school.chooseChildSoon(m_index);
    // The reply calls `leave` again if the stage has changed, and that call ends in the line
    // above. If the stage is still the same, the page stays open.
    request(Packet_C2S_GeneralSchoolChildInfo{m_index}, {S_2_C_GENERAL_SCHOOL_CHILD_INFO}, [this] {
        if (School::child(m_index).stage != School::Awakening) leave();
    });
}

CCMenuItem* CCAwakenDialog::addChoice(size_t slot, int look, const std::string& name, const std::string& picture) {
    // A function and not one sprite, because the normal and the pressed look each need a sprite of
    // their own.
    const auto frame = [look] { return makeSized(numberedKey("UI/a/a676_%d.png", look), {132, 174}); };
    const Callback<CCObject*> pressed = [this, slot] { studyCallBack(slot); };
    // A special study needs room for one more card, so the row starts further left. Slot 1 then
    // stands at 200 and not at 260.
    const float x = float((Awakening::info().special ? 70 : 130) + 130 * int(slot));
    CCMenuItem* item = add(m_menu, make<CCMenuItemSprite>(frame(), frame(), pressed), {x, 245}, 1);
    addLabel(item, name, {66, 157}, Sand, 18);
    School::addPortrait(item, picture, {66, 99}, 0.9f, 1);
    m_items[slot] = item;
    return item;
}
void CCAwakenDialog::addStudyItem(size_t slot, const std::vector<int>& awaitedEvents) {
    const CCXMLData row = offered(slot);
    const int grade = row.number("effectValue"), event = row.number("effectType");
    // The grade selects the picture of the card, and other numbers have none. An empty slot has
    // the grade 0 and ends here.
    if (grade < 1 || grade > 5) return;
    CCMenuItem* item =
        addChoice(slot, grade, CCDataTools::getEventInfo(event).text("name"), "Image/" + row.text("icon"));
    // Marks a study whose event would carry on one of the chains that the player has begun.
    m_continuesChain[slot] = std::ranges::count(awaitedEvents, event) > 0;
    if (m_continuesChain[slot]) addLabel(item, game_str("wifeandson.awaken.text2"), {71, 40}, Sand, 18);
    // Each cost moves 50 to the right before it is drawn. The first icon stands at 27 with its
    // amount from 40 on, the second at 77 with its amount from 90 on.
    float x = -23;
    for (const CCXMLData& cost : row.children("Cost")) {
        x += 50;
        const Reward goods =
            CCDataTools::getRewardIconPathAndNameAndCount(cost.number("costType"), cost.number("minValue"));
        addPicture(item, goods.icon, {.size = {22, 22}, .at = CCPoint{x, 17}, .z = 1, .placeholder = ""});
        Awakening::addLeft(*this, item, to_str(goods.count), {x + 38, 17}, 50, Sand, 18);
    }
    addSpriteFrame(item, "d1057_1.png", {66, 0}, Middle, 11);
    addSprite(item, "UI/a/a475_2.png", {66, 0}, TopMiddle, 8);
    addLabel(item, game_str("wifeandson.awaken.text68"), {66, -10}, {240, 239, 239}, 18);
    // The number of the event becomes the last part of the key, so event 3 reads text73.
    addLabel(item, game_str(numberedKey("wifeandson.awaken.text7%d", event)), {66, -30}, {33, 234, 0}, 18);
}
void CCAwakenDialog::addSpecialItem() {
    const int special = Awakening::info().special;
    // `special` is either -1 or the id of a skill. `showOffer` has already ruled out 0, which
    // means that there is no special study.
    const bool isSkill = special != -1;
    CCMenuItem* item = isSkill
                           ? addChoice(Special, 4, game_str("wifeandson.awaken.text25"), "Image/ChildTrain/xl048.jpg")
                           : addChoice(Special, 5, game_str("wifeandson.awaken.text24"), "Image/ChildTrain/xl049.jpg");
    if (isSkill) addLabel(item, School::skillName(uint32_t(special)), {71, 40}, Sand, 18);
    // The study marked -1 costs a fixed 50 gold, while a skill has its price in the tables. A
    // price of 0 leaves out the icon and the number.
    if (const int gold = isSkill ? priceOfSkill(special) : 50) {
        addSpriteFrame(item, "d906.png", {45, 17}, Middle, 1);
        Awakening::addLeft(*this, item, to_str(gold), {85, 17}, 50, Sand, 18);
    }
}
