#include "features/city_battle_league/NewCityGeneralView.h"

#include "config/lookups/entries.h"
#include "net/messages/generals.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/colorOfQuality.h"
#include "ui/FetchedPictures.h"

CCSize NewCityGeneralView::OnInit() {
    m_generalMenu = add(m_content, make<MyMenu>());
    const auto& generals = G::generalList;
    for (size_t row = 0; row < generals.size(); ++row) {
        const int id = int(generals[row]->generalId);
        const CCXMLData entry = CCDataTools::getGeneralInfo(id);
        if (!entry) continue;
        const auto icon = [&] { return makeIcon(entry); };
        auto* card =
            make<CCMenuItemSprite>(icon(), icon(), Callback<CCObject*>(this, &NewCityGeneralView::menuCallBack));
        card->setTag(id);
        card->setScale(0.75f);
        card->setAnchorPoint(TopLeft);
        add(m_generalMenu, card, {54, 125 - 100 * float(row)}, int(row));
        const int quality = entry.number("qualityType");
        addMultiLineLabel(card, entry.text("name"), {}, {middle(card).x, -15}, colorOfQuality(quality), AlignCentre, 15)
            ->setScale(1.4f);
        CDialogButtonWidget::addGeneralTag(card, quality);
        if (row == 0) menuCallBack(card);
    }
    return {0, 100 * float(generals.size())};
}

void NewCityGeneralView::menuCallBack(CCObject* sender) {
    auto* card = static_cast<CCNode*>(sender);
    discard(m_selection);
    m_selection = addSpriteFrame(card, "d385.png", middle(card), Middle, 1);
    m_selection->setScale(1.4f);
}

uint32_t NewCityGeneralView::getFingerOnGeneral() const {
    const CCMenuItem* card = m_generalMenu->getOnSelectItem();
    return card ? uint32_t(card->getTag()) : 0;
}
