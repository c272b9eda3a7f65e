/*
 * Shows a player's portrait, name, level, rank, legion and place. The constructor builds the panel
 * with empty values and requests the data by name. The reply fills `G::followerInfo`, from which
 * `loadInfo` sets the widgets. As that state is shared, later replies refresh this dialog too.
 */
#include "features/city/CFeudatoryInfoDialog.h"

#include "config/lookups/progress.h"
#include "config/lookups/skills.h"
#include "config/lookups/worldMap.h"
#include "net/messages/city_life.h"
#include "state/area.h"
#include "ui/CDialogButtonWidget.h"
#include "web/CCReourceManager.h"

static const Opens<CFeudatoryInfoDialog> NAMELESS{
    [] { addToScene(make<CFeudatoryInfoDialog>(Text<36>("Qian Bo")), 100); }};

CFeudatoryInfoDialog::CFeudatoryInfoDialog(const PlayerName& name) {
    CCSprite* panel = add(this, CCReourceManager::spriteWithFile("UI/a/a830.png"), {100, 407}, 1);
    panel->setAnchorPoint(TopLeft);
    const CCPoint half = middle(panel);
    addTextBtn(add(this, make<MyMenuNotPass>(), {}, 10), {0, "c272", "", CCPoint{340, 275} + half},
               {this, &CFeudatoryInfoDialog::menuCloseCallback});
    m_portraitFrame = addSprite(this, "UI/a/a168.png", {170, 330}, Middle, 66);
    const char* captions[] = {"area.name", "area.lvl", "area.official", "area.armyGroup", "area.locate"};
    // The five rows lie 43 points apart, from y = 395 down to 223. `row` is only a helper for
    // building. The dialog keeps its sprite and, in `m_values`, the label for the value.
    for (int i = 0; i < 5; ++i) {
        CDialogProPertyWidget row;
        row.setSprite("UI/a/a830_1.png", 20, 100, 50);
        row.setPropertyName(game_str(captions[i]));
        row.getPropertyName()->setColor({204, 255, 153});
        add(this, row.getSprite(), {230, 395 - 43 * float(i)}, 20 + i);
        m_values[i] = row.getPropertyValue();
    }
    // Call `await` only after the first reply. Before that, it could take the reply to an earlier request, about
    // another player.
    const auto answered = [this] {
        loadInfo();
        await({S_2_C_FOLLOWER_INFO}, &CFeudatoryInfoDialog::loadInfo, EachTime);
    };
    request(Protocol::Packet_C2S_FollowerInfo{name}, {S_2_C_FOLLOWER_INFO}, answered, Quietly);
}
void CFeudatoryInfoDialog::loadInfo() {
    const auto& lord = G::followerInfo;
    // Without a matching entry for the portrait, the frame gets no new picture.
    if (const CCXMLData head = CCDataTools::getMasterHead(lord.portraitKind, int(lord.portraitId)))
        addPicture(m_portraitFrame, "Image/" + head.text("icon"), 70);
    const CCXMLData rank = CCDataTools::getPrestigeInfo(int(lord.prestige));
    // The order must match `captions` in the constructor, because row and value are joined by
    // index alone. A player without a rank gets a substitute text.
    const std::string values[] = {
        lord.name.str(), to_str(lord.level), rank ? rank.text("name") : game_str("dialog.official.temp1"),
        lord.legion.str(),
        CCDataTools::getWorldName(int(lord.worldId)) + to_str(lord.page) + game_str("area.feudatory.locate")};
    for (int i = 0; i < 5; ++i) m_values[i]->setString(values[i]);
}
