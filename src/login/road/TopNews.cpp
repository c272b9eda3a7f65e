/*
 * Shows a start page with up to three news entries beside buttons for a document, logout, play and
 * an app. The constructor requests the news and waits until `s_getTopInfoEnd` is filled, then
 * `showNews` adds the entries to the same menu. `OnClick` tells the fixed buttons and the news
 * apart by their numbers.
 */
#include "login/road/TopNews.h"

#include <algorithm>

#include "app/CCGameSysTools.h"
#include "login/servers/CCExchangeServiverDialog.h"
#include "state/GameUserData.h"
#include "ui/Captions.h"
#include "web/CCGameHttp.h"

static const Opens<TopNews> NAMELESS;

TopNews::TopNews() {
    scaleToScreen(this);
    addSprite(this, "JP_a001.png", {}, BottomLeft);
    addSprite(this, "JP_d001.png", {225, 80});
    m_menu = add(this, make<MyMenu>());
    static constexpr Button buttons[] = {
        {Notice, "JP_c001", "", {670, 105}},
        {Logout, "JP_c002", "", {670, 50}},
        {Play, "JP_c003", "", {225, 180}},
        {App, {"c001_1_jp.png", "c001_1_jp.png"}, "", {29, 451}},
    };
    addTextBtns(m_menu, buttons);
    CCGameHttp::sharedGameHttp()->getTopInfo();
    when([] { return !CCGameHttp::s_getTopInfoEnd.empty(); }, &TopNews::showNews);
}

void TopNews::showNews() {
    // Any answer but "true" leaves the page without news, but its buttons still work.
    if (CCGameHttp::s_getTopInfoEnd != "true") return;
    auto& news = GameUserData::s_topnewsInfo;
    for (int i = 0; i < std::min(int(news.size()), 3); ++i) {
        auto& entry = news[size_t(i)];
        // The rows go down in steps of 20, so the third entry is at 115 - 40 = 75.
        const float y = 115 - 20 * float(i);
        const std::string& subject = entry["subject"];
        const std::string shown = shortened(subject, 40, 14);
        addLabelBtn(m_menu, FirstNews + i, shown, {40, y}, Straw)->setAnchorPoint(LeftMiddle);
        addLabel(this, entry["date"], {360, y}, Straw, AlignLeft);
    }
}

void TopNews::OnClick(int item) {
    if (item == Notice) CCGameSysTools::setInfo("openDocument", "__");
    if (item == Logout) CCGameSysTools::setInfo("logoutTralbo", "__");
    if (item == App) CCGameSysTools::setInfo("openTralboApp", "__");
    // News buttons are numbered from `FirstNews`, so item 12 opens the link of entry 2.
    if (item >= FirstNews) CCGameSysTools::toPay(GameUserData::s_topnewsInfo[size_t(item - FirstNews)]["link"]);
    if (item != Play) return;
    addToScene(CCExchangeServiverDialog::onTheWayIn());
    removeFromParent();
}
