// What lies under the buttons of a campaign's scene: the map with its opponents and portals. Positions on it are those
// of its picture.
#pragma once
#include "config/CCGameEntityManager.h"
#include "scenes/MapLayer.h"

class CCAction;
class MapPicture;
class MyMenu;

class CCGameCampainLayer : public MapLayer {
public:
    // How far the player is with an object. It is kept in its attribute "passStatus".
    enum Status { Locked = 1, Passed, Open, Next };

    CCGameCampainLayer(int campaignId, int mode, int openedArmy, CCScene* scene);

    // The guide shows the player a place on the map.
    CCPoint getLayerSize() const { return {m_size.width, m_size.height}; }
    void scaleCampagin(float scale);

    const int m_campaignId;
    const int m_mode;  // as the scene's kind

private:
    void build(bool hasPictures);
    void buildObject(const CCXMLData& object);
    static Frames framesOf(int strength, bool isAtSea);
    // The opponents of events and elite maps look like bosses, or (3 to 5) like those of a campaign.
    enum Look { Boss = 1, GreatBoss, Guard = 4, Captain };
    int lookOf(const CCXMLData& object) const;
    void askForProgress(float = 0);
    void loadArmy();

    void getShowArmyItems();
    void updateCampagin();
    void showObject(CCNode* button, const CCXMLData& object);
    void showPictures(CCNode* button, const CCXMLData& object, int status);
    std::string badgeOf(const CCXMLData& object, int status) const;
    void joinTeam();

    void eliteFought();
    void stagePassed();
    void showEntering();
    void showReward();
    CCSprite* addNotice(float scaleX, float seconds, CCAction* then);

    void menuArmyCallback(CCObject* button);

    const int m_openedArmy;
    const CCSize m_size;
    const GameCampaginMapInfo m_info;
    MapPicture* m_picture;
    MyMenu* m_armies;
    CCNode* m_markers;             // over what can be attacked now
    bool m_isFocusPending = true;  // the map has not yet moved to where the player is
};
