// The chat window: shows the messages of each channel, sends the player's messages, and opens links.
#pragma once
#include <deque>
#include <map>

#include "net/messages/chat.h"
#include "ui/Dialog.h"

class CCGeneralInfoPanel;
class CChatDialog1;
class CCShowHorseLayer;
class ChatScrollPanel;
class ItemInfoPanel;
class ResStorageItemInfoPanel;
class TextFieldTTFDefaultTest;
struct ChatLine;

class CCChatDialog : public Dialog {
public:
    explicit CCChatDialog(bool isOnBattlefield);
    void onEnter() override;
    void onExit() override;

    // Opens a link of a message. For example, "event:3,…" shows an item, and "18,…" joins a team.
    void menuLinkCallback(const std::string& link);

private:
    using Fields = std::vector<std::string>;

    void OnClick(int channel) override;
    void addInput();
    void addCards();

    void hear(CCObject*);
    void readNext(float);
    void loadSingleMsg(const Protocol::Packet_S2C_ChatMsg& message);
    CCNode* makeLine(const ChatLine& line, const std::string& speaker);
    void speakTo(const std::string& name);

    void channelChosen(int channel);
    int lastChannel() const;
    const char* refusal(int channel) const;
    void menuSendCallBack(CCObject*);
    void setSendFlag(float) { m_canSend = true; }
    void menuEmojiCallback(CCObject*);

    // Shows one of the four cards (item, general, stone or horse) and hides the others. Null hides all four.
    void showCard(CCNode* card);
    void menuCloseItemShowback(CCObject*) { showCard(nullptr); }
    void showItem(const Fields& fields);
    void showGeneral(const Fields& fields);
    void showMedal(const Fields& fields);
    void showStone(const Fields& fields);
    void showHorse(const Fields& fields);
    void showWife(const Fields& fields);
    void showFriend(const Fields& fields);
    void showBeauty(CCNode* card);
    void playReport(const Fields& fields);
    void playArenaReport(const Fields& fields);
    void openCity(const Fields& fields);

    void followInvitation(const Fields& fields);
    void askForCampaignTeam();
    void joinCampaignTeam();
    void joinPrisonTeam();
    void joinCityBattleTeam();

    const bool m_isOnBattlefield;
    std::deque<Protocol::Packet_S2C_ChatMsg> m_unread;
    bool m_isLoading = false, m_canSend = true;

    // The lists of messages, by channel. The list of the world channel shows the messages of all channels.
    std::map<int, ChatScrollPanel*> m_lists;
    CCMenu* m_menu;
    CCNode *m_wideInputBack, *m_narrowInputBack;
    TextFieldTTFDefaultTest *m_messageField, *m_nameField;
    CChatDialog1* m_sendChannelMenu;
    int m_sendChannel = 0;

    ItemInfoPanel* m_itemCard;
    CCGeneralInfoPanel* m_generalCard;
    ResStorageItemInfoPanel* m_stoneCard;
    CCShowHorseLayer* m_horseCard = nullptr;  // created when the player taps the first horse
    CCNode* m_cardBack;                       // blocks touches, so that they don't reach the messages below the card
    CCMenuItem* m_cardCloseButton;
};
