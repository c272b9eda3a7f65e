// The right half of the mail box: a letter with its attachments and buttons.
#pragma once
#include "ui/Widgets.h"

class CCMailListPanel;
class CCMailReplyPanel;
class RewardList;

// A link in a letter. For example, "event:9,Zhao" attacks the player Zhao.
struct MailLink {
    int kind = 0;
    std::string argument{}, caption{};  // the caption is empty if the link is invalid
};
MailLink readMailLink(const std::string& text);

class CCMailInfoPanel : public CCLayer, public Widgets {
public:
    CCMailInfoPanel();

    void setReplyPanel(CCMailReplyPanel* panel) { m_replyPanel = panel; }
    // If a list is set, letters are deleted when their attachments have been taken.
    void setMailListPanle(CCMailListPanel* panel) { m_mailListPanel = panel; }

    void updateInfo(uint64_t mailId);
    void clearInfos();

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch* touch) override;

private:
    enum { Take, Copy, Reply, FirstLink };

    void OnClick(int tag) override;
    void menuCopyCallback();
    void menuGetReward();
    void rewardTaken();
    void showTakeButton();
    CCNode* makeLinkPopup();
    void follow(const MailLink& link);

    void attack(const std::string& name);
    void fight(const std::string& name);
    void fought();

    CCSprite *m_background, *m_bodyFrame;
    CCMenu* m_menu;
    CCMenuItem *m_takeButton, *m_replyButton;
    CCLabel *m_senderLabel, *m_titleLabel;
    Weak<RewardList> m_content;
    Weak<CCNode> m_linkPopup;
    CCMailReplyPanel* m_replyPanel = nullptr;
    CCMailListPanel* m_mailListPanel = nullptr;

    uint64_t m_mailId = 0;
    std::string m_mailContent;
    std::string m_sender;  // exactly as the server sent it, for replies
    std::vector<MailLink> m_links;
};
