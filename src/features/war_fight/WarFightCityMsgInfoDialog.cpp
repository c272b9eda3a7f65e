/*
 * Builds the popup of one city in its constructor: the city's picture with its flag, a scrolling
 * list of the notes about it, and two buttons. The local functions split the work: `notes` picks
 * this city's entries from the shared messages, and `fill` lays them out. `notes` also goes to
 * `follow` as the value that the list watches.
 */
#include "features/war_fight/WarFightCityMsgInfoDialog.h"

#include "config/lookups/entries.h"
#include "features/war_fight/WarFightCityInfo.h"

using namespace WarFight;

WarFightCityMsgInfoDialog::WarFightCityMsgInfoDialog(uint32_t cityId) : Popup(true) {
    m_panel = addSprite(this, "UI/a/a550.png", {400, 240});
    auto* menu = add(this, make<MyMenuNotPass>());
    if (const CCXMLData row = CCDataTools::getWorldMapCityItem(int(cityId))) {
        CCMenuItem* picture = add(menu, makeCityButton(row, nullptr), {580, 250});
        addLabel(picture, row.text("name"), middle(picture) - CCPoint{0, 40}, Yellow, 18);
        if (const auto* known = city(cityId)) addFlag(picture, known->ownerLord);
    }
    const auto notes = [cityId] {
        std::vector<std::pair<std::string, std::string>> all;
        for (const Protocol::WorldCityMsgInfo& one : ownMessages())
            if (one.cityId == cityId) all.emplace_back(one.senderName.str(), one.msgText.str());
        return all;
    };
    const auto fill = [this, notes](ScrollList&, CCNode* top) {
        constexpr ccColor3B Lemon{255, 255, 99};
        float y = 0;
        for (const auto& [sender, text] : notes()) {
            addLabel(top, sender, {185, y - 15}, Lemon, 18);
            addLabel(top, game_str("worldfight.label.text226"), {5, y - 35}, Lemon, AlignLeft);
            // `y` starts at 0 and falls: 50 for the sender and the caption, then the height of the
            // wrapped text. A text 32 high takes `y` to -82, and the content is then 82 high.
            y -= 50 + addMultiLineLabel(top, text, {240, 0}, {5, y - 50}, White, AlignLeft, 16, TopLeft)
                          ->getContentSize()
                          .height;
        }
        return CCSize{260, -y};
    };
    ScrollList::addTo(this, {245, 235, 260, 100}, fill)->follow(notes);
    if (!notes().empty()) addLabel(this, game_str("worldfight.label.text227"), {380, 175}, Red);
    addTextBtn(menu, {int(cityId), "c47", "worldfight.label.text225", {305, 210}}, [this, cityId] {
        addToScene(make<WarFightCityInfo>(cityId, true));
        removeFromParent();
    });
    addTextBtn(menu, {0, "c48", "worldfight.label.text224", {450, 210}}, {this, &Dialog::menuCloseCallback});
}
