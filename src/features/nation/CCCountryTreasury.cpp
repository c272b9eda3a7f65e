// Shows the country's treasury, which officers fill with gold and give out as largess.
#include "features/nation/CCPoliticsDialog.h"
#include "net/messages/nation.h"
#include "state/nation.h"
#include "state/nation_politics.h"

using namespace Protocol;

class CCCountryTreasury : public CCPoliticsDialog {
public:
    CCCountryTreasury();

private:
    static constexpr CCPoint AtInjecting{562, 65};

    void showTreasury();
    void inject();
    void injected();

    std::array<CCLabel*, 4> m_rewards;
    CCSprite *m_fill, *m_level, *m_threshold;
    CCLabelBMFont* m_value;
    CCMenuItem* m_largess;
};

static const Opens<CCCountryTreasury> NAMELESS;
CCPoliticsDialog* makeCountryTreasury() { return make<CCCountryTreasury>(); }

CCCountryTreasury::CCCountryTreasury() : CCPoliticsDialog(Treasury) {
    CCSprite* panel = addSprite(this, "UI/a/a393.png", {400, 221});
    addPicture(panel, "UI/a/a387.png", {.at = {{264, 243}}, .placeholder = ""});
    addLabel(panel, game_str("politics.show"), {270, 50}, White, 18);
    CCSprite* gauge = addSpriteFrame(panel, "d761.png", {550, 243});
    m_fill = addSpriteFrame(gauge, "d761_1.png", {25, 39}, BottomLeft);
    m_fill->setVisible(false);
    m_value = addNumber(gauge, {middle(gauge).x, 30}, Middle, Straw);
    m_value->setString("0");
    m_level = addSpriteFrame(gauge, "d765.png", {71, 200});
    m_threshold = addSpriteFrame(gauge, "d765.png", {71, 200});
    CCSprite* plate = addSpriteFrame(panel, "d760.png", {693, 252});
    addLabel(plate, game_str("politics.rewards"), {middle(plate).x, 150}, Straw, 21);
    for (size_t i = 0; i < m_rewards.size(); ++i)
        m_rewards[i] =
            addLabel(plate, "", {middle(plate).x, 110 - 25 * float(i)}, std::array{White, Straw, Cream, Cream}[i], 18);
    auto* menu = add(this, make<MyMenu>());
    addTextBtn(menu, {0, "c233", "", {562, 51}}, {this, &CCCountryTreasury::inject});
    m_largess = addTextBtn(menu, {1, {"c68", 3}, "politics.largrasspeople", {700, 51}}, [this] {
        ask(
            game_str("politics.iscangivemoney"),
            [this] { Nation::giveLargess(this, m_notices, [] { send(Packet_C2S_LoadTreasury()); }); }, 50);
    });
    m_largess->setVisible(false);

    request(Packet_C2S_LoadTreasury(), {S_2_C_LOAD_TREASURY}, &CCCountryTreasury::showTreasury, EachTime);
}

void CCCountryTreasury::showTreasury() {
    const Packet_S2C_LoadTreasury& treasury = G::loadTreasury;
    const char* const keys[] = {"politics.money", "politics.wealth.goal", "politics.food", "politics.soul"};
    for (size_t i = 0; i < m_rewards.size(); ++i)
        m_rewards[i]->setString(game_str(keys[i]) + to_str(treasury.rewards[i]));
    const float share = float(treasury.value) / 1000, height = m_fill->getContentSize().height;
    m_fill->setScaleY(share);
    m_fill->setVisible(true);
    m_level->setPosition({71, 39 + height * share});
    m_threshold->setPosition({71, 39 + height * std::min(share, 0.2f)});
    m_value->setString(to_str(treasury.value));
    const auto& officers = G::loadmainInfo.officers;
    m_largess->setVisible(treasury.value > 199 && Nation::may(Nation::Largess));
    m_largess->setEnabled(officers.empty() || officers[0].hasRights != 1);
}
void CCCountryTreasury::inject() {
    if (!Nation::may(Nation::Inject)) return m_notices->showMsg("politics.notrecharge", "0xff0000", AtInjecting);
    if (G::charInfo.gold <= 1) return m_notices->showMsg("politics.notgoal", "0xff0000", AtInjecting);
    ask(
        game_str("politics.notice"),
        [this] { request(Packet_C2S_InjectFunds(), {S_2_C_INJECT_FUNDS}, &CCCountryTreasury::injected, Quietly); }, 50);
}
void CCCountryTreasury::injected() {
    const char* const keys[] = {"politics.wealthrecharge", "politics.fullwealth", "politics.failth"};
    m_notices->showMsg(keys[std::min<int>(G::politicsRet, 2)], G::politicsRet == 0 ? "0xffff99" : "0xff0000",
                       AtInjecting);
    if (G::politicsRet == 0) m_value->setString(to_str(G::politicsResourceVal));
    send(Packet_C2S_LoadTreasury());
}
