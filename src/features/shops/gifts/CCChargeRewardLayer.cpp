// Rewards for recharges during an event, in several tiers. One event counts the total of all recharges, the other each
// single recharge. The player selects a tier in the overview, and claims its rewards on the next page.
#include "config/lookups/entries.h"
#include "engine/Json.h"
#include "net/messages/character.h"
#include "state/CCDataUitls.h"
#include "state/hub_events.h"
#include "state/newDay.h"
#include "state/rewards.h"
#include "ui/colorOfQuality.h"
#include "ui/Dialog.h"
#include "ui/keepText.h"
#include "ui/ScrollPage.h"

using namespace Protocol;

// `gold` is both the amount that the player must recharge and the number that identifies the tier
// in a claim. Each entry of `rewards` is still raw text, which addReward() splits at the "x".
struct ChargeTier {
    int gold;
    std::vector<std::string> rewards;
    int claimsLeft;
};
struct ChargeEvent {
    bool isByOne;
    int32_t startTime = 0, endTime = 0;
    std::vector<ChargeTier> tiers{};
};

// A tier of this event can be claimed once, so claimsLeft is 1 or 0.
static ChargeEvent readTotalCharges() {
    const auto& load = G::chargeRewardLoad;
    ChargeEvent event{false, load.startTime, load.endTime};
    for (const PayActivityInfo& tier : load.tiers)
        event.tiers.push_back({tier.threshold, CCDataTools::mySplit(tier.rewards.str(), ','), tier.isClaimed ? 0 : 1});
    return event;
}
// Strips the parentheses and splits the text at the colon. For example, "(3:100,2|500,1)" gives
// the fields "3" and "100,2|500,1". The second one lists the remaining claims for each tier.
static std::vector<std::string> fieldsOfClaims() {
    using namespace CCDataTools;
    return mySplit(trimChar(trimChar(G::chargeRewardLoadByOne.claimText, '('), ')'), ':');
}
static ChargeEvent readSingleCharges() {
    using namespace CCDataTools;
    const auto& load = G::chargeRewardLoadByOne;
    const auto fields = fieldsOfClaims();
    std::map<int, int> claims;
    // Each entry pairs a tier's gold with its claims, so "100,2|500,1" gives 2 claims for tier 100
    // and 1 for tier 500. If there aren't exactly two fields, or an entry has fewer than two
    // numbers, nothing is stored.
    for (const std::string& entry : mySplit(fields.size() == 2 ? fields[1] : "", '|'))
        if (const auto pair = splitNumbers(entry, ','); pair.size() >= 2) claims[pair[0]] = pair[1];
    ChargeEvent event{true, int32_t(load.startTime), int32_t(load.endTime)};
    const Json::Value tiers = readJson(load.rewardText);
    // Without a readable table, the event keeps its times but has no tiers, so the overview shows
    // an empty grid.
    if (!tiers.isObject()) return event;
    for (const std::string& key : tiers.getMemberNames()) {
        if (!tiers[key].isArray()) continue;
        const int gold = std::atoi(key.c_str());
        // A tier that the claims don't mention gets 0 here, because operator[] of the map inserts
        // a zero. Its button is then disabled.
        event.tiers.push_back({gold, {}, claims[gold]});
        for (const Json::Value& reward : tiers[key]) event.tiers.back().rewards.push_back(jsonText(reward));
    }
    return event;
}

// The texts and positions that differ between the two events.
struct ChargeLook {
    const char *message, *figureKey, *unitKey;
    float messageX, figureKeyX, figureX, buttonX, buttonScale;
};
static constexpr ChargeLook totalLook{
    "chargereward.activity_msg", "chargereward.alreadyget", "chargereward.gold", 420, 350, 400, 80, 1};
static constexpr ChargeLook singleLook{"chargerewardbyone.activity_msg",
                                       "chargerewardbyone.totalreward",
                                       "chargerewardbyone.numbers",
                                       410,
                                       360,
                                       420,
                                       100,
                                       0.8f};

// Base class of the overview and of the page for one tier.
class ChargeFrame : public Dialog {
protected:
    static constexpr const char* GiftPicture = "Image/jl001.jpg";

