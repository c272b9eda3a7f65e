// The map of a campaign with its opponents and portals.
#pragma once
#include "config/CCGameEntityManager.h"
#include "scenes/MapLayer.h"

class CCAction;
class MapPicture;
class MyMenu;

class CCGameCampainLayer : public MapLayer {
public:
    // The progress of an opponent or a portal. The game writes it into the attribute "passStatus" of its table row.
    enum Status { Locked = 1, Passed, Open, Next };

    CCGameCampainLayer(int campaignId, int mode, int openedArmy, CCScene* scene);

    CCPoint getLayerSize() const { return {m_size.width, m_size.height}; }
    void scaleCampagin(float scale);

    const int m_campaignId;
    const int m_mode;  // a CCGameCampainSence::Kind

private:
    void build(bool hasPictures);
    void buildObject(const CCXMLData& object);
    static Frames framesOf(int strength, bool isAtSea);
    // Looks of opponents on event and elite maps. `Guard` and `Captain` only matter on event maps.
    enum Look { Boss = 1, GreatBoss, Guard = 4, Captain };
    int lookOf(const CCXMLData& object) const;
    void askForProgress(float = 0);
    void loadArmy();

    void getShowArmyItems();
    void updateCampagin();
    bool isPortal(const CCXMLData& object) const;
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
    CCNode* m_markers;             // arrows over the opponents whose status is `Open`
    bool m_isFocusPending = true;  // the map centres itself only once
};
