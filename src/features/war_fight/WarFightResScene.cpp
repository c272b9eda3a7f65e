/*
 * Enters a city on the server and draws its resource points on a map. The scene sends the enter
 * packet when it is built and the exit packet when it is destroyed. In between, the map layer
 * loads its pictures, waits for the state of its own city and then redraws the points from that
 * shared state twice a second. The same update opens and closes the box that offers to found a
 * base. A tap on a point opens the dialog for it.
 */
#include "features/war_fight/WarFightResScene.h"

#include "config/CCDataTools.h"
#include "config/lookups/entries.h"
#include "features/chat/CCPublicChatLayer.h"
#include "features/war_fight/WarFightPage.h"
#include "features/war_fight/WarFightPlots.h"
#include "features/war_fight/WarFightResItemInfo.h"
#include "features/war_fight/WarFightUILayer.h"
#include "login/road/CCSocketErrorLayer.h"
#include "net/Mark.h"
#include "net/messages/character.h"
#include "scenes/MapLayer.h"
#include "state/war_fight.h"
#include "ui/CCLayerPanZoom.h"
#include "ui/FrameAnimation.h"
#include "ui/keepText.h"

using namespace Protocol;
using namespace WarFight;

namespace {

// Creates the nodes of all points once, in loadingRes(), and afterwards infoUpdate() only changes
// their texts and visibility. The node tree owns these nodes, while m_points merely refers to them
// by the point's id.
class WarFightResMapLayer : public MapLayer {
public:
    WarFightResMapLayer(CCScene* scene, uint32_t cityId) : m_cityId(cityId) {
        // Removes the mark of an earlier entry, so that the wait in loadingRes() doesn't end with
        // an old answer.
        takeMark(S_2_C_WORLD_CITY_ENTER);
        needPictures({ItemSheet, BackSheet}, scene, {this, &WarFightResMapLayer::loadingRes});
    }

private:
    static constexpr const char *ItemSheet = "Image/WorldFight/WorldFightResItemNew.plist",
                                *BackSheet = "Image/WorldFight/WorldFightResBack.plist";
    static constexpr CCSize Size{1556, 1036};
    struct Point {
        CCMenuItem* item;
        // The pictures of a free and of an occupied point, each normal and pressed.
        std::array<CCSprite*, 2> plain, held;
        CCSprite *flag, *effect, *plate;
        CCLabel *name, *initial;
    };

    void loadingRes() {
        // The sheets must be in use before the first sprite is made from their frames.
        m_itemSheet.emplace(ItemSheet);
        m_backSheet.emplace(BackSheet);
        unfold(Size, 1);
        addSpriteFrame(m_map, "SSZC01.png", {}, BottomLeft);
        m_menu = add(m_map, make<MyMenu>(), {}, 1);
        // Hidden until the city's state is known, as the points would otherwise show every picture
        // at once and could be tapped too early.
        m_menu->setVisible(false);
        for (const CCXMLData& row : CCDataTools::getXMLRootData(XML_NAME::WorldFightResource).children("Object"))
            addPoint(row);
        m_ownMarker = addLoop(m_map, "QT013_", 8, 1, {}, 1);
        m_ownMarker->setScale(1.5f);
        m_ownMarker->setVisible(false);
        // Updates the points before it reveals them, and only then starts the regular updates.
        const auto show = [this] {
            takeMark(S_2_C_WORLD_CITY_ENTER);
            infoUpdate();
            m_menu->setVisible(true);
            schedule(&WarFightResMapLayer::infoUpdate, 0.5f);
        };
        // The state is shared by all cities, so the mark alone doesn't prove that it describes
        // this one.
        when([this] { return G::s2c_msg[S_2_C_WORLD_CITY_ENTER] && G::s_worldCityEnter.cityId == m_cityId; }, show,
             Quietly);
    }
    void addPoint(const CCXMLData& row) {
        // Cuts the folder and the extension from the path: an icon of 35 characters leaves a stem
        // of 5. Paths of 30 characters or fewer are skipped, which also keeps the unsigned
        // subtraction from wrapping around.
        constexpr size_t folder = 26, extension = 4;
        const std::string icon = row.text("icon");
        if (icon.size() <= folder + extension) return;
        const std::string stem = icon.substr(folder, icon.size() - folder - extension);
        const auto id = uint32_t(row.number("ident"));
        // Remembers the point where infoUpdate() counts the bases without a resource point. If
        // several rows had type 0, the last would win.
        if (row.number("type") == 0) m_campId = id;
        Point& point = m_points[id];
        // Lays the free and the occupied picture over each other, so the state can change without
        // a new menu item. For a stem "ab" the normal pictures are ab_2.png and ab-1_2.png, the
        // pressed ones ab_1.png and ab-1_1.png. The empty parent sprite takes its size from the
        // free picture, since without one the item would have no area to tap.
        const auto look = [&](size_t pressed) {
            const std::string ending = std::string(pressed ? "_1" : "_2") + ".png";
            auto* both = make<CCSprite>();
            point.plain[pressed] = makeSprite(stem + ending);
            both->setContentSize(point.plain[pressed]->getContentSize());
            add(both, point.plain[pressed], middle(both));
            point.held[pressed] = addSpriteFrame(both, stem + "-1" + ending, middle(both));
            return both;
        };
        CCMenuItem* item = point.item =
            make<CCMenuItemSprite>(look(0), look(1), [this, id] { WarFightResItemInfo::open(m_cityId, id); });
        item->setAnchorPoint(TopLeft);
        item->setTag(int(id));
        // The configuration measures y downwards from the top, the map upwards from the bottom: x
        // 400 and y 200 become 600 and 1036 - 330 = 706.
        add(m_menu, item, {1.5f * float(row.number("x")), Size.height - 1.65f * float(row.number("y"))});
        point.flag = addSpriteFrame(item, "qz_0" + to_str(ownLord()) + "_1.png", {30, middle(item).y - 5}, BottomLeft);
        point.initial = addLabel(point.flag, "", {27, 38}, Black);
        point.effect = addLoop(item, "QT062_00", 9, 1, middle(item));
        point.plate = addSpriteFrame(item, "f92.png", {middle(item).x - 15, 10});
        point.name = addLabel(item, "", point.plate->getPosition());
    }

