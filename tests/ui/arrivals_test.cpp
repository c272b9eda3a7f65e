// Another thread sends replies while dialogs open, pause, refresh and close. Run this test with the thread sanitizer,
// too.
#include <gtest/gtest.h>

#include <thread>

#include "net/CCCmdManager.h"
#include "net/Handlers.h"
#include "support/Stage.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCDialogUiExt.h"
#include "ui/CCDialogViewUiExt.h"

namespace {

constexpr uint32_t FirstReply = 90010, LastReply = 90013;
const Handlers arrivals{mark(FirstReply, LastReply)};
struct AskForArrival {
    static constexpr uint32_t cmdId = 1369;
};
// A plain int is enough only while replies are handled on the thread that calls stage.frame(). If
// a handler ran on the server's thread, that would be a data race, and the thread sanitizer would
// report it.
int heard = 0;

class ArrivingRows : public CCDialogViewUiExt {
    CCSize OnInit() override {
        addLabel(m_content, "row", {});
        await({LastReply}, &ArrivingRows::answered, EachTime);
        return {};
    }
    void answered() { ++heard; }
};

class Newer : public CCDialogUiExt<Newer> {
    void OnInit() override {
        AddCmdIdObserver({int(FirstReply), int(FirstReply + 1)});
        request(AskForArrival(), {FirstReply + 2}, &Newer::answered);
    }
    void OnInitScrollView(std::vector<InitViewStu>& views) override {
        views.push_back({make<ArrivingRows>(), {50, 60}, {300, 200}, 1});
    }
    bool OnCmdIdObserver(int id) override {
        ++heard;
        id == FirstReply ? Refresh() : RefreshView(1);
        return true;
    }
    void answered() {
        // heard is shared by the dialogs, so this one closes when the common total, not its own
        // count, reaches a multiple of 5.
        if (++heard % 5 == 0) Close();
    }
};

class Older : public CCDialogBase1 {
public:
    Older() : CCDialogBase1(false) { ask(); }

private:
    void ask() { request(AskForArrival(), {FirstReply, LastReply}, &Older::answered); }
    void answered() { ++heard % 7 == 0 ? menuCloseCallback() : ask(); }
};

TEST(RepliesFromAnotherThread, AreHandledEvenIfDialogsOpenAndCloseMeanwhile) {
    Stage stage;
    stage.server("on(C_2_S_ENTER_ATHLETICS, function() end)");
    // Declared after the stage, so it is destroyed first: the destructor of std::jthread requests
    // the stop and joins, and the stage outlives the last call of arrived().
    std::jthread server([](const std::stop_token& stop) {
        for (uint32_t id = FirstReply; !stop.stop_requested(); id = id == LastReply ? FirstReply : id + 1) {
            CCCmdManager::arrived(std::string(reinterpret_cast<const char*>(&id), 4), stop);
            std::this_thread::sleep_for(std::chrono::microseconds(100));
        }
    });
    Ref<CCNode> older;
    // Runs more frames if the thread that sends the replies is slow.
    for (int i = 0; i < 150 || (heard <= 20 && i < 5000); ++i) {
        if (i % 3 == 0) Newer::addDialogToScene();
        // The Ref keeps a closed dialog alive, so that getParent() can still be asked. Null there
        // means that a new one is due.
        if (!older || !older->getParent()) older = addToScene(make<Older>());
        if (Newer::pThis && i % 20 == 0) Newer::pThis->PauseRefresh();
        if (Newer::pThis && i % 20 == 9) Newer::pThis->ResumeRefresh();
        // At i = 0 and i = 100 PauseRefresh has just run as well, so the dialog is also closed
        // while its refreshing is paused.
        if (Newer::pThis && i % 50 == 0) Newer::pThis->Close();
        stage.frame();
    }
    EXPECT_GT(heard, 20);
}

}  // namespace
