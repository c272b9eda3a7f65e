/*
 * Runs one lucky draw as a box or as a wheel, depending on isBox(). The constructor names the
 * images and hands build() over as a callback; build() creates the widgets and ends with load().
 * readDescription() then turns the description into m_rewards and the pictures on the wheel or the
 * panel, while requestDraw() stores the winning slot that announce() looks up in m_rewards. The
 * dates, chest rows and costs live in G, where the rules dialog reads the dates and rows.
 */
#include "features/lucky_draws/LucyDialDialog.h"

#include <algorithm>

#include "config/CCDataTools.h"
#include "engine/CCAction.h"
#include "features/lucky_draws/TransDialog.h"
#include "net/Handlers.h"
#include "net/messages/activities.h"
#include "net/Until.h"
#include "state/event_details.h"
#include "state/event_states.h"
#include "state/events.h"
#include "state/lucky_draws.h"
#include "state/presentation.h"
#include "state/serverSettings.h"

using namespace Protocol;

static const Opens<LucyDialDialog> NAMELESS;
static const Until NAMELESS(AnotherRole, G::spinStartTime, G::spinEndTime, G::spinReward, G::spinExpendNum,
                            G::spinPayNum, G::s_isAutoOpenBox, G::s_isAutoOpenSevenBox);

// Reads the description of the event. Returns the chests for players who have bought enough gold.
static std::vector<std::vector<std::string>> readDial(int64_t startTime, int64_t endTime, const std::string& text) {
    // The results go to G, except for the pay_num rows. These are returned, so that
    // readDescription() can first see which kinds of chests exist and then merge the rows.
    G::spinStartTime = startTime;
    G::spinEndTime = endTime;
    auto members = CCDataTools::parseJson(text);
    const auto rowsOf = [&](const char* name) {
        std::vector<std::vector<std::string>> rows;
        // Each row is one string with commas: "3,500" becomes {"3", "500"}. An empty member gives
        // no rows.
        for (const std::string& row : members[name]) rows.push_back(CCDataTools::mySplit(row, ','));
        return rows;
    };
    G::spinReward = rowsOf("reward");
    G::spinExpendNum = rowsOf("expend_num");
    G::costlimit = numberAt(members["costlimit"], 0);
    G::costgolden = numberAt(members["cost_golden"], 0);
    G::costgoldenincrease = numberAt(members["cost_golden_increase"], 0);
    return rowsOf("pay_num");
}
static void activity_rotary_info(const Packet_S2C_ActivityRotaryInfo& info) {
    // Stores the description in G without needing an open dialog. The returned rows aren't used
    // here.
    readDial(info.startTime, info.endTime, info.text);
}
static const Handlers NAMELESS{take<activity_rotary_info>(S_2_C_ACTIVITY_ROTARY_DRAW_INFO)};

