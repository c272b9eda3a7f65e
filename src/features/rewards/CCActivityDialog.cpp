// Shows the event that the game's tables describe: which actions bring higher rewards, and the gifts for players who
// own enough of something.
#include <cfloat>

#include "config/lookups/activities.h"
#include "config/lookups/types.h"
#include "net/messages/goal_rewards.h"
#include "state/activities.h"
#include "state/CCDataUitls.h"
#include "state/presentation.h"
#include "state/rewards.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCSuspensionLayer.h"
#include "ui/FetchedPictures.h"
#include "ui/RewardIcon.h"
#include "ui/ScrollPage.h"

using namespace Protocol;

// UpdateData refills the whole dialog from the table entry for G::ActInfo.kind, while loadInfo
// rebuilds only the list. The index of a row in m_rows is also the number of its button and the
// tag of its icon, so m_rows and the list must change together.
class CCActivityDialog : public CCDialogBase1 {
public:
    CCActivityDialog();

private:
    void UpdateData();
    void UpdateTimer(float = 0);
    void loadInfo();
    void OnClick(int row) override;
    void rewardInfoCallback(CCObject* sender);
    int64_t timesTaken(const CCXMLData& row) const;

    CCLabel *m_title, *m_description, *m_doubled, *m_countdown;
    CCNode* m_right;
    // Null until the first loadInfo, which then replaces it on each call.
    ScrollPage* m_list = nullptr;
    // Belongs to m_list and is replaced along with it.
    MyTouchEventMenu* m_icons = nullptr;
    std::vector<CCXMLData> m_rows;
};

static const DialogTab<CCActivityDialog> NAMELESS{Tab::Events};

CCActivityDialog::CCActivityDialog() {
    CCNode* left = add(this, make<CCNode>(), {15, 15}, 1);
    addPicture(left, "UI/a/a630.png", {.size = {273, 411}, .at = CCPoint{136.5f, 205.5f}, .placeholder = ""});
    m_title = addLabel(left, "", {136.5f, 401}, Straw, 18);
    m_description = addMultiLineLabel(left, "", {185, 0}, {50, 360}, White, AlignLeft, 20, TopLeft);
    m_doubled = addLabel(left, "", {136.5f, 150}, Amber, 18);
    addPicture(left, "UI/a/a633.png", {.size = {111, 77}, .at = CCPoint{190, 60}, .placeholder = ""});
    m_countdown = addLabel(left, "", {650, 15}, {102, 255, 255}, 18);

    m_right = add(this, make<CCNode>(), {295, 10});
    addPicture(m_right, "UI/a/a631.png", {.size = {492, 422}, .at = CCPoint{246, 211}, .placeholder = ""});
    static constexpr Caption columns[] = {
        {"dialog.activity.activityright.reward.text6", {75, 402}, Sand, AlignCentre, 20},
        {"dialog.activity.activityright.reward.text7", {245, 402}, Sand, AlignCentre, 20},
        {"dialog.activity.activityright.reward.text8", {410, 402}, Sand, AlignCentre, 20}};
    addCaptions(m_right, columns);

    // The first answer fills the dialog before the timer starts. The handler for later messages is
    // added inside this callback, so each further message of this kind runs UpdateData again.
    request(Packet_C2S_LoadPlayerActivityInfo(), {S_2_C_LOAD_PLAYER_ACTIVITY_INFO}, [this] {
        UpdateData();
        schedule(&CCActivityDialog::UpdateTimer, 1);
        await({S_2_C_LOAD_PLAYER_ACTIVITY_INFO}, &CCActivityDialog::UpdateData, EachTime);
    });
}

void CCActivityDialog::UpdateData() {
    constexpr int battles = 4;
    const CCXMLData event = CCDataTools::getBuiltInCfg(G::ActInfo.kind);
    m_title->setString(event.text("name"));
    m_description->setString(event.child("Content").text("TextValue"));
    std::string doubled;
    // Builds one line for each task, such as "A*2" and below it "B*3". Task type 4 takes its name
    // from the game's texts, the others from the table of task types.
    for (const CCXMLData& task : event.children("Double")) {
        const int type = task.number("taskType");
        const std::string name = type == battles ? game_str("dialog.activity.activityright.reward.battle")
                                                 : CCDataTools::getTaskType(type).text("name");
        doubled += (doubled.empty() ? "" : "\n") + name + "*" + to_str(task.number("double"));
    }
    m_doubled->setString(doubled);
    // Must come before loadInfo, which makes one list entry for each of these rows.
    m_rows = event.children("Rank");
    UpdateTimer();
    loadInfo();
}
// Runs each second, and also from UpdateData so that the countdown is there before the first tick.
void CCActivityDialog::UpdateTimer(float) {
    const int64_t left = G::ActInfo.timeLeft.left();
    m_countdown->setString(game_str("dialog.activity.activityleft.remind") + CCDataUitls::getTimeDayStr(int32_t(left)));
}

