/*
 * Shows the same places on each page, but with other yields and holders. `build` makes the places,
 * and `showKinds` gives each the picture and yield of the current page and clears its name and
 * flag. When the holders arrive, `loadInfo` runs `showKinds` again and lets `showField` add names,
 * flags and markers on top. The message is matched by order: its first field belongs to slot 0.
 */
#include "scenes/maps/CResourceLayer.h"

#include "app/DebugLog.h"
#include "config/lookups/entries.h"
#include "config/lookups/worldMap.h"
#include "engine/CCAction.h"
#include "features/nation/CResDialog.h"
#include "net/Mark.h"
#include "net/messages/character.h"
#include "net/messages/world.h"
#include "scenes/CCMainCtiyScene.h"
#include "scenes/MapPicture.h"
#include "state/fields.h"
#include "state/isPlayer.h"
#include "state/nation_politics.h"
#include "ui/CCLayerPanZoom.h"
#include "ui/CCProgress.h"
#include "ui/CDialogButtonWidget.h"

using namespace Protocol;

static constexpr CCSize FieldsSize{1556, 1036};
static constexpr int Fields = 20;
static constexpr const char* sheets[] = {"Image/ResourceItem.plist", "Image/ResourceEffect.plist"};

// The yield depends on the field's position on the map, and on whether the map shows its first page.
static CCXMLData yieldOf(int slot, int page) {
    // Pages 2 and 7, for example, have the same yields, as both use the second table.
    return CCDataTools::getResourceInfo((page == 1 ? G::resPageYields1 : G::resPageYields2)[slot]);
}

CResourceLayer::CResourceLayer(CCScene* scene)
    : PlacesLayer("Sound/zhucheng.mp3",
                  make<MapPicture>("Image/ResourcePicture.plist", "Image/ResourcePicture2.plist",
                                   CCDataTools::getResourceBack().text("background"), FieldsSize),
                  FieldsSize, S_2_C_AREA_RES_INFO),
      m_scene(scene) {
    m_picture->prepare(false, scene, {std::begin(sheets), std::end(sheets)}, {this, &CResourceLayer::build});
}
CResourceLayer::~CResourceLayer() {
    // Releases the sheets that `build` adds.
    for (const char* sheet : sheets) SpriteFrameCache::shared().removeSheet(sheet);
}

void CResourceLayer::build(bool hasPictures) {
    // Without the pictures the player goes to his main city instead of staying on an empty map.
    if (!hasPictures) return enterScene(make<CCMainCtiyScene>());
    CCProgress::openProgress(m_scene);
    // The sheets come before the loop, so that their frames are there when the places are made.
    for (const char* sheet : sheets) SpriteFrameCache::shared().addSheet(sheet);
    int slot = 0;
    for (const CCXMLData& node : CCDataTools::getResourceItems()) {
        if (slot == Fields) break;
        const CCXMLData yield = yieldOf(slot, 1);
        // A node at (100, 100) in the config lands at (450, 666).
        const CCPoint at{float(node.decimal("x")) + 350, FieldsSize.height - float(node.decimal("y")) - 270};
        // The type belongs to the position and is stored once, while `showKinds` rewrites the
        // yields for each page.
        G::resTypes[slot] = node.number("type");
        CCMenuItemSprite* place = addPlace(yield.text("icon"), yield.text("onClickIcon"), at, slot++,
                                           {this, &CResourceLayer::menuResourceItemCallback});
        addName(place, {}, {5, 10}, Straw, 20);
        addFlag(place, "zyt_q.png", {50, 45}, {38, 50}, {1, 3}, Black);
    }
    showKinds();
    open(1);
    const CCSize picture = m_picture->naturalSize();
    m_map->setPosition(CCPoint{-0.7f * picture.width, -0.6f * picture.height} * m_map->getScale());
    // Stays active after the first plunder, so each later one is shown too.
    when([] { return takeMark(S_2_C_PLUNDER_RES); }, &CResourceLayer::plundered, EachTime);
}

void CResourceLayer::showKinds() {
    for (CCNode* child : m_places->getChildren()) {
        // The cast is unchecked and the tag is an index into the yield tables, so `m_places` may
        // hold nothing but place buttons tagged with their slots.
        auto* place = static_cast<CCMenuItemSprite*>(child);
        const int slot = place->getTag();
        const CCXMLData yield = yieldOf(slot, G::resourcePage);
        G::resYields[slot] = yield.number("value");
        setPictures(place, makeSprite(yield.text("icon")), makeSprite(yield.text("onClickIcon")));
        // Clears what the previous page has left, as a message with fewer fields doesn't reach the
        // last places.
        setName(place, "");
        setFlag(place, "", false);
        // Turning the page has hidden the places.
        place->setVisible(true);
    }
}

void CResourceLayer::loadInfo() {
    debugLog("res counts:%d", int(G::areaResInfo.fields.size()));
    // The markers are not children of the places, so `showKinds` doesn't remove them. Without this
    // they would pile up with each message.
    m_markers->removeAllChildren();
    showKinds();
    int slot = 0;
    for (const AreaResInfo& field : G::areaResInfo.fields)
        if (CCMenuItemSprite* place = placeOf(slot++)) showField(place, field);
    CCProgress::closeProgress(m_scene);
}
void CResourceLayer::showField(CCMenuItemSprite* place, const AreaResInfo& field) {
    const CCPoint at = place->getPosition();
    setName(place, field.holder.str());
    setFlag(place, field.flag.str(), !field.flag.str().empty());
    // The conditions are independent, so a field can have several markers at once; they stand at
    // different heights.
    if (field.isMarked) addMoving(m_markers, at + CCPoint{0, 30}, 18, "QT021_", 1, 3);
    if (field.left.left() > 0) addMoving(m_markers, at + CCPoint{0, 40}, 15, "QT022_", 1.5f, 4);
    if (!isPlayer(field.holder)) return;
    addMoving(m_markers, at + CCPoint{0, 70}, 8, "QT013_", 1, 6)->setScale(1.5f);
    // Centres on the player's field only the first time, so later messages don't move the map.
    if (std::exchange(m_isFocusPending, false)) centreOn(at);
}

void CResourceLayer::plundered() {
    const Packet_S2C_PlunderRes& plunder = G::plunderRes;
    // Any result but 0 shows nothing here.
    if (plunder.result != 0) return;
    const bool isFood = plunder.kind == plunder.Food;
    // Other kinds of plunder get the animation but no text.
    if (isFood || plunder.kind == plunder.Silver)
        toast(game_str(isFood ? "resource.plunder.benefitFood" : "resource.plunder.benefitCoin") +
                  std::to_string(plunder.amount),
              Green, {400, 380});
    auto* above = addToScene(make<CCLayer>(), 51);
    scaleToScreen(above);
    CDialogButtonWidget::playAnimal(above, {400, 240}, 22, "QT023_", 1.8f);
    // The layer removes itself after 1.8 seconds, the same time that is passed to the animation.
    above->runAction(Do::sequence({Do::wait(1.8f), Do::remove()}));
}

void CResourceLayer::menuResourceItemCallback(CCObject* place) {
    G::resIndex = static_cast<CCNode*>(place)->getTag();
    addToScene(make<CResDialog>());
}
