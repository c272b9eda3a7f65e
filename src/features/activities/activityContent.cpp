// The rules and the time of most events in the activity hub.
#include <set>

#include "app/DebugLog.h"
#include "config/lookups/entries.h"
#include "config/numberedKey.h"
#include "features/activities/Activities.h"
#include "features/activities/ActivityPanel.h"
#include "state/activities.h"
#include "state/CCDataUitls.h"
#include "state/decompose.h"
#include "state/event_details.h"
#include "state/events.h"
#include "state/hub_events.h"
#include "state/legion.h"
#include "state/presentation.h"
#include "ui/TextLines.h"
#include "web/CCReourceManager.h"

using namespace Protocol;
using namespace Activity;

namespace {

// True if `addDates` shows the event's start and end. Most other events show a countdown.
bool showsDates(int type) {
    static constexpr int dated[] = {SpendingWithGift, VipLevel, Exchange, Demotion, Rebuild};
    return std::ranges::count(dated, type) > 0;
}

// Builds its content once, in the constructor. After that, only the countdown changes, so other
// new data appears when the hub makes a new panel.
class activityContent : public ActivityPanel {
public:
    // The event must already have a day, because `m_day` is bound to it before anything else is
    // built.
    activityContent(allActivityDialog& hub, int type, size_t rows)
        : ActivityPanel(type == Announced ? "UI/a/a870.png" : "UI/a/a517.png",
                        type == Announced ? "UI/a/a872.png" : "UI/a/a519.png"),
          m_hub(hub),
          m_day(*G::eventOf(type).day) {
        if (type == Exchange)
            addColumns({"allactivity.exchangegift", "allactivity.exchangeneed", "allactivity.operation"});
        else if (type != Discounts && type != Demotion && type != Rebuild && type != Announced)
            addColumns(RewardColumns);
        describeEvent(type, rows);
        addCountdown(m_frame, {86, 280}, {196, 280}, 21);
        // An event shows either fixed dates or a running countdown. Discounts gets neither here,
        // because `describeEvent` has already added its period.
        if (showsDates(type)) {
            addDates(G::detailsOf(type));
        } else if (type != Discounts) {
            // Fills in the time at once, because the scheduled call comes only after the first
            // interval.
            updateActivityTime(0);
            schedule(&activityContent::updateActivityTime, 0.1f);
        }
    }

private:
    // Works out the remaining time anew from the server's clock on each call and ignores the
    // elapsed time passed in. Late or dropped frames therefore can't make the countdown drift.
    void updateActivityTime(float) { showRemainTime(m_day.endTime - CCDataUitls::serverTime()); }
    // Turns the label `m_days` into a caption for the dates, since these events have no countdown
    // to show in it.
    void addDates(const Packet_S2C_ActivityInfo& info) {
        m_days->setString(game_str("allactivity.chargetime"));
        m_days->setColor(Amber);
        const std::string dates = CCDataUitls::getTimeYearStr(int32_t(info.startTime)) + game_str("allactivity.to") +
                                  CCDataUitls::getTimeYearStr(int32_t(info.endTime));
        // The dates start where the caption ends, because its width depends on the text. A caption
        // 60 wide puts them at x 146.
        addLabel(m_frame, dates, {86 + m_days->getContentSize().width, 280}, Sand, AlignLeft, 21)->setScale(0.8f);
    }

    // Adds one block of text that wraps at a width of 497. The defaults suit an event that is
    // described by a single block.
    void addText(const std::string& text, CCPoint at = {261, 241}, ccColor3B color = Cream, float height = 55) {
        addMultiLineLabel(m_frame, text, {497, height}, at, color, AlignLeft, 18);
    }
    // Takes the key of a text, not the text itself. Several calls side by side make up a sentence
    // in more than one colour.
    void addWords(const char* key, CCPoint at, ccColor3B color, float size = 18) {
        addLabel(m_frame, game_str(key), at, color, size);
    }
    // The caption and the text are separate labels, so a caller that moves one, as
    // `describeAnnounced` does, has to move the other as well.
    void addCaptioned(const std::string& text, float size = 15, CCPoint captionAt = {86, 270}, float y = 241) {
        addWords("allactivity.chargecontent", captionAt, Amber, 21);
        addMultiLineLabel(m_frame, text, {380, 0}, {331, y}, Cream, AlignLeft, size);
    }

