/*
 * Leads the player through rounds of hunting. Once the pictures are ready, the dialog asks the
 * server for the hunts left, and loadInfo() builds the lower bar and offers the start buttons.
 * start() sends the chosen kind of hunt, and answered() either opens a field of animals or shows
 * the rewards. Both ways lead back to nextRound(), which offers the buttons again or says that no
 * hunts are left. `m_field` is set only while a normal hunt is open, and many methods choose their
 * behaviour by it.
 */
#include "features/hunting/CCHuntingDialog.h"

#include "config/lookups/entries.h"
#include "engine/CCLabelBMFont.h"
#include "engine/Clock.h"
#include "engine/liesOn.h"
#include "engine/Notifications.h"
#include "features/arena/CCAthleticsChooseDialog.h"
#include "features/hunting/CCHuntingAnimalLayer.h"
#include "net/Mark.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "state/hunting.h"
#include "state/ownGeneral.h"
#include "ui/CCOKDialog.h"
#include "ui/CCProgress.h"
#include "ui/colorOfQuality.h"
#include "ui/FetchedPictures.h"
#include "ui/withIcon.h"

using namespace Protocol;

static const Opens<CCHuntingDialog> NAMELESS;
// The points at the start of a hunt. A shot costs 1, and an escaped animal costs its full hit
// points, so one with 5 hit points costs as much as five shots.
static constexpr int FullPoints = 70;
// Seconds to wait for an answer before tellSilence() speaks up.
static constexpr float Patience = 10;

// The labels and menus get their values only in resCheckRes() and the steps after it. `m_field`
// and `m_hunter` start as null, so a touch before that has no effect.
CCHuntingDialog::CCHuntingDialog() : m_points(FullPoints) {
    buildWith({"Image/Anim/hunting/{DL_bear,DL_chicken,DL_deer,DL_pig,DL_rabbit,DL_tiger,DL_sj,AnimalHP}.plist",
               "UI/a/a364.png", "UI/a/a221.png", "UI/a/a111.png"},
              {this, &CCHuntingDialog::resCheckRes}, [this] { giveUp(100); });
}
void CCHuntingDialog::resCheckRes() {
    // Keeps the sheets in use for as long as the dialog lives, because the animals and shots look
    // up their frames by name during a hunt.
    m_animals = std::make_unique<Animals>();
    SpriteFrameCache::shared().addSheet("Image/Anim/hunting/AnimalHP.plist");
    buildPlates();
    buildStartButtons();
    CCProgress::openProgress();
    // The progress display is closed either by loadInfo() or, after ten seconds without an answer,
    // by tellSilence().
    scheduleOnce(&CCHuntingDialog::tellSilence, Patience);
    // With EachTime, loadInfo() runs for every later count message too, so it must cope with being
    // called again.
    request(Packet_C2S_HuntingCountInfo(), {S_2_C_HUNTING_COUNT_INFO}, &CCHuntingDialog::loadInfo, EachTime);
}
void CCHuntingDialog::buildPlates() {
    addSprite(this, "UI/a/a364.png", {400, 240});
    CCSprite* title = addSprite(this, "UI/a/a221.png", {70, 420});
    addSpriteFrame(title, "d682.png", middle(title));
    CCSprite* plate = addSprite(this, "UI/a/a111.png", {160, 420});
    addLabel(plate, game_str("dialog.hunting.text1"), {60, middle(plate).y + 2}, Straw, 18);
    m_pointsLabel = add(plate, make<CCLabelBMFont>(to_str(m_points), "fonts/arial16.fnt"), {115, middle(plate).y});
    m_pointsLabel->setColor(Amber);
    m_pointsLabel->setScale(1.1f);
    addSpriteFrame(this, "d681.png", {400, 40});
    m_hunterName = addLabel(this, "", {112, 67}, White, AlignLeft, 18);
    m_hunterLevel = addLabel(this, "", {115, 45}, White, AlignLeft, 14);
    m_hunterLimit = addLabel(this, "", {115, 25}, White, AlignLeft, 14);
}
void CCHuntingDialog::buildStartButtons() {
    // The high order keeps the buttons above the field, which is added later.
    m_menu = add(this, make<MyMenuNotPass>(), {}, 10000);
    addTextBtn(m_menu, {0, "c52", "", {764, 444}}, {this, &CCHuntingDialog::menuCloseCallback});
    m_startMenu = add(this, make<MyMenuNotPass>(), {}, 10000);
    m_startMenu->setVisible(false);

    const int vip = G::charInfo.vipLevel;
    // The fourth button needs both VIP level 3 and level 140. When it is there, all buttons move
    // closer together, to steps of 150 instead of 200.
    const bool hasTriple = vip >= 3 && G::mainLevel() >= 140;
    const auto addStart = [&](Hunt mode, const char* title, const char* key, ccColor3B color, float x, float closer) {
        auto* button =
            withIcon(addTextBtn(m_startMenu, {mode, "c55", key, {hasTriple ? closer : x, 240}, color}), title);
        getTextBtnLabel(button)->setPosition(middle(button).x, 30);
        button->reorderChild(getTextBtnLabel(button), 1);
    };
    addStart(NormalHunt, "d683.png", "dialog.hunting.text7", Cream, 200, 170);
    addStart(FastHunt, "d893.png", "dialog.hunting.text16", Straw, 400, 320);
    if (vip >= 1) addStart(DoubleHunt, "d684.png", "dialog.hunting.text17", Amber, 600, 470);
    // The first position is a mere filler, since this button exists only when the closer positions
    // are used.
    if (hasTriple) addStart(TripleHunt, "d685.png", "dialog.hunting.text27", Amber, 0, 620);
}

