#include "features/general_training/GeneralReinforcedPanel.h"

#include <algorithm>
#include <set>

#include "config/CCDataTools.h"
#include "config/lookups/entries.h"
#include "config/lookups/generals.h"
#include "features/general_training/GeneralReinforcedInfo.h"
#include "net/messages/soldiers.h"
#include "state/decompose.h"
#include "state/general_training.h"
#include "state/generals.h"
#include "state/ownGeneral.h"

using namespace Protocol;

GeneralReinforcedList::GeneralReinforcedList(const std::vector<uint32_t>& soldierTypes, Callback<uint32_t> chosen)
    : m_soldierTypes(soldierTypes), m_chosen(std::move(chosen)) {
    setInitInfo(true, {}, {146, 20}, {175, 380});
    InitUi();
}
CCSize GeneralReinforcedList::OnInit() {
    auto* menu = add(m_content, make<MyMenu>());
    float y = -20;
    for (const uint32_t type : m_soldierTypes) {
        const CCMenuItem* button = addTextBtn(menu, {int(type), "c75", "", {63, y - 28}});
        getTextBtnLabel(button)->setString(CCDataTools::getSoldierInfo(int(type)).text("name"));
        y -= 40;
    }
    return {0, -y - 20};
}

GeneralReinforcedPanel::GeneralReinforcedPanel(uint32_t generalId, Callback<> closed) : m_closed(std::move(closed)) {
    const CCSprite* back = addSprite(this, "UI/a/a527.png", {}, BottomLeft);
    addLabel(this, game_str("general.Reinforced.label1"), {middle(back).x, 414}, Straw, 14);
    m_info = add(this,
                 make<GeneralReinforcedInfo>(Callback<>(this, &GeneralReinforcedPanel::onCancel),
                                             Callback<uint32_t>(this, &GeneralReinforcedPanel::Strength)),
                 {175, 0});
    UpdateReinforcedPanel(generalId);
}
void GeneralReinforcedPanel::onCancel() {
    m_closed();
    removeFromParent();
}

// Lists the soldiers that can be reinforced next for a general. If the game doesn't know yet what has already been
// reinforced for him, it requests this. Only one such request may be under way, because the game can't tell which
// general an answer belongs to.
void GeneralReinforcedPanel::UpdateReinforcedPanel(uint32_t generalId) {
    m_generalId = generalId;
    updateReinforcedList();
    if (isAsking(S_2_C_REINFORCED_SOLDIER_INFO) || G::generalReinforcedSoliderInfo.contains(int32_t(generalId))) return;
    request(
        Packet_C2S_ReinforcedSoldierInfo{generalId}, {S_2_C_REINFORCED_SOLDIER_INFO},
        [this, generalId] { waitStrengRes(generalId); }, Quietly);
}
void GeneralReinforcedPanel::waitStrengRes(uint32_t generalId) {
    const std::map<int, int> reinforced = CCDataTools::getReinforcedSoldierIds();
    std::vector<int32_t> done;
    for (const std::string& pair : CCDataTools::mySplit(G::allReinforcedSoliderInfo.types, '|')) {
        const std::vector<std::string> types = CCDataTools::mySplit(pair, ',');
        if (types.size() < 2) continue;
        const int from = std::atoi(types[0].c_str()), to = std::atoi(types[1].c_str());
        done.push_back(from);
        const auto usual = reinforced.find(from);
        if (usual != reinforced.end() && usual->second != to) done.push_back(usual->second);
    }
    G::generalReinforcedSoliderInfo[int32_t(generalId)] = std::move(done);
    UpdateReinforcedPanel(m_generalId);
}

void GeneralReinforcedPanel::updateReinforcedList(uint32_t chosenType) {
    const std::map<int, int> reinforced = CCDataTools::getReinforcedSoldierIds();
    const auto done = G::generalReinforcedSoliderInfo.find(int32_t(m_generalId));
    auto* found = ownGeneral(m_generalId);
    std::set<int> categories, offered;
    if (found && done != G::generalReinforcedSoliderInfo.end())
        for (const uint32_t type : {found->soldierType1, found->soldierType2}) {
            const CCXMLData soldier = CCDataTools::getSoldierInfo(int(type));
            if (soldier.number("level") > 3) categories.insert(soldier.number("type"));
        }
    for (const auto& [from, to] : reinforced)
        if (categories.contains(CCDataTools::getSoldierInfo(from).number("type")) &&
            !std::ranges::count(done->second, from))
            offered.insert(from);
    // If an offered type can be reinforced into another offered type, leave out the second. The player must reinforce
    // them in order.
    for (const int from : std::set<int>(offered)) offered.erase(reinforced.at(from));

    discard(m_list);
    m_list = make<GeneralReinforcedList>(std::vector<uint32_t>(offered.begin(), offered.end()),
                                         Callback<uint32_t>(m_info, &GeneralReinforcedInfo::updateGeneralSoldiers));
    addChild(m_list);
    if (!offered.contains(int(chosenType))) chosenType = offered.empty() ? 0 : uint32_t(*offered.begin());
    m_info->updateGeneralSoldiers(chosenType);
}

void GeneralReinforcedPanel::Strength(uint32_t soldierType) {
    request(Packet_C2S_ReinforcedSoldier{m_generalId, soldierType}, {S_2_C_REINFORCED_SOLDIER},
            &GeneralReinforcedPanel::waitReinforcedRes, Quietly);
}
void GeneralReinforcedPanel::waitReinforcedRes() {
    if (G::reinforcedSolider.generalId != m_generalId) return;
    toast(game_str("general.Reinforced.sucess"), Yellow);
    const uint32_t selected = m_info->getSoldierType();
    updateReinforcedList(selected);
    if (m_info->getSoldierType() != selected) m_info->ignoreHastyTaps();
}