    // Each helper returns void, so `return addText(...)` just adds the text and leaves the
    // function. A type without a case gets no description. `rows` matters only for the login days.
    void describeEvent(int type, size_t rows) {
        switch (type) {
            case CityLevel: return addText(game_str("allactivity.uplevelcontent1"));
            case Prestige: return addText(game_str("allactivity.advancementcontent1"));
            case SpendingWithGift: return addText(game_str("allactivity.xiaofeijisong"));
            case MasterLevel: return addText(game_str("allactivity.masterUpLvl"));
            case OrdersSpent: return addText(game_str("allactivity.orderActivty"));
            // The sentence is put together from labels at fixed places, because each label has one
            // colour. If one of these texts changes its length, check the x values of its
            // neighbours.
            case CityRanking:
                addText(game_str("allactivity.bubugaoshengcontent1"), {266, 254});
                addWords("allactivity.bubugaoshengcontent2", {56, 231}, Red);
                addWords("allactivity.bubugaoshengcontent3", {146, 231}, Cream);
                return addWords("allactivity.bubugaoshengcontent4", {356, 231}, Red);
            case TowerRanking:
                addWords("allactivity.shiliantacontent1", {261, 254}, Cream);
                addWords("allactivity.shiliantacontent2", {43, 231}, Cream);
                addWords("allactivity.bubugaoshengcontent2", {88, 231}, Red);
                addWords("allactivity.bubugaoshengcontent3", {176, 231}, Cream);
                return addWords("allactivity.bubugaoshengcontent4", {372, 231}, Red, 16);
            // The number of rows in the reward list serves as the number of days in this sentence.
            case LoginDays:
                addLabel(m_frame,
                         game_str("allactivity.loadreward3") + to_str(rows) + game_str("allactivity.loadreward2"),
                         {21, 254}, Cream, AlignLeft, 18);
                return;
            case Spending:
            case GreatSpending:
                // The two spending events share the rules, and the gold spent so far is added as a
                // second label in red.
                addText(game_str("allactivity.xiaofeihuodong"));
                return addText(game_str("allactivity.activityAllreadyCost", G::g_activityLoadConsumeReward.cost_coins),
                               {571, 229}, Red, 20);
            case VipLevel: {
                addText(game_str("allactivity.viplevel1"), {266, 251});
                addWords("allactivity.viplevel2", {411, 251}, Red);
                // The width of this label decides where the red part begins. If it is 120 wide,
                // the red part starts at x 136.
                const CCLabel* lead =
                    addLabel(m_frame, game_str("allactivity.viplevel3"), {16, 231}, Cream, AlignLeft, 18);
                addLabel(m_frame, game_str("allactivity.viplevel4"), {16 + lead->getContentSize().width, 231}, Red,
                         AlignLeft, 18);
                return;
            }
            case Smelting:
                addText(game_str("allactivity.smelting"), {261, 246});
                return addText(game_str("allactivity.smelting3", G::s_smeltInfo1.progress), {261, 231}, Red);
            case Discounts:
                // The period comes from `G::activityInfo`, not from `m_day`.
                addPeriod("more.login.reward.text01", 0, G::activityInfo.startTime, G::activityInfo.endTime);
                addLabel(m_box, G::s_activityDiscount.name.str(), {70, 205}, Heading, 18);
                return addText(game_str("activity.label.discount.content"));
            case Exchange: return addCaptioned(game_str("allactivity.haixian.exchange.text1"));
            case Epiphany: return addCaptioned(game_str("allactivity.epiphqny.hero.text1"));
            case Demotion: return describeDemotion();
            case Rebuild: return describeRebuild();
            case Legion: return describeLegion();
            case Announced: return describeAnnounced();
        }
    }

    void describeDemotion() {
        addCaptioned(game_str("allactivity.demote.hero.text1"));
        debugLog("infoThings=%s", G::s_demoteInfo.text.str().c_str());
        const Json::Value entries = readJson(G::s_demoteInfo.text.str());
        // If the text isn't a JSON array, the panel keeps its caption and rules but shows no
        // generals.
        if (!entries.isArray()) return;
        // A set, because several entries may name the same general. It also sorts the ids, so
        // [{"12": 5}, {"12": 7, "3": 1}] shows general 3 and then general 12, once each.
        std::set<int32_t> ids;
        for (const Json::Value& entry : entries)
            eachMember(entry, [&](int id, const Json::Value& rate) {
                // A member whose value isn't an integer is ignored, and its general isn't shown.
                if (rate.isInt()) ids.insert(id);
            });
        addGenerals({ids.begin(), ids.end()});
    }
    // A requirement is mentioned only if its number is above 0, together with what the player has
    // reached. If 100 must be paid and nothing spent, only text29 is added.
    void describeRebuild() {
        std::string text = game_str("dialog.decompose.text28");
        if (G::s_demoteNeedPayNum > 0)
            text += game_str("dialog.decompose.text29", G::s_demoteNeedPayNum, G::s_rebuildGeneralInfo.paidGold);
        if (G::s_demoteNeedCostNum > 0)
            text += game_str("dialog.decompose.text30", G::s_demoteNeedCostNum, G::s_rebuildGeneralInfo.spentGold);
        addCaptioned(text, 13);
        addGenerals(G::s_totalGenerals);
    }
    // `k` counts the generals that were found, not the ids, so an unknown id leaves no gap in the
    // grid.
    void addGenerals(const std::vector<int32_t>& ids) {
        for (int k = 0; int id : ids) {
            const CCXMLData general = CCDataTools::getGeneralInfo(id);
            if (!general) continue;
            // Four generals fill a line. The sixth has k = 5 and stands in the second column of
            // the second line, at x 150 and y 60.
            const CCPoint at{float(70 + 80 * (k % 4)), float(150 - 90 * (k / 4))};
            CCSprite* icon = addPicture(m_box, "Image/" + general.text("icon"), {.size = {72, 72}, .at = at, .z = 1});
            // The name is a child of the icon, so its place is relative to the icon, and -15 puts
            // it below the lower edge.
            addLabel(icon, general.text("name"), {middle(icon).x, -15}, nameInBrackets(general).second, 15)
                ->setScale(1.4f);
            ++k;
        }
    }

