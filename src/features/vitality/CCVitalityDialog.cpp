// Shows the daily activities, and the chests for their points. Also checks the player in, and shows the gifts for that.
#include "config/lookups/entries.h"
#include "config/lookups/progress.h"
#include "config/numberedKey.h"
#include "net/messages/daily_tasks.h"
#include "net/messages/events.h"
#include "net/messages/goal_rewards.h"
#include "state/event_states.h"
#include "state/rewards.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCNoticeLayer.h"
#include "ui/Numbers.h"
#include "ui/ScrollPage.h"

using namespace Protocol;

// Draws the state in G::vitalityInfo, which the server's message fills. Each message runs
// showActivities, showScore and showDays. When the player takes a gift, the dialog sends the
// request, sets the gift's bit in that state itself and draws the chests again, without waiting
// for an answer.
class CCVitalityDialog : public CCDialogBase1 {
public:
    CCVitalityDialog();

private:
    void loadRes();
    void addPanels();
    void addScorePanel();
    void addDayPanel();
    void showActivities();
    void showScore();
    void showDays();
    void takeScoreReward(int place);
    void takeDayReward(int place);
    void announce(const CCXMLData& gift, bool isOfDay);
    void upDateRewardInfo(const CCXMLData& gift);
    void cleanRewardPanel();
    // The bar doubles as the flag: addScorePanel creates it hidden, and showScore makes it
    // visible. m_bar is null before the first addPanels, so don't call this earlier.
    bool isLoaded() const { return m_bar->isVisible(); }  // false until the server has sent the points
    // A touch that reaches the dialog closes the preview of a gift. Returning true claims the
    // touch.
    bool ccTouchBegan(CCTouch*) override { return cleanRewardPanel(), true; }

    struct Chest {
        CCMenuItemSprite* button;
        CCLabel* caption;
        CCSprite* picture = nullptr;  // only for day chests; score chests change the look of their button
    };
    // A chest's index is also its bit in the masks of taken rewards, and one less than the number
    // of its gift in the configuration.
    std::vector<Chest> m_scoreChests, m_dayChests;
    // m_panels owns both chest panels and the activities, so discarding it removes them together.
    // m_preview is a child of the dialog itself and survives that.
    CCNode *m_panels = nullptr, *m_activityPanel = nullptr, *m_preview = nullptr, *m_highlight = nullptr;
    CCLabelBMFont* m_score = nullptr;
    CCSprite* m_bar = nullptr;
    CCNoticeLayer* m_notices = nullptr;
};

static const DialogTab<CCVitalityDialog> NAMELESS{Tab::Vitality};
static constexpr const char *OpenChest = "c359_1.png", *TakenChest = "c359_2.png", *ShutChest = "c359_3.png";

// loadRes is the callback for these pictures, because the panels use them. The range 859-861
// covers a859, a860 and a861.
CCVitalityDialog::CCVitalityDialog() {
    buildWith({"UI/a/a{858,858_1,859-861,861_1,861_2}.png"}, {this, &CCVitalityDialog::loadRes}, [] {});
}
// Loads the player's points and gifts, and loads them again when a new day begins. On the new day, it also builds the
// panels again, because `showScore` and `showDays` can open chests, but not close them.
void CCVitalityDialog::loadRes() {
    addPanels();
    m_notices = add(this, make<CCNoticeLayer>(), {}, 1);
    const auto show = [this] {
        // On the first message the panels are still fresh, and isLoaded is false until showScore
        // has run. On later messages this builds them again, which also removes the old list of
        // activities; showActivities would otherwise put a second one over it.
        if (isLoaded()) addPanels();
        showActivities(), showScore(), showDays();
    };
    request(Packet_C2S_LoadVitality(), {S_2_C_VITALITY_INFO}, show, EachTime);
}
void CCVitalityDialog::addPanels() {
    discard(m_panels);
    m_panels = add(this, make<CCNode>());
    // The buttons, labels and highlight went with the old panels, so drop the pointers to them.
    // showDays would otherwise discard a highlight that no longer exists.
    m_scoreChests.clear();
    m_dayChests.clear();
    m_highlight = nullptr;
    static constexpr Caption columns[] = {{"dialog.active.title1", {81, 403}, {17, 121, 89}, AlignCentre, 18},
                                          {"dialog.active.title2", {305, 403}, {17, 121, 89}, AlignCentre, 18},
                                          {"dialog.active.title3", {394, 403}, {17, 121, 89}, AlignCentre, 18}};
    m_activityPanel = addSprite(m_panels, "UI/a/a861.png", {12, 10}, BottomLeft);
    addCaptions(m_activityPanel, columns);
    addScorePanel();
    addDayPanel();
}

