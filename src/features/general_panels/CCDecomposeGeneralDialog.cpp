#include "features/general_panels/CCDecomposeGeneralDialog.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "engine/Json.h"
#include "features/general_panels/DecomposeReturns.h"
#include "features/general_panels/GeneralDetails.h"
#include "net/messages/character.h"
#include "net/messages/epiphany.h"
#include "net/messages/events.h"
#include "net/messages/items.h"
#include "state/CCDataUitls.h"
#include "state/decompose.h"
#include "state/event_details.h"
#include "state/events.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/CCOKDialog.h"
#include "ui/eachChange.h"
#include "ui/FetchedPictures.h"
#include "ui/tellForceChange.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

static const Opens<CCDecomposeGeneralDialog> NAMELESS{
    [] { addToScene(make<CCDecomposeGeneralDialog>(1, nullptr, true, 0), 60); }};

// Lists what the player gets back, in two columns.
class CCReturnInfoList : public CCDialogViewUiExt {
public:
    explicit CCReturnInfoList(std::vector<decomposeReturnInfo> rows) : CCDialogViewUiExt(0), m_rows(std::move(rows)) {}

private:
    CCSize OnInit() override {
        constexpr float height = 60;
        for (size_t i = 0; i < m_rows.size(); ++i) {
            const CCPoint at{i % 2 ? 430.f : 210.f, 20 - height * float(i / 2)};
            addPicture(m_content, m_rows[i].icon, {.size = {56, 56}, .at = at});
            addMultiLineLabel(m_content, m_rows[i].text, {250, 20}, {at.x + 25, at.y}, White, AlignLeft, 13,
                              LeftMiddle);
        }
        return {0, height * float((m_rows.size() + 1) / 2)};
    }
    const std::vector<decomposeReturnInfo> m_rows;
};

class CCDecomposeExplain : public Dialog {
public:
    explicit CCDecomposeExplain(const std::string& text) {
        CCSprite* panel = addSprite(this, "UI/a/a145.png", {400, 240});
        addLabel(panel, game_str("dialog.investment.text1"), {275, 255}, Sand, 20);
        addMultiLineLabel(panel, text, {480, 150}, {40, 250}, Sand, AlignLeft, 18, TopLeft);
        addTextBtn(add(this, make<MyMenuNotPass>()), {0, "c48", "dialog.investment.text7", {400, 140}, Sand},
                   {this, &CCDecomposeExplain::menuCloseCallback});
    }
};

// Display: the general, the event's terms, and the refund

CCDecomposeGeneralDialog::CCDecomposeGeneralDialog(int generalId, CCDialogBase1* opener, bool byActivity, int itemId)
    : m_generalId(generalId), m_opener(opener), m_byActivity(byActivity), m_itemId(uint32_t(itemId)) {
    dimScreen();
    m_panel = addSized(this, "UI/a/a589.png", {544, 429}, {400, 240});
    m_menu = add(m_panel, make<MyMenuNotPass>(), {}, 50);
    addTextBtn(m_menu, {0, "c272", "", {525, 410}}, {this, &CCDecomposeGeneralDialog::menuCloseCallback});
    const GeneralDetails general{uint32_t(generalId)};
    if (!general.own || !general.row) return;
    addGeneral(general);
    if (byActivity) {
        m_countdownLabel = addLabel(m_panel, "", {200, 310}, Yellow, AlignLeft, 15);
        addLabel(m_panel, game_str("dialog.decompose.text2"), {200, 280}, Red, AlignLeft, 15);
        setDecomposeNeedRateAndGold(generalId);
        updateLeftTime(0);
        schedule(&CCDecomposeGeneralDialog::updateLeftTime, 1);
        // The reset may require a recharge, which can arrive while this dialog is open.
        eachChange(
            this, [] { return G::accinfo.rechargeTotal; }, [] { send(Packet_C2S_RebuildGeneralInfo()); });
    } else if (const auto item = G::itemMap.find(m_itemId); item != G::itemMap.end()) {
        const CCXMLData row = CCDataTools::getItemInfo(item->second.itemId);
        m_itemName = row.text("name");
        m_returnRate = row.number("effectValue");
    }
    if (m_returnRate > 0)
        addLabel(m_panel, game_str("dialog.decompose.text33") + to_str(m_returnRate) + "%",
                 {byActivity ? 400.f : 230.f, 310}, Green, AlignLeft, 15);
    addTextBtn(m_menu, {Decompose, {"c47", 3}, "general.info.label11", {270, 30}, Sand});
    addTextBtn(m_menu, {Explain, "c48", "dialog.supercampaign.text3", {450, 30}, Sand});

    const auto id = uint32_t(generalId);
    const Callback<> told(this, &CCDecomposeGeneralDialog::createReturnInfoList);
    request(Packet_C2S_GeneralEpiphanyInfo{id}, {S_2_C_GENERAL_EPIPHANY_INFO}, told);
    request(Packet_C2S_LoadRewardGeneralInfo{id}, {S_2_C_LOAD_REWARD_GENERAL_INFO}, told);
    request(Packet_C2S_ReinforcedSoldierInfo{id}, {S_2_C_REINFORCED_SOLDIER_INFO}, told);
}
void CCDecomposeGeneralDialog::addGeneral(const GeneralDetails& general) {
    m_name = general.own->name.str();
    constexpr CCPoint portrait{90, 340};
    addPicture(m_panel, "UI/a/a168.png", {.size = {96, 96}, .at = portrait, .placeholder = ""});
    addPicture(m_panel, "Image/" + general.row.text("icon"), {.size = {75, 75}, .at = portrait});
    addPicture(m_panel, "UI/a/a591.png", {.at = CCPoint{315, 350}, .placeholder = ""});
    const auto addState = [&](float x, int level, ccColor3B color) {
        addLabel(m_panel, m_name, {x, 360}, color, AlignLeft, 20);
        addLabel(m_panel, game_str("dialog.decompose.text3", level), {x, 340}, White, AlignLeft, 20);
    };
    addState(230, general.level, general.nameColor());
    addState(360, 1, White);
}

