/*
 * Shows the harbour in two stages. The layer first puts up only the sea, and then asks for the
 * sheets with the icons and the whirlpool. Once they are there, it builds the buildings and the
 * way to the sea campaigns, and starts to listen for the server's messages; without them it
 * returns to the main city. As on the map of the main city, an item's tag is the building's type.
 * enter() puts this layer into a scene together with the overlay, which the layer later finds by
 * its tag.
 */
#include "scenes/CCSeaCityScene.h"

#include <algorithm>

#include "engine/CCAction.h"
#include "features/chat/CCPublicChatLayer.h"
#include "features/city/CCMainCtiyDialog.h"
#include "hud/CCGamePublicWidget.h"
#include "login/road/CCLoginCheckLayer.h"
#include "login/road/CCSocketErrorLayer.h"
#include "net/messages/character.h"
#include "scenes/CCGameCampainSence.h"
#include "scenes/CCMainCtiyScene.h"
#include "scenes/MapLayer.h"
#include "state/city.h"
#include "ui/CCLayerPanZoom.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/FrameAnimation.h"
#include "ui/Numbers.h"
#include "ui/ScreenMedia.h"
#include "web/CCResourceDownload.h"

using namespace Protocol;

namespace {
// One row for each season, in the order of the season numbers.
constexpr struct HarbourArt {
    const char *mapSheet, *mapFrame, *iconSheet;
} harbourArt[] = {{"maincity/hgzccspring.plist", "hgzcc.png", "maincity/SeaCityIconSpring1.plist"},
                  {"maincity/hgzccSummer.plist", "hgzcx.png", "maincity/SeaCityIconSummer1.plist"},
                  {"maincity/hgzccAutum.plist", "hgzcq.png", "maincity/SeaCityIconAutum1.plist"},
                  {"maincity/hgzccWinter.plist", "hgzcd.png", "maincity/SeaCityIconWinter1.plist"}};

class CCSeaCityLayer : public MapLayer {
public:
    CCSeaCityLayer() : MapLayer("Sound/zhucheng.mp3") {
        CCSprite* sea = addSpriteFrame(m_map, m_art.mapFrame, {}, BottomLeft);
        const CCSize frame = sea->getContentSize();
        // Stretches the picture to 1920 by 1280, whatever its own size: a frame of 960 by 640 is
        // doubled. The lower bound of 1 prevents a division by zero if the frame has no size.
        sea->setScale(1920 / std::max(1.f, frame.width), 1280 / std::max(1.f, frame.height));
        m_buildingMenu = add(m_map, make<MyMenu>(), {}, 2);
        m_buildingMenu->setTag(11);
        unfold({1920, 1280});
        // Must follow unfold(), which sets G::g_GuideScale.
        m_map->setPosition(CCPoint{frame.width, frame.height} * (-0.9f * G::g_GuideScale));
        // Waits until the constructor is done, because resCheck() may replace the running scene,
        // and enter() is still putting this one together.
        scheduleOnce(&CCSeaCityLayer::checkArt);
    }

private:
    static constexpr int LevelTag = 12;
    static constexpr const char* Whirlpool = "Image/Anim/haigangxuanwo.plist";