    // Both looks are static objects, so the reference m_look stays valid for as long as the dialog
    // exists. The base class must be constructed before the menu is added to it, and m_menu must
    // exist before the body adds the close button.
    explicit ChargeFrame(bool isByOne)
        : Dialog(0, 3), m_look(isByOne ? singleLook : totalLook), m_menu(add(this, make<MyMenuNotPass>(), {}, 10)) {
        static constexpr Caption captions[] = {{"chargereward.chargereward", {400, 440}, Straw, AlignCentre, 20},
                                               {"chargereward.activity_time", {130, 400}, Amber, AlignCentre, 14},
                                               {"chargereward.activity_content", {130, 380}, Amber, AlignCentre, 14},
                                               {"chargereward.reward_content", {130, 350}, Amber, AlignCentre, 14}};
        addTextBtn(m_menu, {0, "c52", "", {730, 440}}, {this, &ChargeFrame::menuCloseCallback});
        addSprite(this, "UI/a/a413.png", {400, 240}, Middle, 2);
        addSprite(this, "UI/a/a410.png", {400, 440}, Middle, 3);
        addCaptions(this, captions);
        addLabel(this, game_str(m_look.message), {m_look.messageX, 380}, Sand, 14);
    }
    void showEvent(const ChargeEvent& event, float y) {
        const CCLabel* start =
            addLabel(this, CCDataUitls::getTimeYearStr(event.startTime), {185, 400}, Sand, AlignLeft, 14);
        // The width of the start time depends on its text, so the word after it is placed by
        // measuring. The end time follows 20 points later, which is the room left for that word.
        const float x = 185 + start->getContentSize().width;
        addLabel(this, game_str("chaegereward.to"), {x, 400}, Sand, AlignLeft, 14);
        addLabel(this, CCDataUitls::getTimeYearStr(event.endTime), {x + 20, 400}, Sand, AlignLeft, 14);
        addSprite(this, "UI/a/a412.png", {400, y}, Middle, 2);
        if (!event.isByOne) addLabel(this, game_str("chargereward.limit"), {170, y}, Red, 14);
        addLabel(this, game_str(m_look.figureKey), {m_look.figureKeyX, y}, Sand, 14);
        // The function copies the flag instead of referring to `event`, which may be gone when the
        // text is computed again. It reads the figure from the global state, so the label can
        // follow later replies.
        keepText(addLabel(this, "", {m_look.figureX, y}, Yellow), [isByOne = event.isByOne] {
            return to_str(isByOne ? int(fieldsOfClaims().size()) : int(G::chargeRewardLoad.totalGold));
        });
        addLabel(this, game_str(m_look.unitKey), {450, y}, Sand, 14);
    }
    // Three cells fit in a row, each row is 86 points high, and 12 points are added as a margin.
    // Seven cells need (7 + 2) / 3 = 3 rows, so 270 points. `least` keeps the page from getting
    // too low when there are few cells or none.
    ScrollPage* addGrid(CCRect view, size_t cells, float least) {
        auto* grid = make<ScrollPage>(view, CCSize{0, std::max(least, 86 * float((cells + 2) / 3) + 12)});
        addChild(grid, 50);
        return grid;
    }
    // Fills the rows from left to right and from the top down. Place 4 is column 1 of row 1: x = 5
    // + 222 = 227 and, on a page of 270 points, y = 270 - 86 - 83 = 101. The divisions must stay
    // integer divisions.
    CCNode* addCell(ScrollPage* grid, size_t place) {
        CCNode* cell = add(grid->page(), make<CCNode>(),
                           {5 + 222 * float(place % 3), grid->height() - 86 * float(place / 3) - 83});
        addSprite(cell, "UI/a/a411.png", {}, TopLeft);
        addSpriteFrame(cell, "d792.png", {-4, 35}, TopLeft, 2);
        return cell;
    }

    const ChargeLook& m_look;
    CCMenu* const m_menu;
};

// The page for one tier. It lies over the hidden overview, which keeps the event's data and does
// the claiming. This page only shows the rewards and passes the click on.
class ChargeTierLayer : public ChargeFrame {
public:
    // `event` is used only during construction. Later replies replace the overview's data, so the
    // page keeps just the place of its tier.
    ChargeTierLayer(const ChargeEvent& event, size_t place, CCNode* overview, Callback<> claim)
        : ChargeFrame(event.isByOne), place(place), m_overview(overview) {
        showEvent(event, 120);
        addTextBtn(m_menu, {0, "c48", "chargereward.back", {200, 55}, Straw, 16}, [this] {
            // The overview was only hidden when this page opened, so it must be made visible
            // again, or the player would see neither.
            if (m_overview) m_overview->setVisible(true);
            removeFromParent();
        });
        m_claimButton = addTextBtn(m_menu, {0, "c48", "chargereward.getGift", {600, 55}, Straw, 16}, [this, claim] {
            // `claim` works on the overview, so it may be called only while the overview still
            // exists.
            if (m_overview) claim();
        });
        const auto& rewards = event.tiers[place].rewards;
        ScrollPage* grid = addGrid({72, 150, 670, 172}, rewards.size(), 184);
        for (size_t i = 0; i < rewards.size(); ++i) addReward(addCell(grid, i), CCDataTools::mySplit(rewards[i], 'x'));
    }
    // Closes the overview too. It's invisible at this point, and would otherwise stay in the scene
    // with no button to close it.
    void menuCloseCallback(CCObject*) override {
        if (m_overview) m_overview->removeFromParent();
        removeFromParent();
    }
    void claimed() { m_claimButton->setEnabled(false); }

