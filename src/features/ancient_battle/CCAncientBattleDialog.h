// The board of the ancient battle. It shows the six stages, where the members of the team are, and the rewards so far.
#pragma once
#include "config/CCXMLData.h"
#include "features/ancient_battle/AncientBattle.h"
#include "state/Reward.h"
#include "ui/CCDialogUiExt.h"
#include "ui/ScreenMedia.h"

class CCAncientBattleDialog : public CCDialogUiExt<CCAncientBattleDialog> {
private:
    enum Tag { Leave = 1, Help = 3, Formation, Strengthen, Souls, Etching, FirstStage = 10 };
    using Notice = Protocol::Packet_S2C_CrossInstanceBattleResultNotice;
    struct Battle {
        Notice notice;
        int reached;  // how many stages the fighter has passed now
    };
    static constexpr const char *BoardSheet = "Image/Anim/ancientBattleAnimal.plist",
                                *RewardSheet = "Image/Anim/ancientBattleAnimal1.plist";

    void OnInit() override;
    void OnClick(int tag) override;
    void OnTick() override;
    bool OnCmdIdObserverImmediately(int id) override;
    bool OnCmdIdObserver(int id) override;
    void OnAnimationEnd(int tag) override { removeAnimation(tag); }
    int OnDragBegin(CCPoint touch) override;

    void createBattleItems();
    void battleItemTag();
    void updateNumLable();
    void createMemberRows();
    CCSprite* createDesInfo(int row);
    void addAttackNumTag();
    static int curProcessNum();

    void raiseClearedStages(int cleared);
    void bookBattle(const Notice& notice);
    void showBattle(const Battle& battle);
    void celebrate(const Battle& battle);

    void showRewards(const Notice& notice);
    void showReward(const std::vector<CCXMLData>& entries, AncientBattle::Tally& tally);
    void createRewardSprite(const Reward& reward);
    void SetReward();

    const SheetInUse m_boardSheet{BoardSheet}, m_rewardSheet{RewardSheet};
    std::vector<Battle> m_battles;  // results that aren't shown yet, for example because a replay is running
    CCMenu* m_menu = nullptr;
    CCSprite *m_backSprite = nullptr, *m_stageMarker = nullptr, *m_rewardBox = nullptr, *m_rewardPanel = nullptr;
    CCLabel *m_numLabel = nullptr, *m_timeLabel = nullptr;
    std::vector<CCMenuItemSprite*> m_battleItems;
    std::vector<CCNode*> m_badges, m_animalSprites, m_desInfoRows, m_openRows;
};
