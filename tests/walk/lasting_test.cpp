// The sample player "veteran" presses buttons on all screens. After each screen, the game must have the same data as
// the server. At the end the server restarts, and must still have the data.
#include <cmath>
#include <optional>
#include <set>
#include <sstream>

#include "engine/CCMenu.h"
#include "engine/Clock.h"
#include "engine/Screen.h"
#include "net/CCCmdManager.h"
#include "state/GlobelValue.h"
#include "support/Apart.h"
#include "support/Knowledge.h"
#include "support/PlayerTest.h"
#include "ui/BoxLayer.h"
#include "ui/Openable.h"

namespace {

// Gives the server many requests for data, as if the game had sent them, and records the answers. Leaves out the answer
// about the battles of the arena (S_2_C_ATHLETICS_BATTLE_SAVE_LIST), because the server creates a new list at each
// login.
constexpr const char* AskForAll = R"(
    local told, plain, request = {}, transmit, nil
    function transmit(link, bytes)
        local id = numberAt('u32', bytes, 1)
        if id ~= S_2_C_ATHLETICS_BATTLE_SAVE_LIST then
            told[#told + 1] = 'message ' .. id .. ' to request ' .. request .. ':'
                .. bytes:sub(5):gsub('.', function(byte) return ' ' .. byte:byte() end)
        end
        plain(link, bytes)
    end
    for _, id in ipairs { 71, 133, 164, 170, 184, 189, 208, 211, 215, 217, 220, 224, 230, 259, 270, 275, 289, 315, 319, 322, 329,
        349, 359, 363, 379, 380, 388, 399, 421, 431, 469, 504, 529, 539, 541, 599, 622, 642, 648, 651, 669, 689, 714, 729,
        732, 734, 789, 829, 833, 841, 845, 848, 870, 875, 939, 944, 946, 949, 953, 959, 1003, 1019, 1200, 1299, 1302, 1306,
        1320, 1341, 1380, 1382, 1383, 1384, 1429, 1433, 1434, 1436, 1593 } do
        request = id
        asks(id)
    end
    transmit = plain
    answers = table.concat(told, '\n'))";

struct ServerRestart : VeteranTest {
    struct Learnt {
        Knowledge knowledge;
        std::set<std::string> answers;
    };

    void pass(int frames) {
        for (; frames > 0; --frames) {
            Clock::advance(0.25);
            CCDirector::shared().frame(0.25f);
            stage.frame();
        }
    }
    void leave() {
        CCDirector::shared().purge();
        CCDirector::shared().runScene(make<CCScene>());
        stage.frame();
    }

    // Returns a button that wasn't pressed yet, from the topmost dialog that has one. If two buttons open the same box,
    // the buttons of the box are pressed once for each of them.
    std::optional<CCPoint> nextButton() {
        std::optional<CCPoint> at;
        const CCNode* top = nullptr;
        std::string name, opener;
        for (const Screen::Item& item : Stage::items()) {
            const auto* button = dynamic_cast<CCMenuItem*>(item.node);
            if (!button || !item.visible || !button->isEnabled()) continue;
            const CCNode* dialog = item.node;
            while (dialog->getParent()->getParent()) dialog = dialog->getParent();
            const bool isBox = dynamic_cast<const BoxLayer*>(dialog);
            const std::string one = Screen::className(typeid(*dialog)) + button->pictureName() +
                                    std::to_string(int(item.middle.x)) + "," + std::to_string(int(item.middle.y)) +
                                    (isBox ? m_opener : "");
            if (dialog == top || m_pressed.contains(one)) continue;
            top = dialog, at = item.middle, name = one, opener = isBox ? m_opener : one;
        }
        if (at) m_pressed.insert(name), m_opener = opener;
        return at;
    }
    void pressAround(const std::string& screen) {
        m_pressed.clear();
        for (int presses = 0; presses < 60; ++presses) {
            std::optional<CCPoint> next = nextButton();
            if (!next) {
                leave();
                Openable::open(screen);
                pass(6);
                next = nextButton();
            }
            if (!next) break;
            stage.tap(*next);
            pass(3);
        }
        leave();
        pass(8);  // waits for the last answers
        CCCmdManager::setConnected(true);
    }

    Learnt learn() {
        Clock::set(m_now);
        stage.server(AskForAll);
        std::istringstream lines(stage.atServer("answers"));
        std::set<std::string> answers;
        for (std::string line; std::getline(lines, line);) answers.insert(line);
        arrives("");
        return {{}, std::move(answers)};
    }
    // Moves the clock to the next whole second. `learn` sets the clock to this time again, so that its results can be
    // compared.
    void stopClock() {
        Clock::set(m_now = std::ceil(double(Clock::nowMillis()) / 1000));
        stage.run(0.1f);
    }
    void logIn() {
        PlayerTest::logIn("veteran");
        stage.moveServer(0);
    }

    void playAndLogInAgain();

private:
    double m_now = 0;
    std::set<std::string> m_pressed;
    std::string m_opener;
};

void ServerRestart::playAndLogInAgain() {
    logIn();
    for (const std::string& screen : Openable::names()) {
        arrives(
            "player.gold, player.silver, player.merit, player.food, player.orders = 2e6, 1e8, 5e6, 2e6, 500 "
            "sendStocks()");
        pressAround(screen);
        // Some login screens log the player out.
        if (GlobelValue::mainLevel() == 0) logIn();
        stopClock();
        const Knowledge believed;
        const std::string changes = believed.changesTo(learn().knowledge);
        if (!changes.empty())
            ADD_FAILURE() << "after some taps in " << screen
                          << " the game has other data than the server (the first value is the game's):\n"
                          << changes;
    }
    stopClock();
    const Learnt before = learn();
    stage.restartServer();
    logIn();
    const Learnt after = learn();
    EXPECT_EQ(before.knowledge.changesTo(after.knowledge), "");
    for (const std::string& answer : before.answers)
        if (!after.answers.contains(answer))
            ADD_FAILURE() << "after a restart the server no longer sends this: " << answer.substr(0, 300);
}

// Runs in a copy of the process, because the login screens start threads. The tests in walk_test.cpp belong to the
// same program, and can't copy a process with several threads.
TEST_F(ServerRestart, DoesNotChangeThePlayersData) {
    apart([this] { playAndLogInAgain(); }, 900);
}

}  // namespace