    const size_t place;

private:
    // The first field is the reward's type. The second is the item's id if the type is Item, and
    // otherwise an amount. For a type other than Item, "7x30" shows the name of type 7 and the
    // amount 30. Text without an "x" leaves the cell empty.
    void addReward(CCNode* cell, const std::vector<std::string>& fields) {
        if (fields.size() < 2) return;
        const int type = std::atoi(fields[0].c_str());
        const CCXMLData kind = CCDataTools::getRewardInfo(type);
        const CCXMLData item =
            type == Reward::Item ? CCDataTools::getItemInfo(std::atoi(fields[1].c_str())) : CCXMLData();
        // An item that isn't found converts to false, so the picture and the text of its type are
        // used instead. A missing or blank icon falls back to the general gift picture.
        const std::string icon = item ? "Image/" + item.text("icon") : kind.text("icon1");
        addPicture(cell, icon.empty() || icon == " " ? GiftPicture : icon,
                   {.size = {57.6f, 57.6f}, .at = CCPoint{14, 10}, .z = 1})
            ->setAnchorPoint(BottomLeft);
        addLabel(cell, kind.text("name"), {140, 50}, Yellow);
        // For an item, show its name. For other rewards, show the amount, which is the last field.
        addLabel(cell, item ? item.text("name") : fields.back(), {140, 30}, item ? colorOfQuality(item) : Yellow);
    }

    // Weak, because the scene owns both dialogs and the overview may be removed first.
    const Weak<CCNode> m_overview;
    CCMenuItem* m_claimButton;
};

