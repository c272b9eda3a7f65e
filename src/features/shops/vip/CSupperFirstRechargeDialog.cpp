/*
 * Shows two recharge levels with their rewards, and lets the player recharge or claim. The
 * constructor first parses the levels, then resCheck() builds the content from them. The server's
 * status word is the shared state: it decides which stamps are visible, whether a claim is sent,
 * and which rewards are announced after a reply. At most one item panel is open at a time, and it
 * has its own close button.
 */
#include "features/shops/vip/CSupperFirstRechargeDialog.h"

#include <cstdlib>

#include "engine/Json.h"
#include "features/items/ItemInfoPanel.h"
#include "features/recharge/CCRechargeManage.h"
#include "net/messages/character.h"
#include "net/messages/recharge.h"
#include "state/activities.h"
#include "state/event_details.h"
#include "state/presentation.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/CTipsNoticeLayer.h"

static const Opens<CSupperFirstRechargeDialog> NAMELESS;

namespace {
// The event has two levels, each with its rewards. The lowest byte of the status is the level that the player has
// reached. The next two bits mark the levels whose rewards he has claimed.
uint32_t reachedPayLevel() { return G::s_supperFirstPay.status & 0xff; }
// `index` is 0 or 1, so this tests bit 8 or 9. A status of 0x101 means that level 1 is reached and
// its rewards are claimed, and 0x302 that both levels are claimed.
bool isPayLevelClaimed(int index) { return G::s_supperFirstPay.status >> (8 + index) & 1; }
}  // namespace

CSupperFirstRechargeDialog::CSupperFirstRechargeDialog() {
    // Has to run before buildWith(), whose callback resCheck() reads m_levels.
    readLevels();
    buildWith({"UI/a/a554.png", "UI/a/a553_1.png"}, {this, &CSupperFirstRechargeDialog::resCheck}, [] {});
}

// Apart from "lvllimit", each key is the recharge threshold of a level, and its value holds the
// rewards. Unreadable text leaves the levels as they are by default.
void CSupperFirstRechargeDialog::readLevels() {
    const Json::Value all = readJson(G::s_supperFirstPayInfo.text.str());
    if (!all.isObject()) return;
    size_t count = 0;
    for (const std::string& key : all.getMemberNames())
        if (key != "lvllimit" && count < m_levels.size())
            m_levels[count++] = {uint32_t(std::atoi(key.c_str())), readRewards(all[key])};
    // The names come in text order, where "1000" precedes "500". The rest of the class expects the
    // lower threshold at index 0.
    if (count == 2 && m_levels[1].threshold < m_levels[0].threshold) std::swap(m_levels[0], m_levels[1]);
}
// The keys are reward types. Items are listed as objects with an id, and each becomes a reward.
// Any other type gives one reward, from either an amount with a flag or a [value, count] pair.
std::vector<Reward> CSupperFirstRechargeDialog::readRewards(const Json::Value& byType) {
    using CCDataTools::getRewardIconPathAndNameAndCount;
    std::vector<Reward> rewards;
    if (!byType.isObject()) return rewards;
    for (const std::string& key : byType.getMemberNames()) {
        const int type = std::atoi(key.c_str());
        // Anything but an array is replaced by an empty one, so that the loops and indexes below
        // work on it. Reading a missing element of a constant array yields null.
        const Json::Value list = byType[key].isArray() ? byType[key] : Json::Value(Json::arrayValue);
        if (type == Reward::Item) {
            for (const Json::Value& item : list)
                rewards.push_back(getRewardIconPathAndNameAndCount(type, jsonNumber(jsonField(item, "id"))));
            continue;
        }
        // For [500, 1] at level 20, this reads 500, and the next line turns it into 10000. Without
        // the flag, it stays 500.
        Reward reward = getRewardIconPathAndNameAndCount(type, 0, jsonNumber(list[0]));
        if (jsonNumber(list[1])) reward.count *= G::mainLevel();  // this amount is for each level of the main building
        // If the list holds pairs instead, the reward read above is replaced.
        for (const Json::Value& pair : list)
            if (pair.isArray())
                reward = getRewardIconPathAndNameAndCount(type, jsonNumber(pair[0]), jsonNumber(pair[1]));
        rewards.push_back(reward);
    }
    return rewards;
}

void CSupperFirstRechargeDialog::resCheck() {
    constexpr ccColor3B lemon{255, 247, 28};
    m_back = addSprite(this, "UI/a/a553_1.png", {400, 240}, Middle, 1);
    auto* menu = add(m_back, make<MyMenuNotPass>(), {}, 100);
    addTextBtn(menu, {0, "c235", "dialog.supperFirstRecharge.text4", {380, 35}, lemon, 21}, [this] {
        // Hands over the closing of this dialog as a callback, so that the recharge code can
        // decide when to do it.
        CCRechargeManage::recharge({}, {this, &Dialog::menuCloseCallback});
    });
    addTextBtn(menu, {0, "c235", "dialog.supperFirstRecharge.text5", {530, 35}, lemon, 21},
               [this] { menuReceiveRewardCallBack(); });
    m_panelClose = addTextBtn(menu, {0, "c52", "", {170, 390}}, [this] { menuPanelCloseCallBack(); });
    m_panelClose->setScale(0.7f);
    // Hidden at first, because it closes the item panel and not the dialog.
    show(m_panelClose, false);
    // Needs m_back, to which the labels, stamps and slots are added.
    for (const int index : {0, 1}) addLevel(index);
    // Stays registered for each reply, because the two levels can be claimed one after the other.
    await({S_2_C_ONLINE_REWARD_OK}, &CSupperFirstRechargeDialog::showRewardMsg, EachTime);
}

