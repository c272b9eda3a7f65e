/*
 * Builds the frame of the dialog at once and its pages of campaign buttons half a second later.
 * The constructor disables the close button and schedules `loadingStep`, which filters the
 * player's campaigns, spreads them over pages, moves to the page with his current one and enables
 * the button again. Until then `m_pages` is null, so whatever uses it has to check. A tap on a
 * campaign ends in `menuCamEnterCallback`, which reads the number from the button's tag.
 */
#include "scenes/campaign/CampaginDialog.h"

#include <algorithm>

#include "config/lookups/campaigns.h"
#include "config/lookups/entries.h"
#include "net/messages/character.h"
#include "scenes/CCGameCampainSence.h"
#include "ui/CCScrollLayer.h"
#include "ui/withIcon.h"

static const Opens<CampaginDialog> NAMELESS;
static constexpr CCRect Area{85, 60, 630, 340};
// Three rows of the five columns that `loadingStep` lays out. The third row lies at y = 110; a
// fourth would lie at -10, below `Area`.
static constexpr size_t OnAPage = 15;

CCMenuItemSprite* addCampaignButton(Widgets* screen, CCMenu* menu, int campaign, CCPoint at,
                                    Callback<CCObject*> pressed) {
    CCMenuItemSprite* button = screen->addTextBtn(menu, {campaign, "c55", "", at}, std::move(pressed));
    const CCPoint centre = middle(button);
    addSpriteFrame(button, "f96.png", centre + CCPoint{0, 15});
    const auto title = CCDataTools::mySplit(CCDataTools::getCampaginTitle(campaign), '-');
    // The labels are children of the button, so their positions count from its corner. Parts of
    // the title after the second are not shown.
    if (!title.empty()) screen->addLabel(button, title[0], centre - CCPoint{0, 10}, {255, 255, 111}, 15);
    if (title.size() > 1) screen->addLabel(button, title[1], centre - CCPoint{0, 28}, White, 13);
    return button;
}

namespace {
// One page of campaigns. It is clipped to the panel, so that the pages don't cover the rest of the dialog while they
// slide.
class CampaginItemLayer : public CCLayer {
    void visit() override {
        const float x = G::scaleX, y = G::scaleY;
        // `clip` lives until the end of the function, so it covers everything that CCLayer::visit
        // draws.
        const Clip clip({Area.origin.x * x, Area.origin.y * y, Area.size.width * x, Area.size.height * y});
        CCLayer::visit();
    }
};

// Returns null if another kind of scene is running.
const CCGameCampainSence* shownCampaign() {
    return dynamic_cast<CCGameCampainSence*>(CCDirector::shared().getRunningScene());
}
// Returns the unlocked campaigns of one type, and those without a type. Leaves out campaigns behind portals. If the
// player is at sea, the type is `AtSea`. On land, it is `Hard` or `OnLand`, like his current campaign.
std::vector<int> openCampaigns() {
    const bool isHard = CCDataTools::getCampaginCfg(int(G::charInfo.campaignId)).number("type") == CampaignType::Hard;
    const int type = CCGameCampainSence::isAtSea() ? CampaignType::AtSea
                     : isHard                      ? CampaignType::Hard
                                                   : CampaignType::OnLand;
    std::vector<int> all;
    for (const int id : G::charInfo.campaigns) {
        const CCXMLData campaign = CCDataTools::getCampaginCfg(id);
        const bool fits = campaign.text("type").empty() || campaign.text("type") == to_str(type);
        const std::string boundTo = campaign.text("bindObjectId");
        // A binding of "0" counts as none. `campaign` is tested as well, because an entry with
        // empty texts would pass the other two conditions.
        if (campaign && fits && (boundTo.empty() || boundTo == "0")) all.push_back(id);
    }
    return all;
}
}  // namespace

