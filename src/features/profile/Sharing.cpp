#include "features/profile/Sharing.h"

#include "app/CCGameSysTools.h"
#include "config/lookups/activities.h"
#include "config/lookups/entries.h"
#include "state/web.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCProgress.h"
#include "ui/WaitsForProgress.h"
#include "web/CCGameHttp.h"

static const Opens<CCSharedWeiBoDialog> NAMELESS;
static const Opens<CCShareNodeLayer> NAMELESS{[] { addToScene(make<CCShareNodeLayer>(2, 0)); }};

struct SocialPlatform {
    const char *lit, *pressed, *grey;
    const char *token, *connect, *agent;
    void (*share)(const std::string&);

    bool isConnected() const { return !CCGameSysTools::getInfo(token).empty(); }
};
static constexpr SocialPlatform SocialPlatforms[] = {
    {"c257_1.png", "c257_2.png", "c257_3.png", "getYoxWeiboAccessToken", "yoxShared", "yox",
     CCGameSysTools::shareYoxNode},
    {"c259_1.png", "c259_2.png", "c259_3.png", "getSinaWeiboAccessToken", "sinaShared", "sina",
     CCGameSysTools::shareSinaNode},
    {"c258_1.png", "c258_2.png", "c258_3.png", "isRenrenOk", "renrenShared", "renren",
     CCGameSysTools::shareRenrenNode}};
static auto connectedPlatforms() { return std::ranges::count_if(SocialPlatforms, &SocialPlatform::isConnected); }
static constexpr CCPoint ShareToastPlace{400, 350};

// Connecting the account to social platforms

bool CCSharedWeiBoDialog::isOffered() { return CCGameSysTools::getInfo("getChanelPlatForm") != "porvantelo"; }

CCSharedWeiBoDialog::CCSharedWeiBoDialog() : SystemPage(make<MyMenuNotPass>()) {
    addLabel(this, game_str("gameshared.text1"), {400, 423}, Straw, 20);
    for (size_t i = 0; i < m_connections.size(); ++i) {
        m_connections[i].isSettled = SocialPlatforms[i].isConnected();
        showState(i, m_connections[i].isSettled);
    }
    addRow(this,
           {{game_str("gameshared.text7"), Green},
            {game_str("gameshared.text8"), Yellow},
            {game_str("gameshared.text9"), Green}},
           {400, 90});
    if (connectedPlatforms() < 3) schedule(&CCSharedWeiBoDialog::checkStatus, 0.5f);
}

void CCSharedWeiBoDialog::showState(size_t index, bool isConnected) {
    Connection& connection = m_connections[index];
    const SocialPlatform& platform = SocialPlatforms[index];
    discard(connection.button);
    connection.isShown = isConnected;
    connection.button =
        addTextBtn(m_menu, {int(index),
                            {isConnected ? platform.lit : platform.grey, platform.pressed, platform.grey},
                            isConnected ? "gameshared.text4" : "gameshared.text5",
                            {200 * float(index + 1), 260},
                            isConnected ? Straw : ccColor3B{179, 179, 179},
                            20});
    getTextBtnLabel(connection.button)->setPosition(middle(connection.button).x, 0);
}

void CCSharedWeiBoDialog::OnClick(int platform) { CCGameSysTools::setInfo(SocialPlatforms[platform].connect, "__"); }

void CCSharedWeiBoDialog::checkStatus(float) {
    for (size_t i = 0; i < m_connections.size(); ++i) {
        Connection& connection = m_connections[i];
        const bool isConnected = SocialPlatforms[i].isConnected();
        if (isConnected != connection.isShown) showState(i, isConnected);
        // All rewards use the same variable for the answer. So request the next one only after the previous answer.
        if (!isConnected || connection.isSettled || m_isClaiming) continue;
        m_isClaiming = true;
        claim(i);
        when([] { return !CCGameHttp::bindRewardRes.empty(); }, &CCSharedWeiBoDialog::rewarded);
    }
    if (std::ranges::all_of(m_connections, &Connection::isSettled)) unschedule(&CCSharedWeiBoDialog::checkStatus);
}
void CCSharedWeiBoDialog::claim(size_t platform) {
    m_connections[platform].isSettled = true;
    CCGameHttp::sharedGameHttp()->bindWeiboReward(SocialPlatforms[platform].agent);
}
void CCSharedWeiBoDialog::rewarded() {
    m_isClaiming = false;
    const std::string& answer = CCGameHttp::bindRewardRes;
    if (answer != "true")
        return toast(answer == "false" ? game_str("gameshared.text13") : answer, Red, ShareToastPlace);
    CCNoticeLayer::sharedNoticeLayer()->showRoundMsg("gameshared.text10", "gameshared.text12",
                                                     game_str("gameshared.text11"), "0x00ff00", "0xffff00",
                                                     ShareToastPlace);
}

void CCSharedWeiBoDialog::menuCloseCallback(CCObject*) {
    // Claim the rewards of all newly connected platforms now. When this dialog opens again, they count as already
    // rewarded.
    for (size_t i = 0; i < m_connections.size(); ++i)
        if (SocialPlatforms[i].isConnected() && !m_connections[i].isSettled) claim(i);
    if (!std::exchange(G::isShareNodeWeibo, false)) addToScene(make<CCSysDialog>());
    removeFromParent();
}

