// The lobby of the team battle. During the sign-up it lists the teams, and afterwards the matches of the player's team.
#pragma once
#include "features/team_battle/LobbyModel.h"
#include "ui/CCDialogUiExt.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/ScreenMedia.h"

class TextFieldTTFDefaultTest;

class CCMultiBattleDialog : public CCDialogUiExt<CCMultiBattleDialog> {
public:
    // What the lobby does after its next rebuild. For example, `AddTrigger(Left, true)` tells the player that he has
    // left his team.
    enum Trigger { Joined = 1, Dissolved, Left, Failed, Scrolled };

    CCMultiBattleDialog() { load(); }

    const LobbyModel& model() const { return m_lobby; }
    void notice(const std::string& text, const char* color);
    void join(int32_t teamId);
    static bool isNeedShowServerId(const std::string& serverId);

private:
    enum Tag {
        Rules = 1,
        CloseButton,
        OwnTeam,
        OwnCountry,
        OwnList,
        Search,
        Create,
        PreviousPage,
        NextPage,
        RulesBelow,
        Ranking,
        Formation,
        Strengthen,
        Soul,
        Etch,
        Record
    };

    void OnInit() override;
    void OnUninit() override {
        m_countdownLabel = nullptr;
        m_searchField = nullptr;
    }
    void OnInitScrollView(std::vector<InitViewStu>& views) override;
    void addHeader();
    void addOwnTeam();
    CCSprite* addPanel(const char* picture, CCPoint at, const char* titleKey, ccColor3B color);
    void addTeamList();
    void addShortcuts();
    void refreshPageOrderInfo();

    void load();
    void rebuild();
    // Reads the data at once, because the next message of the same kind could overwrite it.
    bool OnCmdIdObserverImmediately(int id) override { return OnCmdIdObserver(id); }
    bool OnCmdIdObserver(int id) override;
    void failed();
    void showCoolDown();
    void OnTrigger(int id, const Json::Value&) override;
    void OnConfirmDialog(int) override;
    void OnTick() override;

    void OnClick(int tag) override;
    void filterChanged();
    void turnPage(int step);
    void askForPage(int page);
    void openShortcut(int tag);

    const SheetInUse m_sheets[3]{SheetInUse("Image/WarBg/TDZX.plist"), SheetInUse("Image/WarBg/TDZBS.plist"),
                                 SheetInUse("Image/GroupBattle/GroupBattle.plist")};
    LobbyModel m_lobby;
    CCMenu* m_menu = nullptr;
    CCLabel *m_countdownLabel = nullptr, *m_pageLabel = nullptr;
    CCMenuItem* m_ownListBox = nullptr;
    TextFieldTTFDefaultTest* m_searchField = nullptr;
    std::string m_typed;  // keeps the text of the search field during a rebuild

    Ref<CCDialogViewUiExt> m_list;  // null makes the next list start at its top
    std::pair<bool, int> m_listed;  // whether the displayed list shows teams, and its page
    float m_scrolled = 0;           // distance from the top of the list
};