void CCVitalityDialog::showActivities() {
    std::vector<CCXMLData> deeds = CCDataTools::getVitalityItems();
    // Hide the activities for which the player's level is too low, before the height of the list
    // is computed from their number.
    std::erase_if(deeds, [](const CCXMLData& deed) { return deed.number("needLevel") > G::mainLevel(); });
    // Each row takes 35, with 35 to spare: ten activities give a height of 385, which scrolls in a
    // view of 250.
    auto* list = make<ScrollPage>(CCRect{27, 145, 415, 250}, CCSize{0, 35 * float(deeds.size()) + 35});
    m_activityPanel->addChild(list);
    float y = list->height() - 20;
    for (const CCXMLData& deed : deeds) {
        CCSprite* row = addSprite(list->page(), "UI/a/a861_2.png", {205, y});
        const float line = middle(row).y;
        // An activity that is missing from the map hasn't been begun and counts as done 0 times.
        const auto progress = G::vitalityOnDo.find(deed.number("ident"));
        const bool isBegun = progress != G::vitalityOnDo.end();
        const int times = isBegun ? progress->second->timesDone : 0;
        const bool isDone = isBegun && times >= deed.number("total");
        const ccColor3B color = isDone ? ccColor3B{93, 255, 95} : isBegun ? ccColor3B{253, 229, 155} : White;
        addLabel(row, deed.text("name"), {15, line}, color, AlignLeft, 14);
        std::string gain = "+";
        // Points take precedence. Only an activity without them shows its other reward, with name
        // and number.
        if (deed.number("credit"))
            gain += deed.text("credit");
        else if (const CCXMLData kind = CCDataTools::getRewardInfo(deed.number("rewardType")))
            gain += CCDataTools::counted(deed.number("rewardNum"), kind.text("name"));
        addLabel(row, gain, {285, line}, {255, 255, 102}, 14);
        if (isDone)
            addSpriteFrame(row, "d470.png", {375, line});
        else
            addLabel(row, outOf(times, deed.number("total")), {375, line}, White, 14);
        y -= 35;
    }
}

// Points and their chests

void CCVitalityDialog::addScorePanel() {
    CCSprite* panel = addSprite(m_panels, "UI/a/a860.png", {12, 10}, BottomLeft);
    addLabel(panel, game_str("dialog.active.text1"), {30, 130}, {218, 227, 0}, AlignLeft, 18);
    m_score = addNumber(panel, {180, 130}, LeftMiddle, {247, 199, 70});
    m_score->setScale(1.2f);
    addSpriteFrame(panel, "b53_1.png", {38, 30}, LeftMiddle);
    m_bar = addSpriteFrame(panel, "b53_2.png", {40, 33}, LeftMiddle);
    m_bar->setVisible(false);
    CCMenu* menu = add(panel, make<MyMenu>(), {}, 1);
    for (int i = 0; i < 6; ++i) {
        const float x = 48 + 70 * float(i);
        // The keys aren't consecutive: chests 0 to 4 use text3 to text7, chest 5 uses text20.
        const std::string caption = game_str(numberedKey("dialog.active.text%d", i < 5 ? i + 3 : 20));
        auto* button =
            addTextBtn(menu, {i + 1, {ShutChest, ShutChest}, "", {x, 40}}, [this, i] { takeScoreReward(i); });
        button->setScale(0.9f);
        m_scoreChests.push_back({button, addLabel(panel, caption, {x, 88}, {179, 179, 179}, 14)});
    }
}
void CCVitalityDialog::showScore() {
    const auto& own = G::vitalityInfo;
    m_score->setString(to_str(own.score));
    // Runs once for each set of panels, because a new score comes with a message, and that builds
    // the panels again.
    if (!isLoaded()) {
        m_bar->setVisible(true);
        // The bar starts at 20 points and is full at 120: a score of 70 gives 50, so half the
        // width, and 20 or less gives none.
        m_bar->setShownWidth(m_bar->getContentSize().width * std::clamp(float(own.score) - 20, 0.f, 100.f) / 100);
    }
    for (int i = 0; i < std::ssize(m_scoreChests); ++i) {
        const Chest& chest = m_scoreChests[size_t(i)];
        // Bit i belongs to chest i: a mask of 5, binary 101, means that chests 0 and 2 are taken.
        const bool isTaken = own.scoreRewardsTaken >> i & 1;
        const CCXMLData gift = CCDataTools::getVitalityScoreReward(i + 1);
        // The chest keeps the shut look from addScorePanel if the points don't suffice or the
        // configuration has no gift for it.
        if (!isTaken && (!gift || int64_t(own.score) < gift.number("credit"))) continue;
        // Change both looks, or the button would show the shut chest again while it is pressed.
        for (const auto look : {CCMenuItemSprite::Normal, CCMenuItemSprite::Selected})
            chest.button->setLook(look, makeSprite(isTaken ? TakenChest : OpenChest));
        // Taking a gift must also turn the button back to 0, because it was rotated when the chest
        // opened.
        chest.button->setRotation(isTaken ? 0 : -90);
        if (!isTaken) continue;
        chest.caption->setString(game_str("dialog.active.text2"));
        chest.caption->setColor({89, 255, 89});
    }
}
// A tap on a chest that can't be opened yet previews its contents; otherwise it takes the gift.
// Before the points have arrived, or when the gift is already taken, it does nothing.
void CCVitalityDialog::takeScoreReward(int place) {
    auto& own = G::vitalityInfo;
    const CCXMLData gift = CCDataTools::getVitalityScoreReward(place + 1);
    if (!isLoaded() || !gift || own.scoreRewardsTaken >> place & 1) return;
    if (int64_t(own.score) < gift.number("credit")) return upDateRewardInfo(gift);
    // The server learns which chest is meant from the points that it needs, not from its place.
    send(Packet_C2S_TakeVitalityReward{uint32_t(gift.number("credit"))});
    // Set the bit before showScore, which draws the chest from it. It also stops a second tap from
    // sending the request again.
    own.scoreRewardsTaken |= 1u << place;
    showScore();
    announce(gift, false);
}