    void checkArt(float) { CCResourceDownload::need({m_art.iconSheet, Whirlpool}, {this, &CCSeaCityLayer::resCheck}); }
    void resCheck(bool isThere) {
        if (!isThere) return enterScene(make<CCMainCtiyScene>());
        // Load the sheets before the first button, because the buttons below take their pictures
        // from them. They are optional members because the files may not be there yet when the
        // layer is constructed.
        m_icons.emplace(m_art.iconSheet);
        m_whirlpool.emplace(Whirlpool);
        auto* entry = addTextBtn(m_buildingMenu, {-1, {"zc028_01.png", "zc028_01.png"}, "", {700, 350}}, [] {
            // The number is read when the player taps, so it is the campaign at sea that he
            // entered last.
            CCGameCampainSence::enter(int(G::charInfo.seaCampaignId), CCGameCampainSence::Harbour);
        });
        entry->getLook(CCMenuItemSprite::Normal)->runAction(loopFrames("zc028_", 11, 0.5f));
        addLabel(entry, game_str("dialog.seacity.text11"), {middle(entry).x, 20}, Straw, 28);
        m_buildingMenu->reorderChild(entry, 10);
        int z = 0;
        for (const CCXMLData& building : CCDataTools::getXMLRootData(XML_NAME::HarborMap).children("Object")) {
            const int type = building.number("ident");
            auto* item =
                make<CCMenuItemSprite>(makeSprite(building.text("icon")), makeSprite(building.text("iconOnclick")),
                                       Callback<CCObject*>([type] { addToScene(make<CCMainCtiyDialog>(type)); }));
            // Here y already counts from the bottom, unlike in the table of the main city, so it
            // is used as it is.
            add(m_buildingMenu, item, {float(building.decimal("x")), float(building.decimal("y"))}, z++)->setTag(type);
            // Stays hidden until showBuilding() finds the type among the player's buildings.
            item->setVisible(false);
            auto* level = add(item, make<CCLabelBMFont>("", "fonts/Arial_Money.fnt"), middle(item));
            level->setTag(LevelTag);
            level->setScale(0.5f);
        }
        // Covers the types 21 to 29. Higher ones appear with the next message about the city, or
        // with their own upgrade.
        showBuildings(29);
        m_isReady = true;
        // Listen only now: the handlers look up items by tag, and before this point there are
        // none.
        await(
            {S_2_C_CITY_INFOS}, [this] { showBuildings(39); }, EachTime);
        await({S_2_C_CITY_LVLUP}, &CCSeaCityLayer::showLevelUp, EachTime);
    }
    void showBuildings(int last) {
        for (int type = 21; type <= last; ++type) showBuilding(type);
    }
    void showBuilding(int type) {
        CCNode* item = m_buildingMenu->getChildByTag(type);
        // Not every number in the range has a building on this map, so a missing item is normal.
        if (!item) return;
        item->setVisible(G::buildings[type].has_value());
        if (type != Building::Port)
            static_cast<CCLabelBMFont*>(item->getChildByTag(LevelTag))
                ->setString("Lv" + to_str(G::buildingLevel(type)));
    }
    void showLevelUp() {
        m_levelUpSound.play();
        const int type = G::build_id;
        // The type serves as an index into G::buildings further on, so a number outside the array
        // ends here.
        if (type < 0 || type >= int(std::size(G::buildings))) return;
        if (const CCNode* item = m_buildingMenu->getChildByTag(type))
            CDialogButtonWidget::playAnimal(m_map, item->getPosition(), 11, "QT001_", 1, 10)->setScale(1.5f);
        showBuildings(29);  // one upgrade can raise several buildings
        // The upgraded building may lie outside 21 to 29, so refresh it separately.
        showBuilding(type);
        // Relies on enter(), which adds the overlay to the same scene under this tag. The result
        // of the cast isn't tested.
        if (type == Building::Main)
            static_cast<CCGamePublicWidget*>(getParent()->getChildByTag(CCGamePublicWidget::Tag))->updateMenuBar1();
    }

    // Members are initialised in the order of their declaration, so `m_art` must stay above
    // `m_sea`, which reads it. Both are ready before the constructor's body asks for the map's
    // frame. The remainder keeps the index between 0 and 3.
    const HarbourArt& m_art = harbourArt[G::gameTime.season % 4];
    const SheetInUse m_sea{m_art.mapSheet}, m_levelUp{"Image/Anim/CityLvlup.plist"};
    const SoundInUse m_levelUpSound{"Sound/10-Levelup1.mp3"};
    std::optional<SheetInUse> m_icons, m_whirlpool;
    MyMenu* m_buildingMenu;
};
}  // namespace

static const Opens<CCSeaCityScene> NAMELESS{CCSeaCityScene::enter};

void CCSeaCityScene::enter() {
    auto* scene = make<CCSeaCityScene>();
    scene->addChild(make<CCSeaCityLayer>(), 0, MapLayer::Tag);
    scene->addChild(make<CCGamePublicWidget>(true), 0, CCGamePublicWidget::Tag);
    scene->addChild(make<CCSocketErrorLayer>());
    scene->addChild(make<CCPublicChatLayer>(false, false), 48, 30);
    scene->addChild(make<CCLoginCheckLayer>());
    enterScene(scene);
}
