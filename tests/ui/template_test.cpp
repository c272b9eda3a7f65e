/*
 * Tests the base classes of dialogs and their scrolling lists through a small dialog, `Board`,
 * with two lists of type `Rows`. Messages enter through `CCCmdManager::processCmd`, and the dialog
 * hears them in later frames; a refresh is likewise only noted and carried out later. Most tests
 * check how these two delayed steps interact with each other and with fingers, pauses and closing.
 * The classes record builds, clicks and replies in static members, since a rebuild replaces the
 * lists, and the fixture resets the records of `Board` before each test.
 */
#include <gtest/gtest.h>
#include <json/value.h>

#include "engine/Screen.h"
#include "net/CCCmdManager.h"
#include "net/Handlers.h"
#include "support/Stage.h"
#include "ui/CCDialogUiExt.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/CCNoticeLayer.h"
#include "ui/MyMenu.h"

namespace {

const Handlers replies{mark(90001, 90009)};

// Passes on a message that consists of nothing but the four bytes of the id, as if the server had
// sent it.
void arrive(uint32_t id) {
    Rorize::Buffer message(std::string(reinterpret_cast<const char*>(&id), 4));
    CCCmdManager::processCmd(message);
}

class Rows : public CCDialogViewUiExt {
public:
    Rows(std::string name, float x) : m_name(std::move(name)), m_x(x) {}
    CCSize OnInit() override {
        ++built;
        auto* menu = add(m_content, make<MyMenu>());
        // Ten rows at a distance of 30 need the height of 300 returned below. The lists are only
        // 200 high, so some rows lie outside the visible part.
        for (int i = 0; i < 10; ++i) addLabelBtn(menu, i, m_name + std::to_string(i), {m_x, -30.f * float(i)});
        return {0, 300};
    }
    void OnClick(int tag) override { clicked = tag; }
    static inline int built = 0, clicked = -1;

private:
    std::string m_name;
    float m_x;
};

// A dialog for these tests. It calls `whenBuilt` each time it is built, and `whenHeard` when it hears a reply.
class Board : public CCDialogUiExt<Board> {
public:
    void OnInit() override {
        ++built;
        AddCmdIdObserver({90001, 90002, 90003});
        addLabel(this, "Board", {400, 400});
        addLabelBtn(add(this, make<MyMenuNotPass>()), 2, "own", {400, 300});
        // Comes last, so that a reply arriving inside `whenBuilt` finds its observer already
        // registered.
        if (whenBuilt) whenBuilt();
    }
    void OnClick(int tag) override { Rows::clicked = tag; }
    void OnInitScrollView(std::vector<InitViewStu>& views) override {
        views.push_back({make<Rows>("left", 100.f), {50, 60}, {300, 200}, 1});
        views.push_back({make<Rows>("right", 600.f), {450, 60}, {300, 200}, 2});
    }
    bool OnCmdIdObserver(int id) override {
        heard.push_back(id);
        // False means that the reply is not handled yet and must be delivered again.
        return !whenHeard || whenHeard(id);
    }
    void OnTrigger(int id, const Json::Value& payload) override { heard.push_back(id + payload.asInt()); }
    void OnOKDialog(int box, bool ticked, bool cancelled) override {
        // Packs the answer into one number: 101 is box 1, not ticked, cancelled.
        heard.push_back(box * 100 + ticked * 10 + cancelled);
    }
    using CCDialogUiExt::m_json, CCDialogUiExt::m_notices, CCDialogUiExt::viewOf;