// Tells the player that the server hasn't answered. A late answer is still accepted.
void CCHuntingDialog::tellSilence(float) {
    toast(game_str("notice.socket.error3"), Amber, {400, 320});
    // The bar exists once the first count has arrived, so the silence then concerns a hunt, and
    // the player gets the start buttons back. Without the bar, the dialog is still opening, and
    // nextRound() would use labels that don't exist yet.
    if (m_runningLabel)
        nextRound();
    else
        CCProgress::closeProgress();
}
void CCHuntingDialog::loadInfo() {
    // If the timer has already run, tellSilence() has closed the progress display itself.
    if (isScheduled(&CCHuntingDialog::tellSilence)) CCProgress::closeProgress();
    unschedule(&CCHuntingDialog::tellSilence);
    // `m_runningLabel` doubles as the sign that the bar is built. Building it twice would also
    // register its listeners twice.
    if (!m_runningLabel) buildBar();
    setHunter(G::huntingCountInfo.hunterId);
    m_leftLabel->setString(to_str(G::huntingCountInfo.left));
    nextRound();
}
// Both the running label and the label for no hunts are created visible. The call of nextRound()
// at the end of loadInfo() then shows the right one.
void CCHuntingDialog::buildBar() {
    m_runningLabel = addLabel(this, game_str("dialog.hunting.text2"), {170, 37}, Straw, AlignLeft, 18);
    m_silverLabel = addNumber("dialog.hunting.text3", 250, G::huntingMoney);
    m_meritLabel = addNumber("dialog.hunting.text4", 395, G::huntingZG);
    m_ordersLabel = addNumber("dialog.hunting.text5", 530, G::huntingJL);
    m_leftLabel = addNumber("dialog.hunting.text6", 630, 0);
    m_noHuntsLabel = addLabel(this, game_str("dialog.hunting.text8"), {400, 240}, Amber, 18);
    await({S_2_C_HUNTING_EXP}, &CCHuntingDialog::showExperience, EachTime);
    // Draws the same hunter again when the data of a general changes, so that the shown level
    // stays current. This is why `m_hunterId` is kept.
    await(
        {S_2_C_UPDATE_GENARALINFO}, [this] { setHunter(m_hunterId); }, EachTime);
}
CCLabelBMFont* CCHuntingDialog::addNumber(const char* key, float x, int32_t value) {
    const CCLabel* caption = addLabel(this, game_str(key), {x, 37}, Straw, AlignLeft, 18);
    auto* number = add(this, make<CCLabelBMFont>(to_str(value), "fonts/arial16.fnt"),
                       {x + caption->getContentSize().width + 5, 35});
    number->setAnchorPoint(LeftMiddle);
    number->setScale(1.1f);
    return number;
}
void CCHuntingDialog::updateBenefit() {
    m_silverLabel->setString(to_str(G::huntingMoney));
    m_meritLabel->setString(to_str(G::huntingZG));
    m_ordersLabel->setString(to_str(G::huntingJL));
}