    // Runs once before the map is revealed and then every half second, so each step must bear
    // repetition.
    void infoUpdate(float = 0) {
        const auto& map = G::s_worldCityEnter;
        const auto own = m_points.find(map.ownPointId);
        m_ownMarker->setVisible(own != m_points.end());
        if (own != m_points.end()) {
            const CCMenuItem* item = own->second.item;
            m_ownMarker->setPosition(item->getPosition() + CCPoint{middle(item).x - 5, 0});
            // Centres only when the player's point differs from the last one centred on. Otherwise
            // each update would pull the map back while the player is moving it.
            if (std::exchange(m_centredId, map.ownPointId) != map.ownPointId) centreOn(centreOf(item));
            WarFightCreateBaseNotice::closeNeedless();
        } else if (city(m_cityId) && city(m_cityId)->ownerLord != ownLord()) {  // an enemy has conquered the city
            WarFightCreateBaseNotice::closeNeedless();
        } else if (!WarFightCreateBaseNotice::isOpen() && G::s_worldCityBaseInfo.bases.size() < MostBases) {
            // Reached only if the player has no base here, no other lord is known to own the city,
            // no box is open and the number of bases is below the limit.
            addChild(make<WarFightCreateBaseNotice>(m_cityId));
        }
        const bool isDoubled = Plots::isHarvested(m_cityId);
        for (auto& [id, point] : m_points) {
            const WorldCityResInfo* held = findIn(map.points, &WorldCityResInfo::pointId, id);
            const bool isOwn = id == map.ownPointId;
            // baseCount includes the bases on held points, so 12 bases and 9 points leave 3. The
            // signed type turns a smaller baseCount into a negative number instead of a huge one.
            const int64_t campers = int64_t(map.baseCount) - int64_t(map.points.size());
            if (held)
                showName(point, serverPrefix(held->holderServer) + held->holderName.str(), held->holderName.str());
            else if (id == m_campId && (isOwn || campers > 0))
                showName(point, game_str("worldfight.label.text32") + "[" + to_str(campers) + "]",
                         isOwn ? G::accinfo.roleName.str() : "");
            else
                showName(point, "", "");
            for (CCSprite* look : point.plain) look->setVisible(!held);
            for (CCSprite* look : point.held) look->setVisible(held);
            // One animation serves two cases: a held point whose guard time is still running, and
            // the player's own point while the city's yield is doubled.
            point.effect->setVisible((held && held->guard.left() > 0) || (isOwn && isDoubled));
        }
    }
    // An empty name hides flag, name and plate, and the initial disappears with the flag, its
    // parent. The initial comes from the holder's name without the server prefix, or from the
    // shown name if no holder is given. The plate is fitted last, because it depends on the new
    // text.
    static void showName(const Point& point, const std::string& name, const std::string& holder) {
        for (CCNode* part : std::initializer_list<CCNode*>{point.flag, point.name, point.plate})
            part->setVisible(!name.empty());
        point.name->setString(name);
        point.initial->setString(CCDataTools::substr(holder.empty() ? name : holder, 0, 1));
        fitPlate(point.plate, point.name);
    }