// Sharing a moment of the game

CCShareNodeLayer::CCShareNodeLayer(int ident, int parameter)
    : m_ident(ident), m_parameter(parameter), m_node(CCDataTools::getShareNodeProperty(ident)) {
    G::isShareNodeWeibo = true;
    schedule(&CCShareNodeLayer::waitNewBieGuide, 0.6f);
    CCProgress::openProgress();
}
void CCShareNodeLayer::waitNewBieGuide(float) {
    CCProgress::closeProgress();
    CCScene* scene = CCDirector::shared().getRunningScene();
    if (scene->getChildByTag(WaitsForProgress::Tag)) return;
    unschedule(&CCShareNodeLayer::waitNewBieGuide);
    build();
    auto* framed = dynamic_cast<CCDialogBase1*>(scene->getChildByTag(CCDialogBase1::UsualTag));
    if (framed && !scene->getChildByTag(CCDialogBase1::KeepsTag)) framed->removeFromParent();
}

std::string CCShareNodeLayer::picture() const {
    const std::string numbered = "Image/shared" + to_str(m_ident) + "_" + to_str(m_parameter);
    switch (m_ident) {
        case 1: return numbered + ".png";
        case 2:
        case 3: return "Image/shared2.png";
        case 5:
        case 6: return numbered + ".jpg";
        case 11:
        case 12:
        case 13:
        case 15: return "Image/" + CCDataTools::getItemInfo(m_parameter).text("icon");
        default: return m_node.text("icon");
    }
}
std::string CCShareNodeLayer::message() const {
    static constexpr const char* joined[] = {"sharenode.join1", "sharenode.join2", "sharenode.join3"};
    if (m_ident != 1) return m_node.text("content");
    return m_parameter >= 1 && m_parameter <= 3 ? game_str(joined[m_parameter - 1]) : "";
}
static std::string shareReward(const CCXMLData& node) {
    return game_str("sharenode.gold") + to_str(node.number("gold"));
}

void CCShareNodeLayer::build() {
    CCSprite* panel = addSprite(this, "UI/a/a158.png", {400, 240});
    addLabel(panel, game_str("sharenode.titlename"), {middle(panel).x, panel->getContentSize().height - 20}, Straw, 21);
    addPicture(this, picture(),
               {.scale = m_ident == 2 || m_ident == 3 ? 0.6f : 1, .at = CCPoint{260, 300}, .placeholder = ""});
    addLabel(this, m_node.text("tip"), {335, 310}, Cream, 18)->setAnchorPoint(BottomLeft);
    addLabel(this, m_node.text("tip1"), {335, 285}, Cream, 18)->setAnchorPoint(BottomLeft);
    CCSprite* bar = addPicture(this, "UI/a/a406_1.png", {.at = CCPoint{400, 150}, .placeholder = ""});
    bar->setContentSize({517, 42});
    addLabel(bar, game_str("sharenode.sharegetmoney"), {80, 21}, Cream, AlignLeft, 18);
    addSpriteFrame(bar, "d625_1.png", {245, 21});
    addLabel(bar, shareReward(m_node), {275, 21}, Straw, AlignLeft, 18);
    const auto connected = connectedPlatforms();
    addLabel(this,
             game_str(connected == 0  ? "sharenode.bindnotice1"
                      : connected < 3 ? "sharenode.bindnotice2"
                                      : "sharenode.bindnotice3"),
             {400, 60}, Green, 18);
    auto* menu = add(this, make<MyMenu>());
    addTextBtn(menu, {0, "c222", "sharenode.sharefriend", {400, 100}, Straw, 21}, {this, &CCShareNodeLayer::share});
    addTextBtn(menu, {0, "c52", "", {700, 430}}, {this, &CCShareNodeLayer::menuCloseCallback});
}

void CCShareNodeLayer::share() {
    if (connectedPlatforms() > 0) return schedule(&CCShareNodeLayer::shareRes, 0.2f);
    if (!CCSharedWeiBoDialog::isOffered()) return;
    // CCSharedWeiBoDialog clears this flag when it closes. So set it again each time.
    G::isShareNodeWeibo = true;
    addToScene(make<CCSharedWeiBoDialog>(), 200);
}
void CCShareNodeLayer::shareRes(float) {
    if (!CCGameHttp::sharedGameHttp()->shareNode(m_ident)) return;
    unschedule(&CCShareNodeLayer::shareRes);
    when([] { return !CCGameHttp::s_isShardEnd.empty(); }, &CCShareNodeLayer::booked);
    for (const SocialPlatform& platform : SocialPlatforms)
        if (platform.isConnected()) platform.share(message());
}
void CCShareNodeLayer::booked() {
    if (CCGameHttp::s_isShardEnd == "true")
        CCNoticeLayer::sharedNoticeLayer()->showRoundMsg("sharenode.join4", "sharenode.join5", shareReward(m_node),
                                                         "0x00ff00", "0xffff00", ShareToastPlace);
    else
        toast(game_str("sharenode.join6"), Red, ShareToastPlace);
    removeFromParent();
}