// Index 0 is the upper half, with its heading at y = 425, and index 1 the lower one, at 240. Up to
// five slots follow 85 points below the heading, at x = 270 to 670.
void CSupperFirstRechargeDialog::addLevel(int index) {
    Level& level = m_levels[index];
    const float y = float(425 - 185 * index);
    const std::string heading =
        game_str(index == 0 ? "dialog.supperFirstRecharge.text2" : "dialog.supperFirstRecharge.text3");
    addLabel(m_back, heading, {450, y}, {255, 204, 51}, 18);
    CCNode* line = CCMutableLabel::create(
        {{game_str(index == 0 ? "dialog.supperFirstRecharge.text4" : "dialog.supperFirstRecharge.text6"), "0xffffcc"},
         {game_str("dialog.supperFirstRecharge.text8", level.threshold), "0xffcc33"},
         {game_str("dialog.supperFirstRecharge.text7"), "0xffffcc"},
         {heading + "!", "0xffcc33"}});
    add(m_back, line, {index == 0 ? 315.f : 305.f, y - 27}, 2);
    level.stamp = addSpriteFrame(m_back, "d892.png", {670, y - 15}, Middle, 1);
    // The stamp also serves as a memory: showRewardMsg() treats a level with a visible stamp as
    // already announced.
    level.stamp->setVisible(isPayLevelClaimed(index));
    for (size_t i = 0; i < std::min<size_t>(5, level.rewards.size()); ++i)
        addSlot(level.rewards[i], {float(270 + 100 * i), y - 85});
}

void CSupperFirstRechargeDialog::addSlot(const Reward& reward, CCPoint at) {
    CCSprite* frame = addSprite(m_back, "UI/a/a554.png", at, Middle, 1);
    // The picture is scaled to 73×73 points, and lies in the button's lower left corner. The button is as large as the
    // unscaled picture, but at least 73 points wide and high.
    auto* button = make<CCMenuItem>([this, reward] { describe(reward); });
    CCSprite* icon =
        addPicture(button, reward.icon,
                   {.size = {73, 73}, .at = CCPoint{}, .placeholder = reward.type == Reward::Item ? "d756.png" : ""});
    icon->setAnchorPoint(BottomLeft);
    const CCSize size = icon->getContentSize();
    button->setContentSize({std::max(size.width, 73.f), std::max(size.height, 73.f)});
    // These types get a smaller offset than the others, so their pictures lie further to the lower
    // left in the frame.
    const bool isSmall =
        reward.type == Reward::Souls || reward.type == Reward::PurpleJade || reward.type == Reward::OrangeJade;
    const float offset = isSmall ? 45 : 54;
    add(add(frame, make<MyMenuNotPass>()), button, {offset, offset});
    addMultiLineLabel(frame, reward.name, {84, 25}, {40, -15}, Cream, AlignCentre, 20);
}

// An item opens a panel with its details, and other rewards show a short tip. Materials show
// nothing.
void CSupperFirstRechargeDialog::describe(const Reward& reward) {
    if (reward.type == Reward::Item) {
        // Removes the panel of the item shown before, or the two would overlap and m_itemPanel
        // would lose the first.
        menuPanelCloseCallBack();
        m_itemPanel = add(m_back, make<ItemInfoPanel>(), {}, 2);
        m_itemPanel->setIsShopUse(true);
        m_itemPanel->showItem({.itemId = reward.value}, {20, 20});
        show(m_panelClose, true);
    } else if (reward.type != Reward::Material) {
        addChild(make<CTipsNoticeLayer>(reward.caption(), CCPoint{400, 250}), 3);
    }
}
// Also called when no panel is open, as describe() does this before it opens one.
void CSupperFirstRechargeDialog::menuPanelCloseCallBack() {
    show(m_panelClose, false);
    discard(m_itemPanel);
}

void CSupperFirstRechargeDialog::menuReceiveRewardCallBack() {
    // Ignores further clicks while a claim is still waiting for its reply.
    if (isAsking(S_2_C_ONLINE_REWARD_OK)) return;
    const uint32_t reached = reachedPayLevel(), total = G::accinfo.rechargeTotal;
    if (reached == 2 && isPayLevelClaimed(1)) return refuse("dialog.supperFirstRecharge.text10");
    // The recharge total may be ahead of the level in the status, so both are checked. Take
    // thresholds of 100 and 500: at level 0, a total of 120 is enough. At level 1 with its rewards
    // claimed, 300 isn't enough but 500 is. At level 2 something is still due, since the fully
    // claimed case has returned above.
    const bool isDue = (reached == 0 && total >= m_levels[0].threshold) ||
                       (reached == 1 && (total >= m_levels[1].threshold || !isPayLevelClaimed(0))) || reached == 2;
    if (!isDue) return tell(game_str("dialog.firstRecharge.text4"), OneLine, 60);
    // Names no level, so the updated status is what tells which one was granted.
    request(Protocol::Packet_C2S_OnlineRewardFirstPay(), {S_2_C_ONLINE_REWARD_OK});
}
// Shows the rewards that the player has just received. The event's status marks the levels whose rewards are claimed.
void CSupperFirstRechargeDialog::showRewardMsg() {
    for (const int index : {0, 1}) {
        const Level& level = m_levels[index];
        // Skips levels that were announced before or aren't claimed yet. What remains was claimed
        // by this reply, and may be both levels at once.
        if (level.stamp->isVisible() || !isPayLevelClaimed(index)) continue;
        level.stamp->setVisible(true);
        for (const Reward& reward : level.rewards)
            toast(game_str("dialog.supperFirstRecharge.text9", reward.name, reward.count));
    }
}
