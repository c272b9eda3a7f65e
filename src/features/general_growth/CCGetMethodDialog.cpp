#include "features/general_growth/CCGetMethodDialog.h"

#include <json/value.h>

#include <algorithm>

#include "config/CCGameEntityManager.h"
#include "config/lookups/campaigns.h"
#include "config/lookups/entries.h"
#include "net/messages/character.h"
#include "scenes/CCGameCampainSence.h"
#include "ui/CCDialogViewUiExt.h"

static const Opens<CCGetMethodDialog> NAMELESS{[] {
    Json::Value model;
    model["itemId"] = 5;
    CCGetMethodDialog::addDialogToScene(nullptr, model);
}};

// Lists the armies of normal campaigns that drop the item, with one row for each matching `DropItem` entry.
class CCGetMethosView : public CCDialogViewUiExt {
public:
    explicit CCGetMethosView(int itemId) : m_itemId(itemId) {}

private:
    CCSize OnInit() override;
    void OnClick(int campaignId) override;

    const int m_itemId;
};

void CCGetMethodDialog::OnInit() {
    const CCXMLData item = CCDataTools::getItemInfo(m_json["itemId"].asInt());
    if (!item) return Close();
    m_itemId = item.number("ident");
    CCSprite* back = addSprite(this, "UI/a/a217.png", {400, 240});
    addLabel(back, game_str("skill.upgrade.text8"), {middle(back).x, back->getContentSize().height - 10}, Sand, 18);
    addLabel(back, item.text("name") + game_str("skill.upgrade.text10"), {370, 390}, Red, AlignLeft, 15);
    addTextBtn(add(back, make<MyMenuNotPass>(), {}, 50),
               {1, "c48", "skill.upgrade.text6", {middle(back).x, 30}, {255, 247, 28}, 20});
}
void CCGetMethodDialog::OnInitScrollView(std::vector<InitViewStu>& views) {
    if (m_itemId) views.push_back({make<CCGetMethosView>(m_itemId), {218, 85}, {360, 322}});
}

CCSize CCGetMethosView::OnInit() {
    auto* menu = add(m_content, make<MyMenu>(), {}, 50);
    float y = 0;
    for (const CCXMLData& campaign : CCDataTools::getXMLRootData(XML_NAME::CampaignCfg).children("Campaign")) {
        if (campaign.number("type") != CampaignType::OnLand) continue;
        const int id = campaign.number("ident");
        std::vector<CCXMLData> armies = CCGameEntityManager::getCampaignMap(id).objects();
        std::ranges::stable_sort(armies, {}, [](const CCXMLData& army) { return army.number("ident"); });
        for (const CCXMLData& army : armies)
            for (size_t drops = army.children("DropItem", "itemId", m_itemId).size(); drops > 0; --drops, y -= 75) {
                CCSprite* row = addSprite(m_content, "UI/a/a718.png", {380, y + 8});
                addLabel(row, campaign.text("name"), {365, 50}, Sand, AlignLeft, 18);
                addLabel(row, army.text("name"), {365, 20}, Yellow, AlignLeft, 18);
                addTextBtn(menu, {id, "c48", "skill.upgrade.text12", {480, y}, {255, 247, 1}, 20});
            }
    }
    return {0, -y};
}
void CCGetMethosView::OnClick(int campaignId) {
    if (!std::ranges::count(G::charInfo.campaigns, campaignId)) return toast(game_str("skill.upgrade.text13"));
    CCGameCampainSence::enter(campaignId, CCGameCampainSence::Normal);
    CCGetMethodDialog::pThis->Close();
}