LucyDialDialog::LucyDialDialog()
    : DrawDialog(
          {G::g_activitySpinWin.type, G::spinRotaryDrawLoad, S_2_C_ACTIVITY_ROTARY_DRAW_LOAD, G::s_isAutoOpenBox}) {
    m_spreadsChests = false;
    if (isBox())
        buildWith({"Image/Activity/QT080_{1-3}.plist", "UI/a/a{468,471}.png"}, [this] { build(); });
    else
        buildWith({"Image/Activity/spinwin/spinwin.plist", "UI/a/a{469,468,471}.png"}, [this] { build(); });
}
void LucyDialDialog::build() {
    addCommon("UI/a/a468.png",
              {"lucydial.buybox", "c76_1.png", {500, 360}, isBox() ? CCPoint{325, 382} : CCPoint{145, 155}, 400});
    // The callback reads m_mode when the button is pressed. While build() runs, readDescription()
    // hasn't set the mode yet.
    CCMenuItemSprite* rules =
        addTextBtn(m_menu, {0, "c63", "lucydial.shuoming", isBox() ? CCPoint{490, 412} : CCPoint{386, 155}, White, 20},
                   [this] { addToScene(make<TransDialog>(m_mode == Paid), 56); });
    m_talk = make<TalkList>(CCPoint{430, 150}, 6);
    addChild(m_talk, 100);
    if (isBox()) {
        // Both looks are flattened to 80% of their height, so that the button keeps its shape
        // while pressed. The label moves down by the same factor to stay in the middle.
        for (const auto look : {CCMenuItemSprite::Normal, CCMenuItemSprite::Selected})
            rules->getLook(look)->setScale(1, 0.8f);
        getTextBtnLabel(rules)->setPosition(middle(rules).x, middle(rules).y * 0.8f);
        addTextBtn(m_menu, {0, "c47", "lucydial.open.box", {280, 190}, White, 20}, [this] { dialBegin(); });
        add(this, make<CCLabel>(game_str("lucydial.openbox.acitivity"), 30.f), {400, 425}, 3)->setColor(Amber);
        addBox(this, {280, 270}, 3);
        // Stays hidden until a touch on the box. showReward() fills it with one small picture and
        // caption for each slot.
        m_rewardPanel = addSprite(this, "UI/a/a144.png", {}, TopLeft, 10);
        m_rewardPanel->setVisible(false);
        addLabel(m_rewardPanel, game_str("lucydial.rand.box.reward"),
                 {middle(m_rewardPanel).x, m_rewardPanel->getContentSize().height - 35}, Green, 20);
    } else {
        m_sheets.emplace_back("Image/Activity/spinwin/spinwin.plist");
        // Only this branch sets m_wheel, and showReward() relies on that to tell the two forms
        // apart.
        m_wheel = addSprite(this, "UI/a/a469.png", {280, 270}, Middle, 3);
        addPointer(m_wheel, "d846.png", "c262");
        addSpriteFrame(m_wheel, "d847.png", middle(m_wheel), Middle, 10);
        addSpriteFrame(this, "d845.png", {400, 425}, Middle, 3);
        // For example, slot 3 uses d848_3_2.png when lit and d848_3_1.png when dark.
        addLights(m_wheel, {132, 131},
                  [](int slot, bool isLit) { return "d848_" + to_str(slot) + (isLit ? "_2.png" : "_1.png"); });
    }
    // Must come last: readDescription() puts pictures on m_wheel or m_rewardPanel, so one of them
    // has to exist by then.
    load(WithIndicator);
}

