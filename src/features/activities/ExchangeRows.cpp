// The exchange event: things that the player hands in, and the gifts for them.
#include "app/DebugLog.h"
#include "config/lookups/entries.h"
#include "features/activities/ActivityRows.h"
#include "state/general_training.h"
#include "state/hub_events.h"
#include "state/items.h"
#include "state/ItemStore.h"
#include "state/ItemType.h"
#include "state/presentation.h"
#include "state/rewards.h"
#include "ui/CCOKDialog.h"
#include "ui/CCSuspensionLayer.h"
#include "ui/RewardIcon.h"

using namespace Protocol;
using namespace Activity;

namespace {

int64_t amountHeld(const Reward& needed) {
    if (needed.type == Reward::ShipMaterial) {
        const auto material = G::shipMaterialMap.find(needed.value);
        return material == G::shipMaterialMap.end() ? 0 : material->second;
    }
    if (needed.type == Reward::SkillCard) {
        for (const auto& card : G::s_skillCardInfo.cards)
            if (card.id == needed.value) return card.count;
        return 0;
    }
    return std::max({int64_t(0), CCDataTools::stockOf(needed.type, needed.value),
                     CCDataTools::getEpiphanyMaterialNumById(needed.type)});
}

// What a piece of equipment is worth among others of the same kind: etchings count most, then level and attributes.
using Worth = std::pair<bool, double>;
constexpr Worth Plain{false, 1};  // a new piece has level 1, and neither attributes nor etchings
Worth worthOf(int32_t id) {
    const ItemStore::Details* details = ItemStore::findDetails(uint32_t(id));
    const int type = CCDataTools::getItemInfo(ItemStore::find(uint32_t(id))->itemId).number("type");
    if (!details || !ItemType::isEquipment(type)) return Plain;  // all other items of one kind are alike
    const auto& [first, second, third] = details->attrValues;
    return {std::ranges::max(details->etchIds) > 0, details->strengthenLevel + first + second + third};
}
// Returns the items that the player can hand in. The plainest come first, so that he keeps the valuable ones.
std::vector<int32_t> plainestFirst(int itemId) {
    std::vector<int32_t> ids = G::getStorageDBIdById(itemId);
    std::erase_if(ids, [](int32_t id) { return ItemStore::isLocked(*ItemStore::find(uint32_t(id))); });
    std::ranges::stable_sort(ids, {}, worthOf);
    return ids;
}

// Reads a pair of numbers: [id, count] for a thing like a material, or [amount, flag] for an amount like silver. If the
// flag is 1, the amount grows with the main building.
Reward giftOf(int type, int first, int second) {
    const int64_t amount = second == 1 ? timesLevel(first) : first;
    return CCDataTools::getRewardIconPathAndNameAndCount(type, first,
                                                         Reward::isThing(type) ? std::max(second, 1) : amount);
}

class ExchangeRows : public ActivityRows {
public:
    ExchangeRows(allActivityDialog& hub, const std::string& details) : ActivityRows(hub) {
        eachMember(readJson(details), [this](int number, const Json::Value& terms) {
            if (number < 1 || number > UINT8_MAX) return;
            Offer& offer = m_offers[number] = {{}, readRewards(jsonField(terms, "reward"), giftOf)};
            for (const Json::Value& one : jsonField(terms, "require"))
                if (one.isArray())
                    offer.requireList.push_back(CCDataTools::getRewardIconPathAndNameAndCount(
                        numberAt(one, 0), numberAt(one, 1), numberAt(one, 2)));
        });
    }

private:
    struct Offer {
        std::vector<Reward> requireList, rewardList;
    };

    void onExit() override {
        closeGifts();
        if (m_showsName) CCSuspensionLayer::sharedLayer()->closeSuspensionMsg();
        ActivityRows::onExit();
    }

    void addRows() override {
        m_icons = addMenu<MyTouchEventMenu>(m_rows, 1);
        for (const auto& entry : m_offers) addOffer(entry.first, entry.second);
    }
    void addOffer(int number, const Offer& offer) {
        const float top = -m_height;
        CCMenuItem* button = addClaim(
            addRewardRow(), [this, number] { confirm(number); }, "allactivity.haixian.exchange.text2");
        CCMenuItem* gift = addTextBtn(m_icons, {0, {"d632.png", nullptr}, "", {60, top - RowMiddle}},
                                      [this, &offer](CCObject* icon) { showGifts(static_cast<CCNode*>(icon), offer); });
        gift->setScale(0.8f);
        addSpriteFrame(gift, "d385.png", middle(gift));

        for (size_t k = 0; k < std::min(offer.requireList.size(), MostIcons); ++k) {
            const Reward& needed = offer.requireList[k];
            CCMenuItem* cell =
                addIconButton(m_icons, {133 + 55 * float(k), top - 34.5f}, 50,
                              [this, &needed](CCObject* icon) { showName(static_cast<CCNode*>(icon), needed.name); });
            addRewardIcon(cell, needed.icon, middle(cell), 50);
            const int64_t held = amountHeld(needed);
            const bool isEnough = held >= needed.count;
            CCLabel* label =
                addLabel(cell, to_str(held) + "/" + to_str(needed.count), {25, 0}, isEnough ? Green : White, 20);
            label->setAnchorPoint(BottomMiddle);
            label->setScale(50.f / 64);
            if (!isEnough) button->setEnabled(false);
        }
    }