// Days and their gifts

void CCVitalityDialog::addDayPanel() {
    CCSprite* panel = addSprite(m_panels, "UI/a/a861_1.png", {457, 10}, BottomLeft);
    addSprite(panel, "UI/a/a859.png", {}, BottomLeft);
    addLabel(panel, game_str("dialog.active.text21"), {144, 43}, {174, 235, 214});
    addLabel(panel, game_str("dialog.active.text8"), {105, 405}, Yellow, 18);
    CCMenu* menu = add(panel, make<MyMenu>());
    for (int i = 0; i < 7; ++i) {
        // Three chests to a row: chest 4 is in column 1 of row 1, at {163, 235}, and chest 6
        // starts the third row at {57, 135}.
        const CCPoint at{57 + 106 * float(i % 3), 335 - 100 * float(i / 3)};
        auto* button = addTextBtn(menu, {i + 1, {"UI/a/a858.png", nullptr}, "", at}, [this, i] { takeDayReward(i); });
        // Days 1 to 5 use text10 to text14, days 6 and 7 use text18 and text19.
        const std::string caption = game_str(numberedKey("dialog.active.text%d", i < 5 ? i + 10 : i + 13));
        m_dayChests.push_back(
            {button, addLabel(button, caption, {53, 85}), addSpriteFrame(button, ShutChest, {53.5f, 32}, Middle, 1)});
        button->reorderChild(m_dayChests.back().caption, 1);
    }
}
void CCVitalityDialog::showDays() {
    auto& own = G::vitalityInfo;
    // Checks the player in without a tap. Clearing canCheckIn keeps the next showDays, for example
    // after taking a gift, from doing it again. The day is counted here at once, so that its chest
    // can open in the loop below.
    if (own.canCheckIn == 1) {
        own.canCheckIn = 0;
        ++own.daysCheckedIn;
        send(Packet_C2S_Checkin());
    }
    // The highlight may have to move to another chest. The loop needs m_highlight to be null,
    // because it then marks the first chest that is open and not taken.
    discard(m_highlight);
    for (int i = 0; i < std::ssize(m_dayChests); ++i) {
        const auto& [button, caption, picture] = m_dayChests[size_t(i)];
        const bool isTaken = own.dayRewardsTaken >> i & 1;
        const CCXMLData gift = CCDataTools::getVitalityDayReward(i + 1);
        // With 3 days checked in, a gift for 5 days stays shut and its caption grey.
        if (!isTaken && (!gift || int64_t(own.daysCheckedIn) < gift.number("days"))) {
            caption->setColor({205, 205, 205});
            continue;
        }
        if (auto* frame = SpriteFrameCache::shared().find(isTaken ? TakenChest : OpenChest))
            picture->setDisplayFrame(frame);
        picture->setRotation(isTaken ? 0 : -90);
        caption->setColor(isTaken ? ccColor3B{127, 248, 239} : ccColor3B{244, 241, 162});
        // If day 1 is taken and days 2 and 3 are open, the highlight goes to day 2.
        if (isTaken)
            caption->setString(game_str("dialog.active.text2"));
        else if (!m_highlight)
            m_highlight = addSprite(button, "UI/a/a858_1.png", middle(button));
    }
}
// Works like takeScoreReward, but with days instead of points. showDays then also moves the
// highlight on to the next open chest.
void CCVitalityDialog::takeDayReward(int place) {
    auto& own = G::vitalityInfo;
    const CCXMLData gift = CCDataTools::getVitalityDayReward(place + 1);
    if (!isLoaded() || !gift || own.dayRewardsTaken >> place & 1) return;
    if (int64_t(own.daysCheckedIn) < gift.number("days")) return upDateRewardInfo(gift);
    send(Packet_C2S_TakeCheckinReward{uint32_t(gift.number("days"))});
    own.dayRewardsTaken |= 1u << place;
    showDays();
    announce(gift, true);
}

