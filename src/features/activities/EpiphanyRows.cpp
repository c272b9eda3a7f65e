// The event for epiphanies, which turn generals into stronger ones. Lists generals and their rewards. The player can
// claim the reward of a general that he has or can recruit.
#include "config/lookups/entries.h"
#include "features/activities/ActivityRows.h"
#include "net/messages/recruiting.h"
#include "state/generals.h"
#include "state/hub_events.h"
#include "state/presentation.h"
#include "state/recruiting.h"
#include "ui/RewardIcon.h"
#include "ui/TextLines.h"

using namespace Protocol;
using namespace Activity;

namespace {

// Reads the rewards of one general. For items, the server sends a list, and each entry is a reward. Every other type
// has only one reward, which is a pair of numbers:
//     [id, count]       for a thing like a material
//     [amount, factor]  for an amount like silver, which is multiplied by the factor
// If the server sends a list of pairs, only the last pair is read. Its amount isn't multiplied, but if the amount is 0,
// the factor is used instead.
std::vector<Reward> readEpiphanyRewards(const Json::Value& byType) {
    std::vector<Reward> rewards;
    eachMember(byType, [&](int type, const Json::Value& list) {
        if (!list.isArray()) return;
        if (type == Reward::Item) {
            for (const Json::Value& item : list)
                rewards.push_back(
                    CCDataTools::getRewardIconPathAndNameAndCount(type, jsonNumber(jsonField(item, "id"))));
        } else {
            const bool areSeveral = !list.empty() && list[0u].isArray();
            const Json::Value& pair = areSeveral ? list[list.size() - 1] : list;
            const int first = numberAt(pair, 0), second = std::max(numberAt(pair, 1), 1);
            const int64_t amount = !areSeveral ? int64_t{first} * second : first ? first : second;
            rewards.push_back(
                CCDataTools::getRewardIconPathAndNameAndCount(type, first, Reward::isThing(type) ? second : amount));
        }
    });
    return rewards;
}

class EpiphanyRows : public ActivityRows {
public:
    EpiphanyRows(allActivityDialog& hub, const std::string& details) : ActivityRows(hub) {
        eachMember(readJson(details), [this](int general, const Json::Value& rewards) {
            m_rewards[uint32_t(general)] = readEpiphanyRewards(rewards);
        });
    }

private:
    void load() override {
        request(Packet_C2S_LOAD_EPIPHANY_INFO(), {S_2_C_LOAD_EPIPHANY_INFO}, &EpiphanyRows::loadGenerals, Quietly);
        whenLost(S_2_C_LOAD_EPIPHANY_INFO, &EpiphanyRows::load);
    }
    void loadGenerals() {
        if (!G::isloadGenerals) send(Packet_C2S_AllGeneralInfo());
        if (!G::isloadRecruitGenerals) send(Packet_C2S_GetRecruitGeneral_Ids());
        const auto show = [this] {
            if (!m_rows) InitUi();
        };
        when([] { return G::isloadGenerals && G::isloadRecruitGenerals; }, show, Quietly);
    }

    void addRows() override {
        for (const auto& [id, rewards] : m_rewards) {
            CCSprite* row = addRewardRow();
            if (const CCXMLData general = CCDataTools::getGeneralInfo(int(id))) {
                addPicture(row, "Image/" + general.text("icon"), {.size = {50, 50}, .at = CCPoint{50, 40}});
                addLabel(row, general.text("name"), {50, 10}, nameInBrackets(general).second, 10)->setScale(1.4f);
            }
            for (float k = 0; const Reward& reward : rewards) {
                CCSprite* icon = addRewardIcon(row, reward.icon, {110 + 55 * k++, RowMiddle}, 50);
                addLabel(icon, reward.name, {middle(icon).x, 10}, White, 20);
                addLabel(icon, to_str(reward.count), {middle(icon).x, 30}, White, 20);
            }
            addButton(row, id);
        }
    }
    void addButton(CCNode* row, uint32_t id) {
        CCMenuItem* button = m_buttons[id] = addClaim(row, [this, id] {
            claim(Packet_C2S_GetEpiphanyReward{id}, S_2_C_GET_EPIPHANY_REWARD,
                  {this, &EpiphanyRows::showReceivedRewards});
        });
        const auto& states = G::s_loadEpiphanyInfo.generals;
        const auto entry = std::ranges::find(states, id, &EpiphanyRewardInfo::generalId);
        if (entry == states.end() || entry->state != 1) return markClaimed(button);
        button->setEnabled(G::generalMap.contains(id) || std::ranges::count(G::recruitGeneralList, id));
    }
    // Marks the reward as claimed in the list, and shows a toast for each part of it.
    void showReceivedRewards() {
        const auto won = m_rewards.find(G::s_getEpiphanyReward.generalId);
        if (won == m_rewards.end()) return;
        markClaimed(m_buttons[won->first]);
        for (const Reward& reward : won->second)
            toast(game_str("dialog.supperFirstRecharge.text9", reward.name, reward.count));
    }

    std::map<uint32_t, std::vector<Reward>> m_rewards;
    std::map<uint32_t, CCMenuItem*> m_buttons;
};

}  // namespace

ActivityRows* makeEpiphanyRows(allActivityDialog& hub, const std::string& details) {
    return make<EpiphanyRows>(hub, details);
}