static Reward rewardOf(const CCXMLData& row) { return Reward::of(row.child("Reward")); }
// Looks for the row's ident in what the server has sent. A gift that is not listed there counts as
// taken 0 times.
int64_t CCActivityDialog::timesTaken(const CCXMLData& row) const {
    for (const auto& [ident, times] : G::ActInfo.taken)
        if (int(ident) == row.number("ident")) return times;
    return 0;
}
void CCActivityDialog::loadInfo() {
    // The offset has to be read before the old list is discarded, so that a rebuild after a claim
    // keeps the player's place. The first time there is no list, and the lowest float stands for
    // its top, because the y offset is smallest there.
    const float scrolled = m_list ? m_list->getContentOffset().y : -FLT_MAX;
    discard(m_list);
    m_list = make<ScrollPage>(CCRect{5, 45, 900, 335}, CCSize{0, 90 * float(m_rows.size())});
    m_list->setContentOffset({0, scrolled});
    m_right->addChild(m_list, 10);
    CCMenu* claims = m_list->addMenu<MyMenu>(1);
    m_icons = m_list->addMenu<MyTouchEventMenu>(1);
    for (int i = 0; i < std::ssize(m_rows); ++i) {
        const CCXMLData& row = m_rows[size_t(i)];
        // Rows are laid out downwards from the top, 90 apart. In a page 360 high, four rows are at
        // 310, 220, 130 and 40.
        const float y = m_list->height() - 50 - 90 * float(i);
        // With a total of 5 and 2 taken, the label shows 3/5. At 0 the button below is disabled.
        const int64_t left = row.number("total") - timesTaken(row);
        const Reward needed = CCDataTools::getRewardIconPathAndNameAndCount(row.number("costType"), row.number("rank"));
        addPicture(m_list->page(), "UI/a/a632.png", {.size = {466, 78}, .at = CCPoint{243, y}, .placeholder = ""});
        addLabel(m_list->page(),
                 game_str("dialog.activity.activityright.reward.text4") + needed.caption() + "\n" + to_str(left) + "/" +
                     to_str(row.number("total")),
                 {90, y}, Sand, 18);
        CCSprite* slot = makeSized("UI/a/a608_10.png", {64, 64});
        const Callback<CCObject*> held{this, &CCActivityDialog::rewardInfoCallback};
        CCNode* frame = add(m_icons, make<CCMenuItemSprite>(slot, nullptr, held), {245, y});
        // rewardInfoCallback reads this tag to find the row.
        frame->setTag(i);
        addRewardIcon(frame, rewardOf(row).icon, middle(frame));
        const Frames frames{"c48_1.png", "c48_2.png", "c47_3.png"};
        addTextBtn(claims, {i, frames, "dialog.activity.activityright.reward.text5", {410, y}, Sand, 20})
            ->setEnabled(left > 0);
    }
}

// The row is copied, not referenced, because a message may replace m_rows before the answer to the
// claim arrives.
void CCActivityDialog::OnClick(int place) {
    const CCXMLData row = m_rows[size_t(place)];
    // "rank" is the amount the player must own, so having exactly that much is enough. If the type
    // has no reward entry, no notice appears, but the claim is still not sent.
    if (row.number("rank") > int64_t(CCDataTools::getCostValueByCostType(row.number("costType")))) {
        if (const CCXMLData lacking = CCDataTools::getRewardInfo(row.number("costType")))
            refuse("dialog.activity.activityright.reward.text9", lacking.text("name"));
        return;
    }
    request(Packet_C2S_DrawActivityReward{uint32_t(row.number("ident"))}, {S_2_C_DRAW_ACTIVITY_REWARD},
            [this, row, before = timesTaken(row)] {
                if (timesTaken(row) > before) toast(game_str("sign.in.activity.text7") + rewardOf(row).caption());
                loadInfo();
            });
}
// Closes the previous tip first, then shows the reward of the touched icon only while the touch
// lasts and only if the point beside the icon is within the list's rectangle, which leaves out
// rows that are scrolled away.
void CCActivityDialog::rewardInfoCallback(CCObject* sender) {
    auto* tip = CCSuspensionLayer::sharedLayer();
    tip->closeSuspensionMsg();
    const auto* icon = static_cast<CCNode*>(sender);
    const CCPoint beside = m_icons->convertToScreen(icon->getPosition() + CCPoint{icon->getContentSize().width, 0});
    if (m_icons->getIsTouchBegin() && CCRect{m_list->getPosition(), m_list->getViewSize()}.contains(beside))
        tip->showSuspensionMsg(rewardOf(m_rows[size_t(icon->getTag())]).caption(), beside, true);
}
