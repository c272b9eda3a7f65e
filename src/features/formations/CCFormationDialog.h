// The player arranges his generals in formations. His confidants, women who fight beside the generals, have formations
// of their own.
#pragma once
#include <functional>
#include <map>

#include "features/items/ItemDrag.h"
#include "net/messages/generals.h"
#include "ui/CCDialogBase1.h"
#include "ui/DoubleTap.h"

class BosmFriendFormation;
class CCBosomFriendInfoPanel;
class CCGeneralInfoPanelNew;
class CCGeneralsPanel;
class FormationArrangement;
class FormationList;

class CCFormationDialog : public CCDialogBase1 {
public:
    CCFormationDialog();
    // Returns the id of the formation that the player has chosen for his army. While the server hasn't answered his
    // latest choice, `CCDataTools::getFormationInUse` still returns the former one.
    static uint32_t lastChosenFormation();
    void onEnter() override;
    void onExit() override;

    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchMoved(CCTouch* touch) override;
    void ccTouchEnded(CCTouch* touch) override;
    void ccTouchCancelled(CCTouch* touch) override;

private:
    enum Mode { Generals, Friends, Bindings };
    enum Source { Nowhere, Column, Board, SecondColumn };

    void OnClick(int tag) override;
    void listGenerals();
    void chooseMode(Mode mode);
    void listFormations();
    void followReload();
    void showFormation();
    void showDetails(uint32_t id);
    void showOccupant(uint32_t id);
    void switchOnOff();
    Protocol::Formation_Info formation() const;
    bool isPlaced(uint32_t id) const;
    bool isInUse() const;

    void place(uint32_t id, int slot);
    void takeOff(uint32_t id);
    void change(const auto& message);
    void menuListCallback();
    void defaultChanged(uint32_t formationId);
    using Places = decltype(Protocol::Formation_Info::places);
    void arrangeFriends(const std::function<void(Places&)>& change);
    void friendsArranged();

    void take(const CCTouch* touch, uint32_t id);
    void drop(uint32_t id, CCPoint onScreen);
    bool isOverTarget(CCPoint onScreen) const;

    Mode m_mode = Generals;
    CCGeneralsPanel *m_generalsPanel, *m_bindGeneralsPanel = nullptr;
    FormationList* m_formationList;
    FormationArrangement* m_arrangement;
    BosmFriendFormation* m_bosmFriendFormation = nullptr;
    CCGeneralInfoPanelNew* m_generalInfoPanel;
    CCBosomFriendInfoPanel* m_bosomFriendInfoPanel;
    CCMenuItem *m_onOffItem, *m_bindSetItem, *m_bindBackItem, *m_modeItems[2];
    CCNode *m_tip, *m_tipBack;
    CCLabel* m_tipLabel;

    // The place from which the player drags a person.
    Source m_source = Nowhere;
    int m_sourceSlot = 0;
    ItemDrag m_drag{{.sideways = 20, .upDown = 30, .scale = 1.2f, .scaleOnTarget = 0.75f, .opacity = 210, .z = 6}};
    DoubleTap m_taps;
    // The player's last arrangement of his confidants in each formation. `s_allBosomFriendBattleMap` is outdated until
    // the server has answered the last change.
    std::map<uint32_t, Protocol::Formation_Info> m_arranged;
};
