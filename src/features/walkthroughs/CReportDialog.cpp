/*
 * Downloads the shared reports of one country and redraws the list when the download ends. A tab
 * press goes through getReportData to load, which starts the request or waits until the HTTP
 * client is free, and then loaded refreshes the view. The reports don't pass through this class:
 * CReportView reads them from the static containers in GameUserData.
 */
#include "features/walkthroughs/CReportDialog.h"

#include "features/walkthroughs/CReportView.h"
#include "net/messages/character.h"
#include "state/campaign.h"
#include "web/CCGameHttp.h"

static const Opens<CReportDialog> NAMELESS{[] { CReportDialog::addDialogToScene(); }};

static void forgetClearReports() {
    GameUserData::s_report_data.clear();
    GameUserData::s_report_gen.clear();
}

void CReportDialog::OnInit() {
    CCSprite* back = addSprite(this, "UI/a/share_glBg.png", {400, 240});
    const auto [width, height] = back->getContentSize();
    CCMenu* menu = add(back, make<MyMenuNotPass>(), {}, 50);
    addTextBtn(menu, {1, "c52", "", {width - 11, height - 18}}, {this, &CReportDialog::menuCloseCallback});
    const Frames looks{"UI/a/share_menu1.png", "UI/a/share_menu2.png"};
    // The order here decides the country: index 0 asks for country 1, index 1 for country 2. It
    // differs from the order on screen, where the third entry stands leftmost at x 250.
    const Button tabs[] = {{3, looks, "report.biaoti.shu", {400, 400}, CReportView::Ink, 20},
                           {4, looks, "report.biaoti.wu", {550, 400}, CReportView::Ink, 20},
                           {2, looks, "report.biaoti.wei", {250, 400}, CReportView::Ink, 20}};
    for (size_t i = 0; i < std::size(tabs); ++i) {
        CCMenuItemSprite* tab = addTextBtn(menu, tabs[i], [this, i] { getReportData(int(i) + 1); });
        m_chosenLooks[i] = addSprite(tab->getLook(CCMenuItemSprite::Normal), looks.selected, {}, BottomLeft);
    }
    forgetClearReports();  // the old reports may be about another army
    // Comes after the loop, because getReportData uses the highlight of each tab.
    getReportData(G::charInfo.country);
}
void CReportDialog::OnInitScrollView(std::vector<InitViewStu>& views) {
    views.push_back({make<CReportView>(), {0, 20}, {800, 360}});
}

void CReportDialog::getReportData(int country) {
    for (size_t i = 0; i < m_chosenLooks.size(); ++i) m_chosenLooks[i]->setVisible(int(i) + 1 == country);
    // Ends the wait of the tab chosen before. Otherwise its retry could still start a download for
    // the old country.
    stopWaiting();
    load(country);
}
void CReportDialog::load(int country) {
    const auto isFree = [] { return !CCGameHttp::isBusy(); };
    // If the request can't start now, load calls itself again once the client is free. A started
    // request is waited for until it succeeds or the client falls idle, so a failed download
    // reaches loaded as well.
    if (CCGameHttp::sharedGameHttp()->getReportData(to_str(G::army.number("ident")), to_str(country)))
        when([isFree] { return CCGameHttp::getReportDataEnd || isFree(); }, &CReportDialog::loaded, Quietly);
    else
        when(
            isFree, [this, country] { load(country); }, Quietly);
}
void CReportDialog::loaded() {
    if (!CCGameHttp::getReportDataEnd) {
        forgetClearReports();  // the old reports may belong to another tab
        toast(game_str("download.texttext1"), Red);
    }
    RefreshView(0);
}
