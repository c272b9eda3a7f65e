/*
 * Loads the picture sheets of the season and of the moving decorations, builds the city's layers
 * on top of them, and releases the same sheets when the scene is destroyed. The map finds its
 * pictures by frame name while it is being constructed, so the sheets have to come first.
 */
#include "scenes/CCMainCtiyScene.h"

#include "engine/CCSprite.h"
#include "features/chat/CCPublicChatLayer.h"
#include "hud/CCGamePublicWidget.h"
#include "login/road/CCLoginCheckLayer.h"
#include "login/road/CCSocketErrorLayer.h"
#include "net/messages/character.h"
#include "scenes/CCGameMapBackLayer.h"
#include "ui/Widgets.h"

static const Opens<CCMainCtiyScene> NAMELESS;

// The rows are in the order of the season numbers, because the number is the index. The scene
// keeps a view of its row, so the table must be static.
static constexpr const char* seasonSheets[][4] = {
    {"maincity/zcspring.plist", "maincity/MainCitySpring.plist", "maincity/MainCitySpring2.plist",
     "maincity/MainCitySpring3.plist"},
    {"maincity/zcsummer.plist", "maincity/MainCitySummer.plist", "maincity/MainCitySummer2.plist",
     "maincity/MainCitySummer3.plist"},
    {"maincity/zcautum.plist", "maincity/MainCityAutum.plist", "maincity/MainCityAutum2.plist",
     "maincity/MainCityAutum3.plist"},
    {"maincity/zcwinter.plist", "maincity/MainCityWinter.plist", "maincity/MainCityWinter2.plist",
     "maincity/MainCityWinter3.plist"},
};
static constexpr const char* movingSheets[] = {"maincity/zc_waterfall2.plist", "maincity/zc_waterfall.plist",
                                               "maincity/zc_water.plist", "maincity/zc_flag.plist",
                                               "Image/Anim/hgjt.plist"};

CCMainCtiyScene::CCMainCtiyScene() {
    SpriteFrameCache& frames = SpriteFrameCache::shared();
    const uint8_t season = G::gameTime.season;
    // Remember the row, because the season may change while the scene is open, and the destructor
    // must release what was loaded. A number above 3 leaves the view empty, so no seasonal sheet
    // is loaded or released.
    if (season < std::size(seasonSheets)) m_seasonSheets = seasonSheets[season];
    for (const char* sheet : m_seasonSheets) frames.addSheet(sheet);
    for (const char* sheet : movingSheets) frames.addSheet(sheet);

    addChild(make<CCGameMapBackLayer>(), 0, MapLayer::Tag);
    addChild(make<CCGamePublicWidget>(true), 0, CCGamePublicWidget::Tag);
    addChild(make<CCSocketErrorLayer>());
    addChild(make<CCPublicChatLayer>(false, false), 48, 30);
    addChild(make<CCLoginCheckLayer>());
}
CCMainCtiyScene::~CCMainCtiyScene() {
    for (const char* sheet : m_seasonSheets) SpriteFrameCache::shared().removeSheet(sheet);
    for (const char* sheet : movingSheets) SpriteFrameCache::shared().removeSheet(sheet);
}