    static inline int built;
    static inline std::vector<int> heard;
    static inline std::function<void()> whenBuilt;
    static inline std::function<bool(int)> whenHeard;
};

using Ids = std::vector<int>;
struct Ask {
    static constexpr uint32_t cmdId = 1369;
};

struct TemplateDialog : testing::Test {
    TemplateDialog() {
        // Static members outlive a test. The two functions must go as well, because they may refer
        // to local variables of the test that set them.
        Board::built = Rows::built = 0;
        Board::heard.clear();
        Board::whenBuilt = nullptr;
        Board::whenHeard = nullptr;
        stage.server("on(C_2_S_ENTER_ATHLETICS, function() end)");
    }
    Stage stage;
};

TEST_F(TemplateDialog, OpeningADialogAgainKeepsTheOpenOne) {
    Json::Value model;
    model["page"] = 3;
    Board* board = Board::addDialogToScene(nullptr, model);
    EXPECT_EQ(Board::addDialogToScene(), board);
    EXPECT_EQ(board->m_json["page"].asInt(), 3);
    board->Close();
    EXPECT_NE(Board::addDialogToScene(), board);  // the first dialog is closing, so a new one opens
    stage.run(0.1f);
    // The first dialog goes away during this run and must not take the pointer to its successor
    // with it.
    ASSERT_TRUE(Board::pThis);
    EXPECT_TRUE(Board::pThis->m_json.isNull());
}

// A message may refresh the dialog while a finger is on one of its buttons. The button must stay until the finger is
// lifted.
TEST_F(TemplateDialog, ARefreshWaitsUntilThePressedButtonIsReleased) {
    Board* board = Board::addDialogToScene();
    // The cases are a row while its list is refreshed, a row while the whole dialog is, and a
    // button of the dialog itself. All three buttons have the tag 2.
    for (const auto& [name, isWhole] : {std::pair{"left2", false}, {"left2", true}, {"own", true}}) {
        Rows::clicked = -1;
        const int built = Rows::built;
        const CCPoint button = Stage::find(name).middle;
        stage.touchDown(button);
        isWhole ? board->Refresh() : board->RefreshView(1);
        stage.run(0.2f);
        EXPECT_EQ(Rows::built, built);
        stage.touchUp(button);
        stage.run(0.1f);
        EXPECT_EQ(Rows::clicked, 2);
        EXPECT_GT(Rows::built, built);
    }
}

TEST_F(TemplateDialog, AReplyThatIsNotHandledYetIsDeliveredAgain) {
    Board::addDialogToScene();
    int refusals = 2;
    Board::whenHeard = [&](int id) { return id != 90002 || refusals-- <= 0; };
    for (uint32_t id : {90002, 90001, 90001, 90009}) arrive(id);
    stage.run(0.15f);
    arrive(90003);
    stage.run(0.5f);
    // 90002 is refused while `refusals` goes from 2 to 0 and is accepted the third time. The two
    // 90001 arrived before a delivery and count as one; `Board` does not observe 90009.
    EXPECT_EQ(Board::heard, (Ids{90002, 90001, 90002, 90003, 90002}));
}

TEST_F(TemplateDialog, AReplyThatArrivesWhileTheDialogOpensIsHandled) {
    Board::whenBuilt = [] { arrive(90001); };
    Board::addDialogToScene();
    stage.run(0.2f);
    EXPECT_EQ(Board::heard, Ids{90001});
}

TEST_F(TemplateDialog, AToastStaysWhenTheDialogIsRebuilt) {
    Board* board = Board::addDialogToScene();
    Board::whenHeard = [&](int) {
        board->m_notices->showMsgCont("Taken", "0x00ff00", {400, 240});
        board->Refresh();
        board->Refresh();
        return true;
    };
    arrive(90001);
    arrive(90002);  // the dialog handles both replies before it is rebuilt
    stage.run(0.2f);
    // Two replies with two calls of `Refresh` each lead to a single rebuild.
    EXPECT_EQ(Board::built, 2);
    EXPECT_EQ(Board::heard, (Ids{90001, 90002}));
    stage.tap("Taken");
    arrive(90003);
    stage.run(0.2f);
    EXPECT_EQ(Board::built, 3);
}

TEST_F(TemplateDialog, WaitingRepliesAreNotLostWhenTheDialogIsRebuilt) {
    Board* board = Board::addDialogToScene();
    for (uint32_t id : {90002, 90001}) arrive(id);
    board->Refresh();
    stage.frame();
    stage.frame();
    // Makes sure that the rebuild really came before the delivery; otherwise the last check would
    // prove nothing.
    ASSERT_EQ(Board::built, 2);
    ASSERT_EQ(Board::heard, Ids{});
    stage.run(0.5f);
    EXPECT_EQ(Board::heard, (Ids{90002, 90001}));
}

TEST_F(TemplateDialog, AClosedDialogIgnoresTheRemainingReplies) {
    Board* board = Board::addDialogToScene();
    board->request(Ask{}, {90004}, [] { ADD_FAILURE() << "the dialog has gone"; });
    Board::whenHeard = [&](int) {
        board->Refresh();
        board->Close();
        arrive(90004);
        return true;
    };
    for (uint32_t id : {90001, 90002}) arrive(id);
    stage.run(0.5f);
    arrive(90001);
    stage.run(0.5f);
    EXPECT_EQ(Board::heard, Ids{90001});
    // `Close` also cancels the refresh requested just before it.
    EXPECT_EQ(Board::built, 1);
    EXPECT_FALSE(Board::pThis);
}

TEST_F(TemplateDialog, ADialogCanCloseItselfWhileItIsBuilt) {
    // `pThis` must already be set while `OnInit` runs.
    Board::whenBuilt = [] { Board::pThis->Close(); };
    Board::addDialogToScene();
    stage.run(0.1f);
    EXPECT_FALSE(Board::pThis);
}

TEST_F(TemplateDialog, APausedDialogIsRebuiltOnlyAfterThePause) {
    Board* board = Board::addDialogToScene();
    Board::whenHeard = [&](int) { return board->Refresh(), true; };
    board->PauseRefresh();
    arrive(90001);
    board->RefreshView(1);
    stage.run(1);
    EXPECT_EQ(Board::heard, Ids{90001});
    EXPECT_EQ(Board::built, 1);
    board->ResumeRefresh();
    stage.run(1);
    EXPECT_EQ(Board::built, 2);
    // Each build makes two lists, so two builds make 4. The refresh of list 1 is absorbed by the
    // rebuild of the dialog; done separately, it would give 5.
    EXPECT_EQ(Rows::built, 4);
}

TEST_F(TemplateDialog, RefreshingOneListKeepsTheOther) {
    Board* board = Board::addDialogToScene();
    auto* left = board->viewOf(1);
    auto* right = board->viewOf(2);
    board->RefreshView(2);
    stage.run(0.1f);
    EXPECT_EQ(board->viewOf(1), left);
    EXPECT_NE(board->viewOf(2), right);
    stage.tap("right2");
    EXPECT_EQ(Rows::clicked, 2);
    stage.tap({620, 30});  // on a row that lies below the visible part of the list
    EXPECT_EQ(Rows::clicked, 2);
}

TEST_F(TemplateDialog, ATriggerCanBeDelayedUntilTheDialogIsRefreshed) {
    Board* board = Board::addDialogToScene();
    board->AddTrigger(10, true, 5);
    board->AddTrigger(20, false, 5);
    stage.run(1.1f);
    // 20 + 5 = 25 comes by itself. The trigger added with true, 10 + 5 = 15, waits for the
    // refresh.
    EXPECT_EQ(Board::heard, Ids{25});
    board->Refresh();
    stage.run(2);
    EXPECT_EQ(Board::heard, (Ids{25, 15}));
}

TEST_F(TemplateDialog, TheDialogLearnsWhichOfTwoMessageBoxesWasAnswered) {
    Board::addDialogToScene();
    Board::addOkDialogToScene(1, "first");
    Board::addOkDialogToScene(2, "second");
    stage.frame();
    stage.tap({300, 155});
    stage.tap({500, 155});
    // The second box lies on top and gets the first tap: 200 is box 2, confirmed. The other tap
    // then cancels box 1, which gives 101.
    EXPECT_EQ(Board::heard, (Ids{200, 101}));
}

}  // namespace