// The description can also arrive in a message that only this draw uses.
bool LucyDialDialog::isDescribed() const {
    return DrawDialog::isDescribed() || G::s2c_msg[S_2_C_ACTIVITY_ROTARY_DRAW_INFO];
}
void LucyDialDialog::readDescription() {
    // Clears the flag, so that isDescribed() doesn't count the same message again. If only that
    // message came, activity_rotary_info() has already filled G and the parsing below is skipped.
    G::s2c_msg[S_2_C_ACTIVITY_ROTARY_DRAW_INFO] = false;
    if (DrawDialog::isDescribed()) {
        const auto paid = readDial(G::activityInfo.startTime, G::activityInfo.endTime, G::activityInfo.text.str());
        // Combines two flags: rows in expend_num give Spent, rows in pay_num give Paid, and both
        // can be set at once. This has to happen before the next line, which appends the paid rows
        // to G::spinExpendNum and so makes it useless for telling the kinds apart.
        m_mode = Mode((G::spinExpendNum.empty() ? 0 : Spent) | (paid.empty() ? 0 : Paid));
        G::spinExpendNum.insert(G::spinExpendNum.end(), paid.begin(), paid.end());
    }
    G::saveReword.clear();
    for (const auto& row : G::spinReward) {
        const int type = numberAt(row, 0);
        // Silver and merit are given per level: a row with the amount 1000 is worth 40000 at level
        // 40. Other types keep the amount of the row.
        const bool grows = type == Reward::Silver || type == Reward::Merit;
        const int64_t value = int64_t(numberAt(row, 1)) * (grows ? G::mainLevel() : 1);
        const Reward reward = CCDataTools::getRewardIconPathAndNameAndCount(type, int(value));
        // The size before push_back() is the slot of this reward, so the order of these lines
        // matters. Rewards beyond Slots get no picture, because itemPosition has no place for
        // them.
        if (m_rewards.size() < Slots) showReward(m_rewards.size(), reward);
        G::saveReword.push_back(reward);
        m_rewards.push_back(reward);
    }
}
void LucyDialDialog::showReward(size_t slot, const Reward& reward) {
    // Places in the wheel's own coordinates, clockwise from the right edge.
    static constexpr CCPoint itemPosition[Slots] = {{218, 130}, {200, 82}, {158, 50},  {108, 50},  {67, 82},
                                                    {47, 130},  {62, 180}, {106, 215}, {161, 215}, {204, 180}};
    if (m_wheel) {
        addPicture(m_wheel, reward.icon, {.scale = 0.25f, .at = itemPosition[slot], .z = 4});
        return;
    }
    // Two columns, filled row by row. Slot 3 is in column 1 and row 1, so it lands at {135, 155}.
    const CCPoint at{25 + 110 * float(slot % 2), 200 - 45 * float(slot / 2)};
    addPicture(m_rewardPanel, reward.icon, {.size = {30, 30}, .at = at});
    addLabel(m_rewardPanel, reward.caption(), at + CCPoint{20, 0}, White, AlignLeft, 14);
}
void LucyDialDialog::showCounters() {
    G::isHaveRewardSpinBox = false;
    DrawDialog::showCounters();
}

void LucyDialDialog::requestDraw() {
    // Runs when the reply arrives. The slot is copied to m_slotWon, so announce() doesn't depend
    // on G::spinRotaryDraw still holding this reply later.
    const auto drawn = [this] {
        takeBox();
        m_slotWon = G::spinRotaryDraw.slot;
        isBox() ? openBox() : turnTo(m_slotWon);
    };
    request(Packet_C2S_ActivityRotaryDraw{m_draw.activity}, {S_2_C_ACTIVITY_ROTARY_DRAW}, drawn, Quietly);
}
void LucyDialDialog::announce() {
    // The slot comes from the server. If it has no reward here, nothing is announced.
    if (m_slotWon >= m_rewards.size()) return;
    const Reward& won = m_rewards[m_slotWon];
    // The box shows no rewards from outside, so the picture of the win appears over it, fades
    // within 2 seconds and removes itself.
    if (isBox() && !won.icon.empty())
        addPicture(this, won.icon, {.scale = 0.8f, .at = CCPoint{280, 270}, .z = 5})
            ->runAction(Do::sequence({Do::fadeOut(2), Do::remove()}));
    toast(winText(won));
    addWin(won);
}

// A touch on the box shows its possible rewards.
bool LucyDialDialog::ccTouchBegan(CCTouch* touch) {
    // Without a box there is no reward panel either, so this check protects both pointers.
    // Returning true claims the touch, which is what makes ccTouchEnded() arrive and hide the
    // panel again.
    if (!m_box) return true;
    const CCSize size = m_box->getContentSize();
    // The touch is converted to the box's own coordinates, so the box may be moved or scaled. The
    // top 35 units of its image don't count as a hit.
    m_rewardPanel->setVisible(
        CCRect{0, 0, size.width, size.height - 35}.contains(m_box->convertToNodeSpace(touch->getLocation())));
    m_rewardPanel->setPosition(convertToNodeSpace(touch->getLocation()) + CCPoint{10, 0});
    return true;
}
void LucyDialDialog::ccTouchEnded(CCTouch*) {
    if (m_rewardPanel) m_rewardPanel->setVisible(false);
}
