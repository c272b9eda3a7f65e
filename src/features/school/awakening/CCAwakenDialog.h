// A child's awakening, on the right side of the school. The player selects one of the offered studies.
// CCAwakenDialogActions.cpp handles his choice.
#pragma once
#include "features/school/awakening/Awakening.h"
#include "features/school/awakening/OneKeyTrainAwakeLayer.h"
#include "ui/ScreenMedia.h"

class SchoolDialog;

class CCAwakenDialog : public CCLayer, public Widgets {
public:
    CCAwakenDialog(SchoolDialog& school, uint32_t index);

private:
    // The ordinary studies use slots 0 to 2, so this index of the special item is also the bound
    // of the loop over them.
    static constexpr size_t Special = 3;
    // Cost types that `takeStudy` compares with the player's stock. Other types are only listed in
    // its question.
    static constexpr int Materials[] = {26, 27, 28, 39, 40, 41};
    static CCXMLData offered(size_t slot);
    static int priceOfSkill(int skillId);

    void addResources();
    void showLeftTimes(int64_t studies, int freeStudies, bool isRefreshFree);
    void block();
    void unblock();
    void giveUp();
    void follow();
    void load(bool refreshes);
    void reveal();
    void showOffer();
    CCMenuItem* addChoice(size_t slot, int look, const std::string& name, const std::string& picture);
    void addStudyItem(size_t slot, const std::vector<int>& awaitedEvents);
    void addSpecialItem();
    void leave();

    void askThen(CostNotice kind, const std::string& question, Callback<> then);
    void askForGold(CostNotice kind, const char* key, std::function<int64_t()> gold, Callback<> then);
    void studyCallBack(size_t slot);
    void takeSpecial();
    void takeStudy(size_t slot);
    void study(size_t slot, std::string notice);
    void studied(size_t slot, const std::string& notice);
    void showResult(const std::string& notice, bool continuesChain);
    void refreshCallBack();
    void refresh();
    void stopAwakeCallBack();
    void startRun(AwakenPlan plan);
    void beginAutoAwaken();

    const SheetInUse m_firstSheet{Awakening::FirstSheet}, m_secondSheet{Awakening::SecondSheet};
    SchoolDialog& m_school;
    const uint32_t m_index;
    CCSprite* m_panel;
    CCNode* m_effects;
    CCMenu* m_menu;
    CCLabel *m_studyTimes, *m_refreshTimes;
    Weak<CCNode> m_blocker;
    // An entry can be empty, since `studied` discards the item that was taken. Test it before use,
    // as `beginAutoAwaken` does.
    std::array<Weak<CCMenuItem>, 4> m_items;
    // Has the same slot order as `m_items`. `studied` copies the entry into its callback, so the
    // result shown later still belongs to the study that was taken.
    std::array<bool, 4> m_continuesChain{};
    // Set by `startRun` and kept for the whole run, because `beginAutoAwaken` consults it again
    // for each choice.
    AwakenPlan m_plan;
    Protocol::Packet_S2C_GeneralSchoolAwakeInfo m_shown;
};