// Replaces the portrait and the texts beside it. An id that belongs to none of the player's
// generals, such as that of a hunter not yet chosen, gives an empty picture and hides the level
// lines. That picture also becomes `m_hunter`, so a touch on it still opens the choice.
void CCHuntingDialog::setHunter(uint32_t generalId) {
    m_hunterId = generalId;
    discard(m_hunter);
    auto* general = ownGeneral(generalId);
    m_hunterLevel->setVisible(general);
    m_hunterLimit->setVisible(general);
    if (!general) {
        m_hunter = addSpriteFrame(this, "c295_1.png", {55, 40});
        m_hunterName->setString(game_str("dialog.hunting.text31"));
        return m_hunterName->setColor({255, 255, 51});
    }
    const CCXMLData info = CCDataTools::getGeneralInfo(int(generalId));
    m_hunter = add(this, makeIcon(info), {75, 60});
    m_hunter->setScale(0.7f);
    m_hunterName->setString(info.text("name"));
    m_hunterName->setColor(colorOfQuality(info));
    m_hunterLevel->setString(game_str("dialog.hunting.text32", general->level));
    m_hunterLimit->setString(game_str("dialog.hunting.text33", "", general->reincarnationLevel));
}
// The portrait changes only after the server answers, and shows the id from G instead of the one
// that was clicked.
void CCHuntingDialog::chooseHunter(int generalId, int) {
    request(
        Packet_C2S_HuntingSelectHunter{uint32_t(generalId)}, {S_2_C_HUNTING_SELECT_HUNTER},
        [this] { setHunter(G::huntinghunterid); }, Quietly);
}
void CCHuntingDialog::showExperience() {
    const auto& [generalId, exp] = G::huntingExp;
    if (const CCXMLData general = CCDataTools::getGeneralInfo(int(generalId))) {
        const std::string name = general.text("name");
        // Without any experience gained, the message uses other words around the name and leaves
        // out the number.
        toast(exp > 0 ? name + game_str("dialog.hunting.text10") + to_str(exp) + game_str("dialog.hunting.text11")
                      : game_str("dialog.hunting.text12") + name + game_str("dialog.hunting.text13"),
              Leaf, {400, 380});
    }
    setHunter(generalId);
}

// During a hunt, a touch that hits no button shoots.
bool CCHuntingDialog::ccTouchBegan(CCTouch* touch) {
    // The field comes first, so the hunter can't be changed while a hunt is running.
    if (m_field) {
        m_field->shoot(convertToNodeSpace(touch->getLocation()));
    } else if (m_hunter && liesOn(m_hunter, touch->getLocation())) {
        Notifications::shared().post(Notifications::TapTaken);
        addToScene(make<CCAthleticsChooseDialog>(CCAthleticsChooseDialog::Once,
                                                 Callback<int, int>(this, &CCHuntingDialog::chooseHunter)),
                   100);
    }
    return true;
}