// Contents of a chest

void CCVitalityDialog::announce(const CCXMLData& gift, bool isOfDay) {
    constexpr int blessing = 23;
    constexpr CCPoint at{400, 240};
    // The player may have been looking at another chest's preview, which would stay under the
    // notices.
    cleanRewardPanel();
    for (const CCXMLData& reward : gift.children("Reward")) {
        const int type = reward.number("costType"), value = reward.number("value");
        // The order of the cases matters. Merit from a day chest gets its amount from
        // getBuildRewardValue, while merit from a score chest falls through to the next case and
        // is shown as configured. A blessing has a message only for the values 7 and 8.
        if (type == Reward::Merit && isOfDay)
            m_notices->showReward(type, CCDataTools::getBuildRewardValue(type, int(Reward::of(reward).count)), at);
        else if (type != blessing)
            m_notices->showReward(reward, at);
        else if (value == 7 || value == 8)
            m_notices->showMsg(value == 7 ? "dialog.active.text16" : "dialog.active.text17", "0x33cc00", at);
    }
}
// Stretches a picture in nine pieces, so that its rim keeps its thickness.
static void addStretchedWithinRim(CCNode* parent, CCTexture* picture, CCSize size) {
    static constexpr float rim = 3;
    // Gives the start and length of the first rim, the middle or the second rim along one side. A
    // length of 100 gives {0, 3}, {3, 94} and {97, 3}. Lengths must exceed 6, or nothing is left
    // for the middle.
    const auto band = [](int place, float length) {
        return place == 1 ? std::pair{rim, length - 2 * rim} : std::pair{place ? length - rim : 0, rim};
    };
    for (int piece = 0; piece < 9; ++piece) {
        const auto [left, width] = band(piece % 3, picture->size().width);
        const auto [top, height] = band(piece / 3, picture->size().height);
        const auto [x, across] = band(piece % 3, size.width);
        // The texture counts rows from the top, but positions count from the bottom, so the rows
        // are swapped: piece 0 is the picture's upper left corner and goes to the top.
        const auto [y, up] = band(2 - piece / 3, size.height);
        CCSprite* sprite = add(parent, make<CCSprite>(picture), {x, y});
        sprite->setTextureRect({left, top, width, height});
        sprite->setAnchorPoint(BottomLeft);
        // Corners get a scale of 1. The middle of a side that grows from 100 to 194 is stretched
        // from 94 to 188, so by 2.
        sprite->setScale(across / width, up / height);
    }
}
void CCVitalityDialog::upDateRewardInfo(const CCXMLData& gift) {
    cleanRewardPanel();
    const std::vector<CCXMLData> rewards = gift.children("Reward");
    if (rewards.empty()) return;
    // This sprite only supplies the width and the texture, and isn't added to the dialog.
    const CCSprite* plate = makeSprite("UI/a/a23.png");
    const CCSize size{plate->getContentSize().width - 80, 25 * float(rewards.size())};
    // Centres the preview on {290, 240}, whatever its size.
    m_preview = add(this, make<CCNode>(), {290 - size.width / 2, 240 - size.height / 2}, 1);
    if (plate->getTexture()) addStretchedWithinRim(m_preview, plate->getTexture(), size);
    // The lines start 15 below the top and are 23 apart: two rewards give a height of 50 and lines
    // at 35 and 12.
    float y = size.height - 15;
    for (const CCXMLData& reward : rewards) {
        addLabel(m_preview, Reward::of(reward).caption(), {68, y}, {251, 255, 160}, 20);
        y -= 23;
    }
}
// Runs before a new preview or notice and on touches, so at most one preview is open at a time.
void CCVitalityDialog::cleanRewardPanel() { discard(m_preview); }