    // The position for a popup beside a pressed icon. Empty if the finger has been lifted, or if the position lies
    // outside the list.
    std::optional<CCPoint> besideHeld(const CCNode* icon, float distance) const {
        const CCPoint at = m_icons->convertToScreen(icon->getPosition() + CCPoint{distance, 0});
        if (m_icons->getIsTouchBegin() && windowOnScreen().contains(at)) return at;
        return {};
    }
    void showName(const CCNode* icon, const std::string& name) {
        CCSuspensionLayer::sharedLayer()->closeSuspensionMsg();
        const auto at = besideHeld(icon, icon->getContentSize().width);
        m_showsName = at.has_value();
        if (!at) return;
        debugLog("name:%s", name.c_str());
        CCSuspensionLayer::sharedLayer()->showSuspensionMsg(name, *at, true);
    }
    void showGifts(const CCNode* icon, const Offer& offer) {
        closeGifts();
        const auto at = besideHeld(icon, 130);
        if (!at) return;
        const float stretch = (40 * float(offer.rewardList.size()) + 70) / 378;
        CCNode* popup = addToScene(make<CCNode>(), 100);
        m_giftPopup = popup;
        popup->setPosition({at->x, std::max(at->y, 190 * stretch * G::scaleY)});
        popup->setScale(G::scaleX, G::scaleY);
        CCSprite* panel = addSprite(popup, "UI/a/a127.png", {});
        panel->setScale(1, stretch);
        const float top = middle(panel).y * stretch;
        addLabel(popup, game_str("allactivity.haixian.exchange.text3"), {0, top - 12}, Green, 20);
        for (float y = top - 70; const Reward& reward : offer.rewardList) {
            addRewardIcon(popup, reward.icon, {-60, y}, 30);
            addLabel(popup, reward.caption(), {-30, y}, White, AlignLeft, 18);
            y -= 40;
        }
        scheduleOnce(&ExchangeRows::closeGifts, 1);
    }
    void closeGifts(float = 0) { discard(m_giftPopup); }

    void confirm(int number) {
        if (isAsking(S_2_C_SEA_FEST_EXCHANGE_GIFT, S_2_C_LOAD_SINGLE_EQUIPMENT_INFO)) return;
        if (loadDetails(number)) return;
        Packet_C2S_SeaFestExchangeGift message{uint8_t(number), {}};
        std::string needs;
        for (const Reward& needed : m_offers[number].requireList) {
            needs += (needs.empty() ? "" : "、") + needed.caption();
            if (needed.type != Reward::Item || needed.count <= 0 || needed.count > amountHeld(needed)) continue;
            const auto ids = plainestFirst(needed.value);
            if (needed.count > std::ssize(ids)) return refuse("eq.locking.error1");
            message.uniqueIds.insert(message.uniqueIds.end(), ids.begin(), ids.begin() + needed.count);
        }
        const auto agreed = [this, message] { exchange(message); };
        const bool isValuable = std::ranges::any_of(message.uniqueIds, [](int32_t id) { return worthOf(id) > Plain; });
        // Always ask before a valuable piece is lost, even if the player has switched the question off for plain ones.
        CCOKDialog* question = isValuable ? ask(agreed) : askOnce(CostNotice::ActivityExchange, agreed);
        question->setStr1(game_str("allactivity.haixian.exchange.text6", needs));
    }
    // After a login, the levels and attributes of equipment are unknown. Requests those of the needed pieces, and
    // continues when they have arrived. Returns false if nothing is missing.
    bool loadDetails(int number) {
        bool isMissing = false;
        for (const Reward& needed : m_offers[number].requireList) {
            if (needed.type != Reward::Item) continue;
            if (!ItemType::isEquipment(CCDataTools::getItemInfo(needed.value).number("type"))) continue;
            for (const int32_t id : G::getStorageDBIdById(needed.value)) {
                if (ItemStore::findDetails(uint32_t(id))) continue;
                isMissing = true;
                request(Packet_C2S_LoadSingleEquipmentInfo{uint32_t(id)}, {S_2_C_LOAD_SINGLE_EQUIPMENT_INFO},
                        [this, number] { confirm(number); });
            }
        }
        return isMissing;
    }
    void exchange(const Packet_C2S_SeaFestExchangeGift& message) {
        if (message.uniqueIds.size() > UINT8_MAX) return;
        G::s_handedInItems[message.offer] = message.uniqueIds;
        claim(message, S_2_C_SEA_FEST_EXCHANGE_GIFT, {this, &ExchangeRows::exchanged});
    }
    void exchanged() {
        const int number = G::s_seaFestExchangeGift.offer;
        debugLog("exchangeGift index:%d", number);
        if (number == 0) return;
        toast(game_str("allactivity.haixian.exchange.text4"));
        const auto& rewards = m_offers[number].rewardList;
        const float lowered = rewards.size() > 9 ? (float(rewards.size()) - 9.5f) * 24 : 0;
        for (const Reward& reward : rewards)
            toast(game_str("allactivity.haixian.exchange.text5", reward.caption()), Green, {400, 240 - lowered});
        m_hub.reload();
    }

    std::map<int, Offer> m_offers;
    MyTouchEventMenu* m_icons = nullptr;
    Weak<CCNode> m_giftPopup;
    bool m_showsName = false;
};

}  // namespace

ActivityRows* makeExchangeRows(allActivityDialog& hub, const std::string& details) {
    return make<ExchangeRows>(hub, details);
}