void CCHuntingDialog::OnClick(int mode) {
    // A normal hunt costs nothing, so it starts without a question.
    if (mode == NormalHunt) return start(mode);
    // A fast hunt is free from level 110 or from VIP level 2.
    const bool isFree = mode == FastHunt && (G::mainLevel() > 109 || G::charInfo.vipLevel > 1);
    // The triple hunt gets the discount for patrols, not the one for hunts.
    const auto price = [mode, isFree] {
        return isFree               ? 0
               : mode == FastHunt   ? G::s_getDiscountedValue(Discount::Hunt, 10)
               : mode == DoubleHunt ? G::s_getDiscountedValue(Discount::Hunt, 30)
                                    : G::s_getDiscountedValue(Discount::Patrol, 60);
    };
    const auto agreed = [this, mode, price] {
        // A free hunt has the price 0 and so passes this check even without gold.
        if (int64_t(G::charInfo.gold) >= price())
            start(mode);
        else
            tell(game_str("dialog.hunting.text24"), OneLine, 60);
    };
    // Passes OnClick() along with the price, so that the same question can be asked again from the
    // start with a new price.
    CCOKDialog* box = ask(agreed, 60)->whilePriced(price, [this, mode] { OnClick(mode); });
    if (mode != FastHunt)
        box->buyNoticeExt(mode == DoubleHunt ? "dialog.hunting.text25" : "dialog.hunting.text28",
                          "dialog.hunting.text26", price());
    else if (isFree)
        box->setStr(game_str("dialog.hunting.text30"));
    else
        box->buyNotice("dialog.hunting.text22", price());
    if (mode == FastHunt) box->OkNoticeExt1("dialog.hunting.text29");
}
void CCHuntingDialog::start(int mode) {
    refill();
    // Counts the hunt at once instead of waiting for the answer. If an earlier start is still
    // unanswered, it has already been counted: with 3 left, the first try shows 2, and a second
    // try after a silence leaves it at 2. The check must come before the new request, which would
    // itself count as asking.
    if (!isAsking(S_2_C_HUNTING_START)) m_leftLabel->setString(to_str(--G::huntingCountInfo.left));
    m_startMenu->setVisible(false);
    scheduleOnce(&CCHuntingDialog::tellSilence, Patience);
    request(Packet_C2S_HuntingStart{uint8_t(mode)}, oneOf({S_2_C_HUNTING_START, S_2_C_HUNTING_FINISH}),
            &CCHuntingDialog::answered, Quietly);
}
// After the request for a normal hunt, the server answers with the animals to shoot. The other kinds of hunts are over
// at once, so it answers with their rewards.
void CCHuntingDialog::answered() {
    unschedule(&CCHuntingDialog::tellSilence);
    // The same callback serves both messages, so the marks tell which one has arrived.
    if (takeMark(S_2_C_HUNTING_START))
        begin();
    else if (takeMark(S_2_C_HUNTING_FINISH))
        showResult();
}
void CCHuntingDialog::refill() {
    m_points = FullPoints;
    m_pointsLabel->setString(to_str(m_points));
}
void CCHuntingDialog::begin() {
    // If an earlier hunt is still running, its field stays open. The new animals have already replaced those that were
    // still to come.
    if (m_field) return;
    // A late answer can open a hunt after another one has used up the points. With 0 points,
    // reduceJS() would return at once and this hunt would never end.
    refill();
    m_field = add(this, make<CCHuntingAnimalLayer>(this));
    m_runningLabel->setVisible(true);
    // If the answer comes after tellSilence(), the start buttons are visible again and must be
    // hidden.
    m_startMenu->setVisible(false);
    m_noHuntsLabel->setVisible(false);
}
void CCHuntingDialog::showResult() {
    // The bar shows the running totals, while the toast names the rewards of this hunt alone.
    updateBenefit();
    const auto& [silver, merit, orders] = G::huntingFinished;
    toast(game_str("dialog.hunting.text18") + to_str(silver) + game_str("dialog.hunting.text19") + "," + to_str(merit) +
              game_str("dialog.hunting.text20") + "," + to_str(orders) + game_str("dialog.hunting.text21"),
          Amber, {400, 380});
    scheduleOnce(&CCHuntingDialog::nextRound, 2);
}

void CCHuntingDialog::reduceJS(int points) {
    if (m_points == 0) return;  // the hunt is already ending
    // The points stop at 0, so an animal with 10 hit points that escapes when 3 points are left
    // takes just those 3.
    m_points = std::max(0, m_points - points);
    m_pointsLabel->setString(to_str(m_points));
    updateBenefit();
    if (m_points > 0) return;
    // Stops new animals, but those on the field go on for three seconds and can still be shot for
    // their rewards. The field can't be discarded here, because this call may come from its own
    // shoot() or from one of its animals.
    m_field->unscheduleAll();
    when([end = Clock::steady() + 3] { return Clock::steady() >= end; }, &CCHuntingDialog::reduceEnd);
}
void CCHuntingDialog::reduceEnd() {
    // The field must go first, since nextRound() returns while it is still there.
    discard(m_field);
    toast(game_str("dialog.hunting.text14"), Leaf);
    updateBenefit();
    nextRound();
}
// Needs the labels from buildBar(). During a running hunt it does nothing, so a count message or a
// late timer can't bring up the start buttons.
void CCHuntingDialog::nextRound(float) {
    if (m_field) return;
    const bool isOneLeft = G::huntingCountInfo.left > 0;
    m_startMenu->setVisible(isOneLeft);
    m_noHuntsLabel->setVisible(!isOneLeft);
    m_runningLabel->setVisible(false);
}

void CCHuntingDialog::menuCloseCallback(CCObject*) {
    // Leaving in the middle of a hunt needs a confirmation. At other times the dialog closes at
    // once.
    if (m_field)
        ask([this] { removeFromParent(); }, 60)->setStr(game_str("dialog.hunting.text9"));
    else
        removeFromParent();
}