CampaginDialog::CampaginDialog() {
    // Half the size of the panel. Added to the centre (400, 240) it gives the upper right corner,
    // so the title and the close button follow the picture's size.
    const CCPoint corner = middle(addSprite(this, "UI/a/a114.png", {400, 240}));
    addLabel(this, game_str("campagin.dialog.title"), {400, 240 + corner.y - 25}, Cream, 20);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 100);
    m_closeButton = addTextBtn(menu, {0, "c52", "", {400 + corner.x - 20, 240 + corner.y - 15}},
                               {this, &CampaginDialog::menuCloseCallback});
    const auto addArrow = [&](const char* picture, float x, int pages) {
        // The callback copies `pages`, because it runs long after this call has ended.
        withIcon(addTextBtn(menu, {0, "c51", "", {x, 247}}, [this, pages](CCObject*) { turnBy(pages); }), picture);
    };
    addArrow("d358_1.png", 60, -1);
    addArrow("d359_1.png", 740, 1);
    m_closeButton->setEnabled(false);
    scheduleOnce(&CampaginDialog::loadingStep, 0.5f);
}

void CampaginDialog::loadingStep(float) {
    const std::vector<int> campaigns = openCampaigns();
    const auto& character = G::charInfo;
    const auto last = int(CCGameCampainSence::isAtSea() ? character.seaCampaignId : character.campaignId);
    std::vector<CCLayer*> pages;
    // Pages count from 1. The first one stays chosen if `last` isn't among the campaigns.
    int current = 1;
    CCMenu* menu = nullptr;
    // Fill the last page up with empty buttons.
    for (size_t i = 0; i < campaigns.size() || i % OnAPage; ++i) {
        // The loop goes on until `i` is a multiple of 15: 17 campaigns give 30 buttons on two
        // pages, 13 of them empty. Without campaigns it ends at once and makes no page.
        const size_t place = i % OnAPage;
        if (place == 0) {
            pages.push_back(make<CampaginItemLayer>());
            menu = add(pages.back(), make<MyMenu>());
        }
        // Place 7 is in column 2 of row 1, so it lies at (395, 230).
        const CCPoint at{155 + 120 * float(place % 5), 350 - 120 * float(place / 5)};
        if (i >= campaigns.size()) {
            addTextBtn(menu, {0, "c55", "", at})->setEnabled(false);
            continue;
        }
        addCampaignButton(this, menu, campaigns[i], at, {this, &CampaginDialog::menuCamEnterCallback});
        // The page being filled is already in `pages`, so the size is its number: the campaign at
        // index 15 is on page 2.
        if (campaigns[i] == last) current = int(pages.size());
    }
    m_pageCount = int(pages.size());
    m_pages = add(this, CCScrollLayer::layerWithLayers(pages, 0), {}, 10);
    m_pages->setLayerRect(Area);
    for (int i = 0; i < m_pageCount; ++i) {
        CCSprite* dot = addSpriteFrame(this, "d368.png", {}, Middle, 3 + i);
        // The step is known only when the sprite exists, so the dot is placed afterwards. With
        // dots 19 wide and three pages, the step is 20 and the dots lie at x = 371, 391 and 411.
        const int step = int(dot->getContentSize().width) + 1;
        dot->setPosition(float(400 - (step * m_pageCount - 1) / 2 + step * i), 40);
        m_pages->pageMarks.push_back(addSpriteFrame(dot, "d369.png", middle(dot)));
    }
    m_pages->moveToPage(current, false);
    m_closeButton->setEnabled(true);
}
void CampaginDialog::turnBy(int pages) {
    // The arrows can be tapped before `loadingStep` has made the pages.
    if (!m_pages) return;
    const int page = m_pages->getCurrentPage() + pages;
    // At the first and the last page the tap has no effect; the pages don't wrap around.
    if (page >= 1 && page <= m_pageCount) m_pages->moveToPage(page, true);
}

// Enters the tapped campaign, unless it is the one that is already running.
void CampaginDialog::menuCamEnterCallback(CCObject* button) {
    const int campaign = static_cast<CCNode*>(button)->getTag();
    const int kind = CCGameCampainSence::kindOf(campaign);
    // Compare the kind, too: an elite map can have the same number as another campaign.
    const CCGameCampainSence* shown = shownCampaign();
    if (!shown || shown->m_kind != kind || shown->m_campaignId != campaign) CCGameCampainSence::enter(campaign, kind);
}