// The overview. It loads the event at once, and builds its cells at the first reply. Later replies
// replace m_event and only refresh the buttons. It also sends the claims for the page of a tier.
class CCChargeRewardLayer : public ChargeFrame {
public:
    // m_event gets its flag before load() runs, because load() chooses the request by it. The
    // times and tiers stay empty until the reply. Only this first load shows the waiting
    // indicator.
    explicit CCChargeRewardLayer(bool isByOne = false) : ChargeFrame(isByOne), m_event{isByOne} {
        load(WithIndicator);
        // A new recharge or a new day can change what may be claimed, so either one triggers a
        // quiet reload.
        const auto counted = [] { return std::pair(G::accinfo.rechargeTotal, countedDay()); };
        eachChange(this, counted, [this] { load(Quietly); });
    }

private:
    void load(Waiting how) {
        const Callback<> loaded{this, &CCChargeRewardLayer::rewardListener};
        if (m_event.isByOne)
            request(Packet_C2S_ActivityPayReward(), {S_2_C_ACTIVITY_PAY_REWARD}, loaded, how);
        else
            request(Packet_C2S_PayActivityLoad(), {S_2_C_PAY_ACTIVITY_LOAD}, loaded, how);
    }
    void rewardListener() {
        m_event = m_event.isByOne ? readSingleCharges() : readTotalCharges();
        // The exchange returns the old value, so build() runs for the first reply only. A second
        // run would stack another grid on the first.
        if (!std::exchange(m_isBuilt, true)) build();
        // The cells stay as they were first built, while a later reply may list a different number
        // of tiers. The smaller count keeps both indexes in range.
        for (size_t i = 0; i < std::min(m_buttons.size(), m_event.tiers.size()); ++i) reloadButton(i);
    }
    void build() {
        showEvent(m_event, 50);
        ScrollPage* grid = addGrid({72, 75, 670, 260}, m_event.tiers.size(), 270);
        CCMenu* menu = grid->addMenu<MyMenu>(10);
        for (size_t i = 0; i < m_event.tiers.size(); ++i) {
            CCNode* cell = addCell(grid, i);
            addPicture(cell, GiftPicture, {.scale = 0.6f, .at = CCPoint{14, 5}, .z = 1})->setAnchorPoint(BottomLeft);
            addLabel(
                cell,
                game_str("chargereward.charge") + to_str(m_event.tiers[i].gold) + game_str("chargereward.shortgold"),
                {90, 55}, {255, 255, 51}, AlignLeft);
            // The caption isn't a child of the button. Otherwise the button's scale would distort it.
            const CCPoint at = cell->getPosition() + CCPoint{m_look.buttonX, 0};
            // The tag is the tier's place in m_event.tiers. OnClick() receives it and uses it as
            // an index.
            CCMenuItem* button = addTextBtn(menu, {int(i), {"c47", 3}, "", at});
            button->setAnchorPoint(BottomLeft);
            button->setScaleX(m_look.buttonScale);
            CCLabel* caption =
                addLabel(grid->page(), game_str("chargereward.getGift"), at + CCPoint{15, 17}, Straw, AlignLeft, 20);
            caption->setScale(m_look.buttonScale);
            // The caption is a sibling of the menu rather than part of the button, so it needs a
            // higher order to be drawn over the button.
            grid->page()->reorderChild(caption, 50);
            m_buttons.emplace_back(button, addLabel(button, "", {-15, 25}, Straw, 18));
        }
    }
    // Must be called after each change of claimsLeft, since the button doesn't follow it by
    // itself. In the event for the total, the label stays empty, as a tier has just one claim.
    void reloadButton(size_t place) {
        const int left = m_event.tiers[place].claimsLeft;
        m_buttons[place].first->setEnabled(left > 0);
        if (m_event.isByOne) m_buttons[place].second->setString("x" + to_str(left));
    }
    void OnClick(int tag) override {
        const auto place = size_t(tag);
        // Hides the overview instead of removing it, because the new page needs it for claiming
        // and for going back.
        setVisible(false);
        m_tier = addToScene(make<ChargeTierLayer>(m_event, place, this, [this, place] { claim(place); }), 56);
    }
    // When the reply arrives, the player may be back in the overview, or on the page of another tier. So disable the
    // claim button of an open page only if that page shows the claimed tier.
    void claim(size_t place) {
        const int gold = m_event.tiers[place].gold;
        // Only the event for the total can be checked here, against the loaded sum. For single
        // recharges, the request is sent without a check, and the reply decides.
        if (!m_event.isByOne && G::chargeRewardLoad.totalGold < gold) return refuse("chargereward.noquanxian");
        const auto answered = [this, place] {
            // The two replies signal success in opposite ways: a tierKey other than 0, but a
            // result equal to 0.
            const bool isGranted = m_event.isByOne ? G::payRewardByOne.tierKey != 0 : G::payDrawReward.result == 0;
            if (!isGranted) return;
            if (m_tier && m_tier->place == place) m_tier->claimed();
            toast(game_str("chargereward.getsuc"));
            // Counts down in the local copy, so that the button is right without another load. The
            // next load overwrites this number.
            --m_event.tiers[place].claimsLeft;
            m_buttons[place].second->setPosition(-25, 17);
            reloadButton(place);
        };
        if (m_event.isByOne)
            request(Packet_C2S_ActivityPayRewardReceive{uint32_t(gold)}, {S_2_C_ACTIVITY_PAY_REWARD_RECEIVE}, answered,
                    Quietly);
        else
            request(Packet_C2S_PayActivityDrawReward{gold}, {S_2_C_PAY_ACTIVITY_DRAW_REWARD}, answered, Quietly);
    }

    ChargeEvent m_event;
    bool m_isBuilt = false;
    Weak<ChargeTierLayer> m_tier;
    std::vector<std::pair<CCMenuItem*, CCLabel*>> m_buttons;  // each button with the label for its remaining claims
};
// Opens<> identifies a dialog by its type, so the event for single recharges needs a type of its
// own, though it only passes a flag.
class CCChargeRewardLayerByOne : public CCChargeRewardLayer {
public:
    CCChargeRewardLayerByOne() : CCChargeRewardLayer(true) {}
};

// Both overviews lie at 55, so that the page of a tier, at 56, covers them.
static const Opens<CCChargeRewardLayer> NAMELESS{[] { addToScene(make<CCChargeRewardLayer>(), 55); }};
static const Opens<CCChargeRewardLayerByOne> NAMELESS{[] { addToScene(make<CCChargeRewardLayerByOne>(), 55); }};