    // Lists the levels that bring a reward for everyone to see, but adds the button only for a
    // leader with an unclaimed level.
    void describeLegion() {
        std::string levels;
        for (int level : G::g_cropsRewardInfoQueue) levels += to_str(level) + game_str("ship.attr1.level");
        addText(game_str("allactivity.cropsactivity", levels));
        if (!isLevelUnclaimed()) return;
        addTextBtn(add(m_frame, make<MyMenuNotPass>(), {}, 10),
                   {0, "c64", "allactivity.cropsactivity.get", {436, 231}, Cream, 16})
            ->setScale(0.8f);
    }
    // Decides both whether the button is added and whether a press still counts. With level 5
    // reached, a claimed level of 3 gives true and one of 5 gives false. If no level has been
    // reached, the result is false.
    static bool isLevelUnclaimed() {
        const auto reached = reachedLegionLevel();
        return leadsLegion() && reached && *reached > G::g_cropsReardStatus.claimedLevel;
    }
    // The argument is ignored, because this class adds only one text button.
    void OnClick(int) override {
        // The reward may be claimed already, because the panel is rebuilt only a moment after the claim.
        if (!isLevelUnclaimed()) return;
        request(
            Packet_C2S_Crops_reward_gain(), {S_2_C_CROPS_REWARD_STATUS}, [this] { m_hub.reload(); }, Quietly);
    }

    void describeAnnounced() {
        add(m_box, CCReourceManager::spriteWithFile("UI/a/a871.png"), {452, 40});
        addLabel(m_box, game_str("allactivity.titlename1"), {251, 205}, Sand);
        addCaptioned(game_str("allactivity.tjqz.content"), 16, {76, 246}, 244);
        const std::string text = G::s_activityOtherBroadCastInfo.text.str();
        debugLog("info_activity:%s", text.c_str());
        // Counts the lines from 0 for the position. It is increased before the label's text is
        // made, so the numbers shown start at 1. The third line stands at y 115 and begins with
        // "3.".
        int line = 0;
        eachMember(readJson(text), [&](int occasion, const Json::Value& rewards) {
            const float y = 165 - 25 * float(line++);
            const CCLabel* label =
                addLabel(m_box, to_str(line) + "." + game_str(numberedKey("activity.tjqz.content%d", occasion)),
                         {10, y}, White, AlignLeft, 14);
            std::string won;
            // Each reward is an array whose first three numbers are passed on in their order.
            for (const Json::Value& one : rewards) {
                const Reward reward = CCDataTools::getRewardIconPathAndNameAndCount1(numberAt(one, 0), numberAt(one, 1),
                                                                                     numberAt(one, 2));
                won += (won.empty() ? "" : ",") + reward.caption();
            }
            // Starts 5 to the right of the label's end, since the width of the label depends on
            // the occasion's text.
            addLabel(m_box, won, {15 + label->getContentSize().width, y}, {255, 255, 51}, AlignLeft, 14);
        });
    }

    allActivityDialog& m_hub;
    // A reference, so the countdown follows a changed end time without a new panel. The event's
    // day must outlive the panel.
    const Packet_S2C_ActivityDay& m_day;
};

}  // namespace

// The type is read from the hub at this moment, so the hub must have switched to the event before
// this call.
CCNode* makeActivityContent(allActivityDialog& hub, size_t rows) {
    return make<activityContent>(hub, hub.getCurType(), rows);
}
