// The list of ancient cities, and a run through one of them by hand. The server decides what the player meets at each
// step. Send `Packet_C2S_AncientCityEnter` and wait for the answer before you open the dialog.
#pragma once
#include "config/CCXMLData.h"
#include "engine/CCLabelBMFont.h"
#include "features/ancient_city/AncientCity.h"
#include "ui/ScreenMedia.h"

class CCAncientCityDialog : public Dialog {
public:
    explicit CCAncientCityDialog(int cityId);  // 0 selects the first city

private:
    friend class CCAncientCityList;

    // False while the run goes on by itself, or while `sendAndWait` waits for its answer. Buttons with `whenReady` then
    // ignore taps.
    bool isReady() const { return m_isReady && !(m_reply && isAsking(m_reply)); }
    Callback<CCObject*> whenReady(Callback<> action);
    template <class Message>
    void sendAndWait(const Message& message, const Awaited& replies, Callback<> then) {
        m_reply = replies.ids.front();
        request(message, replies, std::move(then), Quietly);
    }
    // Wraps a callback so that it does nothing if the run has already gone on to another step. Also wrap the callback
    // of a question about the run. Otherwise the player could pay twice if a late reply arrives while the question is
    // open.
    Callback<> onThisStep(Callback<> then) {
        return [this, then, step = m_steps] {
            if (step == m_steps) then();
        };
    }
    // Requests the rewards, and calls `rewardsTaken` when they arrive. But if the player has taken another step
    // meanwhile, S_2_C_ANCIENT_CITY_GET_REWARD means that he has found a chest, and `step` handles it instead.
    template <class Message>
    void takeRewards(const Message& message) {
        sendAndWait(message, oneOf({S_2_C_ANCIENT_CITY_GET_REWARD}),
                    onThisStep({this, &CCAncientCityDialog::rewardsTaken}));
    }
    bool refusesPrice(int gold);  // true if the player has too little gold
    CCXMLData city() const;
    void leaveSence();
    void addTitle(float y);
    void close();

    // The screen with the list of cities
    void createEnterLayer();
    void updateLeftTimes();
    void takeFirstReward(int cityId);
    void buyEntry();
    void begin();
    void exploreAutomatically();
    void sendAncientCityEnterMsg();

    // Steps and battles
    void enterStage(int stage);
    void move();
    void awaitStep();
    void step(float);
    void createAncientCityLayer(bool isEncounter);
    CCXMLData layer() const;
    CCXMLData garrison() const;
    void addArmy(CCSprite* panel);
    void addInspiring();
    void inspire();
    void showWalkthrough();
    void attack();
    void detour();
    void retry();
    void search();
    void meetPlayer();
    void playerFought();
    void bookFight();

    // Animations, rewards and the secret room
    CCSprite* play(CCNode* parent, const char* prefix, int frames, CCPoint at, Callback<CCNode*> ended);
    void showRewards(const AncientCity::Rewards& rewards);
    void addWarning();
    void chestLayer();
    void chestOpened();
    void sparkle();
    void selectLayer();
    void secretRoomLayer();
    void getEndReward();
    void rewardsTaken();

    const SheetInUse m_sheets[4]{
        SheetInUse("Image/AncientCity/enterSence.plist"), SheetInUse("Image/AncientCity/secretBox.plist"),
        SheetInUse("Image/AncientCity/itemSprite.plist"), SheetInUse("Image/AncientCity/secretRoom.plist")};
    int m_cityId;
    CCSprite *m_root, *m_backdrop;
    CCNode* m_screen;  // holds the current contents, which `leaveSence` removes
    CCNode* m_rewardPanel = nullptr;
    // Weak pointers, because `leaveSence` removes these nodes.
    Weak<CCMenuItem> m_start;
    Weak<CCLabel> m_entries, m_purchases;
    std::array<Weak<CCLabelBMFont>, 2> m_bonusLabels;
    std::array<int, 2> m_bonuses{};
    AncientCity::Rewards m_runRewards;
    int m_retries = 0, m_steps = 0;
    uint32_t m_reply = 0;   // one of the replies that the last `sendAndWait` waits for
    bool m_isReady = true;  // false while the run goes on by itself
    bool m_isInRun = false;
    bool m_isRepaired = false;  // true once the player has repaired the door of the secret room
};
