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
    if (const auto* message = findIn(ownMessages(), &Protocol::WorldCityMsgInfo::cityId, cityId)) {
        constexpr ccColor3B Lemon{255, 255, 99};
        addLabel(this, message->senderName.str(), {430, 320}, Lemon, 18);
        addLabel(this, game_str("worldfight.label.text226"), {250, 300}, Lemon, AlignLeft);
        addMultiLineLabel(this, message->msgText.str(), {240, 0}, {250, 285}, White, AlignLeft, 16, TopLeft);
        addLabel(this, game_str("worldfight.label.text227"), {380, 175}, Red);
    }
    addTextBtn(menu, {int(cityId), "c47", "worldfight.label.text225", {305, 210}}, [this, cityId] {
        addToScene(make<WarFightCityInfo>(cityId, true));
        removeFromParent();
    });
    addTextBtn(menu, {0, "c48", "worldfight.label.text224", {450, 210}}, {this, &Dialog::menuCloseCallback});
}
