// Opens the links of chat messages. Some links come from other players, so don't trust the values in them.
#include <algorithm>
#include <cctype>
#include <climits>
#include <cmath>

#include "app/DebugLog.h"
#include "config/LinkTo.h"
#include "config/lookups/entries.h"
#include "config/lookups/horses.h"
#include "config/lookups/skills.h"
#include "config/ReportKind.h"
#include "engine/Screen.h"
#include "features/arena/Arena.h"
#include "features/chat/CCChatDialog.h"
#include "features/chat/CCShowHorseLayer.h"
#include "features/chat/CCShowMadalInfo.h"
#include "features/economy/ResStorageItemInfoPanel.h"
#include "features/general_panels/CCGeneralInfoPanel.h"
#include "features/harem/BeautyCards.h"
#include "features/items/ItemInfoPanel.h"
#include "features/war_fight/WarFightMapLayer.h"
#include "scenes/battle/ReportLink.h"
#include "state/presentation.h"

static int number(const std::string& text, long most = 999'999'999) {
    return int(std::clamp(std::strtol(text.c_str(), nullptr, 10), -most, most));
}
constexpr long highestLevel = 9999;
static double decimal(const std::string& text) {
    const double value = std::strtod(text.c_str(), nullptr);
    return std::isfinite(value) ? std::clamp(value, -1e6, 1e6) : 0;
}

void CCChatDialog::menuLinkCallback(const std::string& link) {
    constexpr size_t any = SIZE_MAX;
    // The kinds of "event:" links, with the fewest and the most fields that they may have. The kind is the first field.
    static const struct {
        int kind;
        size_t fewest, most;
        void (CCChatDialog::*open)(const Fields&);
    } kinds[] = {
        {LinkTo::Item, 7, any, &CCChatDialog::showItem},
        {LinkTo::General, 19, any, &CCChatDialog::showGeneral},
        {ReportKind::Battle, 2, any, &CCChatDialog::playReport},
        {ReportKind::GroupBattle, 2, any, &CCChatDialog::playReport},
        {ReportKind::NewerGroupBattle, 2, any, &CCChatDialog::playReport},
        {ReportKind::Duel, 2, any, &CCChatDialog::playReport},
        {ReportKind::Arena, 3, 3, &CCChatDialog::playArenaReport},
        {LinkTo::Wife, 4, any, &CCChatDialog::showWife},
        {LinkTo::Friend, 5, any, &CCChatDialog::showFriend},
        {LinkTo::WarCity, 2, any, &CCChatDialog::openCity},
        {LinkTo::Stone, 3, 3, &CCChatDialog::showStone},
        {LinkTo::Medal, 3, 3, &CCChatDialog::showMedal},
        {LinkTo::Horse, 3, any, &CCChatDialog::showHorse},
    };
    debugLog("onClick Link=%s", link.c_str());
    Fields fields = CCDataTools::mySplit(link, ',');
    if (fields.empty()) return;
    const Fields parts = CCDataTools::mySplit(fields[0], ':');
    if (parts.size() == 1) return followInvitation(fields);
    if (parts.empty()) return;
    fields[0] = parts[1].substr(parts[1].starts_with(' '));
    for (const auto& [kind, fewest, most, open] : kinds)
        if (std::to_string(kind) == fields[0] && fields.size() >= fewest && fields.size() <= most)
            return (this->*open)(fields);
}

void CCChatDialog::showCard(CCNode* card) {
    for (CCNode* one : std::initializer_list<CCNode*>{m_itemCard, m_generalCard, m_stoneCard, m_horseCard})
        if (one) one->setVisible(one == card);
    m_cardBack->setVisible(card);
    m_cardCloseButton->setVisible(card);
}

void CCChatDialog::showItem(const Fields& fields) {
    ItemInfoPanel::Copy item{number(fields[2]), number(fields[3], highestLevel)};
    if (!CCDataTools::getItemInfo(item.itemId)) return;
    for (size_t i = 0; i < 3; ++i) {
        item.attrValues[i] = decimal(fields[4 + i]);
        if (fields.size() >= 10) item.etchIds[i] = uint32_t(number(fields[7 + i]));
    }
    m_itemCard->showItem(item);
    showCard(m_itemCard);
}