// Reads the event's terms for this general: the price of the reset, and the percentage that the player gets back.
void CCDecomposeGeneralDialog::setDecomposeNeedRateAndGold(int generalId) {
    const Json::Value event = readJson(G::s_demoteInfoExt.text.str());
    for (const Json::Value& generals : jsonField(event, "generallist")) {
        const Json::Value& terms = jsonField(generals, to_str(generalId).c_str());
        if (!terms.isArray()) continue;
        m_goldCost = jsonNumber(terms.get(0u, 0));
        m_returnRate = jsonNumber(terms.get(1u, 0));
    }
}

// Closes the dialog when the event ends. But if the player has reset the general just before, it waits for the reply.
void CCDecomposeGeneralDialog::updateLeftTime(float) {
    const auto left = std::max<int64_t>(0, int64_t(G::s_demoteExt.endTime) - CCDataUitls::serverTime());
    if (left == 0 && !isAsking(S_2_C_REBUILD_GENERAL)) return menuCloseCallback();
    m_countdownLabel->setString(game_str("dialog.decompose.text24", CCDataUitls::getTimeHourStr(int32_t(left))));
}
// Runs after each of the three replies. The list needs all of them.
void CCDecomposeGeneralDialog::createReturnInfoList() {
    if (--m_missingAnswers > 0) return;
    addList(make<CCReturnInfoList>(DecomposeReturns(uint32_t(m_generalId), m_returnRate).all()), {200, 90}, {450, 180},
            1);
}

// Resetting the general

void CCDecomposeGeneralDialog::OnClick(int tag) {
    if (tag == Explain) {
        addToScene(make<CCDecomposeExplain>(game_str("dialog.decompose.text23")), 65);
    } else if (m_byActivity) {
        ask({this, &CCDecomposeGeneralDialog::decomposeByActivity}, 70)
            ->setStr1(game_str("dialog.decompose.text21", m_goldCost, m_name));
    } else if (!m_itemName.empty()) {
        ask({this, &CCDecomposeGeneralDialog::decomposeByItem}, 70)
            ->setStr1(game_str("dialog.decompose.text34", m_itemName, m_name));
    }
}
void CCDecomposeGeneralDialog::decomposeByActivity() {
    const auto& done = G::s_rebuildGeneralInfo;
    if (G::s_demoteStateExt != 0 && (done.paidGold < G::s_demoteNeedPayNum || done.spentGold < G::s_demoteNeedCostNum))
        return refuse("dialog.decompose.text31");
    if (m_goldCost > int64_t(G::charInfo.gold)) return refuse("horse.error.text01");
    request(Packet_C2S_RebuildGeneral{uint32_t(m_generalId)}, {S_2_C_REBUILD_GENERAL},
            &CCDecomposeGeneralDialog::waitRebuildGeneralMsg);
    tellForceChange();
}
void CCDecomposeGeneralDialog::decomposeByItem() {
    request(Packet_C2S_RebuildGeneralByItem{m_itemId, uint32_t(m_generalId)}, {S_2_C_REBUILD_GENERAL_BY_ITEM},
            &CCDecomposeGeneralDialog::waitRebuildGeneralByItemMsg);
    tellForceChange();
}

void CCDecomposeGeneralDialog::waitRebuildGeneralMsg() {
    menuCloseCallback();
    if (m_opener) m_opener->reloadView();
}
void CCDecomposeGeneralDialog::waitRebuildGeneralByItemMsg() {
    toast(game_str("general.demote.text14"));
    menuCloseCallback();
}