    const uint32_t m_cityId;
    std::optional<SheetInUse> m_itemSheet, m_backSheet;
    std::map<uint32_t, Point> m_points;
    uint32_t m_campId = 0, m_centredId = 0;
    CCMenu* m_menu = nullptr;
    CCSprite* m_ownMarker = nullptr;
};

}  // namespace

// Pushes the scene over any other kind of scene, so that one can be returned to. Another city
// replaces the open one without deepening the stack, and the same city changes nothing.
void WarFightResScene::open(uint32_t cityId) {
    const auto* shown = dynamic_cast<WarFightResScene*>(CCDirector::shared().getRunningScene());
    if (!shown)
        CCDirector::shared().pushScene(make<WarFightResScene>(cityId));
    else if (shown->m_cityId != cityId)
        CCDirector::shared().replaceScene(make<WarFightResScene>(cityId));
}
WarFightResScene::WarFightResScene(uint32_t cityId) : m_cityId(cityId) {
    send(Packet_C2S_WorldCityEnter{cityId});
    addChild(make<WarFightResMapLayer>(this, cityId));
    addChild(make<WarFightUILayer>(false));
    addChild(make<CCSocketErrorLayer>());
    addChild(make<CCPublicChatLayer>(false, false), 48, 30);
}
// When one city replaces another, the new scene is built first, so its enter packet precedes this
// exit. The exit therefore has to name its own city.
WarFightResScene::~WarFightResScene() { send(Packet_C2S_WorldCityExit{m_cityId}); }

WarFightCreateBaseNotice::WarFightCreateBaseNotice(uint32_t cityId) : Popup(false), m_cityId(cityId) {
    s_open = this;
    m_panel = addSprite(this, "UI/a/a144.png", {115, 210});
    const float x = middle(m_panel).x, top = m_panel->getContentSize().height;
    addLabel(m_panel, cityName(cityId), {x, top - 10});
    // Takes a function instead of a finished text, so that the numbers can follow the state while
    // the box is open.
    const auto addFact = [&](float y, std::function<std::string()> text) {
        keepText(addLabel(m_panel, "", {x, top - y}), std::move(text));
    };
    addFact(50, [cityId] {
        return game_str("worldfight.label.text242", Power().ration(CCDataTools::getWorldMapCityItem(int(cityId))));
    });
    addFact(90, [] { return game_str("worldfight.label.text243", G::s_worldCityEnter.baseCount); });
    addFact(130, [] { return game_str("worldfight.label.text244", G::s_worldCityEnter.armyCount); });
    addFact(170, [cityId] { return city(cityId) ? game_str("worldfight.label.text245", city(cityId)->defence) : ""; });
    CCMenuItem* button =
        addTextBtn(add(m_panel, make<MyMenuNotPass>()), {0, "c47", "worldfight.label.text241", {x, 40}},
                   {this, &WarFightCreateBaseNotice::menuCreateBase});
    add(button, make<CCSprite>(), middle(button))->runAction(loopFrames("QT054_00", 12, 1));
}
// infoUpdate() calls this repeatedly. Removing the box during a request would also remove the
// object that handles the answer.
void WarFightCreateBaseNotice::closeNeedless() {
    if (isOpen() && !s_open->isAsking(S_2_C_WORLD_CITY_COMMON_BASE_CREATE)) s_open->removeFromParent();
}
void WarFightCreateBaseNotice::createBase() {
    if (isOpen()) s_open->menuCreateBase();
}
void WarFightCreateBaseNotice::menuCreateBase() {
    ask(game_str("worldfight.label.text246"), {this, &WarFightCreateBaseNotice::onOk}, 50);
}
void WarFightCreateBaseNotice::onOk() {
    // With 199 food nothing is sent, and the box stays open for another attempt.
    if (G::s_worldCityPlayerInfo.food < 200) return tell(game_str("worldfight.label.text247"), Wrapped, 50);
    order(*this, Packet_C2S_WorldCityBaseCreate{m_cityId}, {S_2_C_WORLD_CITY_COMMON_BASE_CREATE},
          {this, &WarFightCreateBaseNotice::createBaseRes});
}
// An answer alone doesn't mean success; that is judged by whether the player now has a point here.
// In both cases the box closes, and so does an open point dialog, from which the request may have
// come.
void WarFightCreateBaseNotice::createBaseRes() {
    if (G::s_worldCityEnter.ownPointId) {
        toast(game_str("worldfight.label.text248"), Yellow);
    } else {  // the player may already have a base of which the game doesn't know
        send(Packet_C2S_WorldCityEnter{m_cityId});
        send(Packet_C2S_WorldCityBaseInfo{});
    }
    removeFromParent();
    WarFightResItemInfo::closeItemInfoDialog();
}