void CCChatDialog::showGeneral(const Fields& fields) {
    const auto at = [&](size_t field) { return number(fields[field], field == 3 ? highestLevel : 999'999); };
    const int reincarnations = number(fields[4], UINT8_MAX);
    if (!CCDataTools::getGeneralInfo(at(1))) return;
    if (decimal(fields[8]) == 0 && decimal(fields[9]) == 0 && decimal(fields[10]) == 0) {
        m_generalCard->showGeneral150(at(1), reincarnations, at(3), {at(16), at(17), at(18), at(15)}, fields[2], at(6),
                                      at(5), at(14));
    } else {
        // An attribute is the sum of its base value, the growth from all reincarnations, and the extra points.
        const auto attribute = [&](size_t growth, size_t base, size_t extra) {
            const auto hundredths = int64_t(decimal(fields[growth]) * 100);
            return float(hundredths * reincarnations / 100) + float(decimal(fields[base])) +
                   float(decimal(fields[extra]));
        };
        m_generalCard->showGeneral(at(1), at(3), fields[2], attribute(13, 10, 18), attribute(12, 9, 17),
                                   attribute(11, 8, 16), at(6), at(5), at(14), at(15));
    }
    showCard(m_generalCard);
}

void CCChatDialog::showMedal(const Fields& fields) {
    if (!CCShowMadalInfo::find(number(fields[1]))) return;
    showCard(nullptr);
    add(this, make<CCShowMadalInfo>(number(fields[1]), number(fields[2])), {50, 70}, 111);
}
void CCChatDialog::showStone(const Fields& fields) {
    const int stone = number(fields[1]);
    if (!CCDataTools::getAttStoneInfoById(stone)) return;
    const Reward shown = CCDataTools::getRewardIconPathAndNameAndCount(Reward::AttributeStone, stone);
    m_stoneCard->updateLocalInfosExt(shown.icon, shown.name, number(fields[2]), stone);
    showCard(m_stoneCard);
}
void CCChatDialog::showHorse(const Fields& fields) {
    const int horse = number(fields[1]), experience = number(fields[2]);
    if (!CCDataTools::getHorseCfgByIdent(horse)) return;
    buildWith(
        {"UI/a/a862_{1-4}.png"},
        [=, this] {
            if (!m_horseCard) m_horseCard = add(this, make<CCShowHorseLayer>(), {560, 410}, 105);
            m_horseCard->ShowHorse(horse, experience);
            showCard(m_horseCard);
        },
        [] {});
}

void CCChatDialog::showWife(const Fields& fields) {
    showBeauty(make<WifeInfoLayer>(fields[2], number(fields[1]), number(fields[3])));
}
void CCChatDialog::showFriend(const Fields& fields) {
    showBeauty(make<FriendInfoLayer>(fields[2], number(fields[1]), number(fields[3]), number(fields[4])));
}
void CCChatDialog::showBeauty(CCNode* card) {
    constexpr int tag = 995;
    removeChildByTag(tag);
    card->setTag(tag);
    add(this, card, {-168, -43}, 111);
}

void CCChatDialog::playReport(const Fields& fields) { ReportLink(fields[1]).play(number(fields[0])); }
void CCChatDialog::playArenaReport(const Fields& fields) {
    const ReportLink duel(fields[1]), battle(fields[2]);
    if (duel.isValid && battle.isValid)
        Arena::replay(this, duel.host.empty() ? battle.host : duel.host, duel.id, battle.id, "");
}

void CCChatDialog::openCity(const Fields& fields) {
    const std::string scene = Screen::className(typeid(*CCDirector::shared().getRunningScene()));
    if (scene != "WarFightResScene" && scene != "WarFightScene")
        return toast(game_str("worldfight.label.text269"), Yellow);
    WarFightMapLayer::s_needOpenCity = number(fields[1]);
    // Returns to the war's map, which is below this scene.
    if (scene != "WarFightScene") CCDirector::shared().popScene();
    removeFromParent();
}
