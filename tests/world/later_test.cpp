// Tests rewards that come later, like those of a voyage. The player must get the same if he watches the screen, if he
// has left it, and if he was logged out while the servers restarted.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "peer/Peer.h"

namespace {

// One row for `live`. `begin` and `leave` are script text, so one string can hold several
// requests. If `leave` is empty, the HasLeft run does the same as the Watches run.
struct Promise {
    const char *name, *begin, *leave;  // `leave` reports that the player has closed the screen
    // Must be long enough for the reward to come while the player watches, or the first check of
    // the test fails. The field, for example, ends after 1800 seconds and gets 3600.
    int seconds;
};
// Some rows change the player's record directly to shorten the wait. The honours of the week set
// their start to 7 days and 6 hours less 30 seconds ago, so that span is complete 30 seconds into
// a wait of 60.
const Promise promises[] = {
    {"a voyage",
     "player.pottery = 9 asks(C_2_S_SEA_TRADE_START, u16(1), u8(0), u16(1), u32(4), u32(9)) "
     "asks(C_2_S_SEA_TRADE_LOAD_SELF_INFO)",
     "asks(C_2_S_SEA_TRADE_LEAVE_PORT)", 130},
    {"the raid of the pirates", "asks(C_2_S_SEA_AGGRESSION_LOAD_MAIN_INFO)",
     "asks(C_2_S_SEA_AGGRESSION_CLOSE_MAIN_INFO)", 100},
    {"a place in the cup", "asks(C_2_S_ENTER_CHALLENGE_CUP, u8(0)) asks(C_2_S_JOIN_CHALLENGE_CUP, u8(0))",
     "asks(C_2_S_CLOSE_CHALLENGE_CUP, u8(0))", 250},
    {"the stake of every day", "asks(C_2_S_ENTER_CHALLENGE_CUP, u8(0)) asks(C_2_S_AUTO_CHIP_MONEY)",
     "asks(C_2_S_CLOSE_CHALLENGE_CUP, u8(0))", 500},
    {"the tournament", "asks(C_2_S_COMPETITION_SIGNUP)", "", 1500},
    {"a match of the league",
     "player.league.formation = { id = 1, generals = { { id = 1 } } } "
     "asks(C_2_S_TOURNAMENT_ENTER_MATCH)",
     "", 80},
    {"the plunder across servers",
     "asks(C_2_S_CROSS_SERVER_PLUNDER_WAR_APPLY_BATTLE, u8(1), u8(2)) "
     "asks(C_2_S_CROSS_SERVER_PLUNDER_WAR_LOAD_STATUS)",
     "", 220},
    {"the plunder of a neighbour", "asks(C_2_S_OPEN_WAR_WINDOW, u8(player.country % 3 + 1))",
     "asks(C_2_S_CLOSE_WAR_WINDOW)", 160},
    {"the battle between servers", "asks(C_2_S_CROSS_SERVER_BATTLE_ATTEND)", "asks(C_2_S_CROSS_SERVER_BATTLE_LEAVE)",
     620},
    {"the walls of the city", "asks(C_2_S_CITY_DEFENSE_BATTLE_RE_ENTER)", "", 320},
    {"the battle for a city", "asks(C_2_S_REQUEST_MUTI_BATTLE_ADD, u32(2819))", "asks(C_2_S_REQUEST_MUTI_BATTLE_EXIT)",
     130},
    {"the war for the world",
     "asks(C_2_S_WORLD_CITY_MASTER_CHOOSE, u32(1)) asks(C_2_S_WORLD_CITY_BATTLE_ENTER, u32(4))",
     "asks(C_2_S_WORLD_CITY_BATTLE_EXIT) asks(C_2_S_WORLD_CITY_MAP_EXIT)", 1830},
    {"the battle of the teams",
     "asks(C_2_S_CROSS_SERVER_ALL_CORPS_INFO) asks(C_2_S_CROSS_SERVER_CORPS_CREATE, u32(0), u32(0))", "", 6700},
    {"a lot of the auction", "asks(C_2_S_CROSS_SERVER_SHOP_AUCTION, u32(1), u32(901))", "", 200},
    {"an offer that is too low", "asks(C_2_S_CROSS_SERVER_SHOP_AUCTION, u32(1), u32(5))", "", 200},
    {"training", "player.generals[1].level = 20 asks(C_2_S_ADD_TRAIN_GENERAL, u32(1), u8(0), u8(1), u8(3))", "", 7200},
    {"training at sea", "asks(C_2_S_ADD_TRAIN_GENERAL, u32(1), u8(1), u8(5), u8(3))", "", 7200},
    {"a field",
     "player.fields = {} asks(C_2_S_REQUEST_OOCCUPY_RES, u32(1), u32(2), u8(2)) player.fields[202].endsAt = now() + "
     "1800",
     "", 3600},
    {"the rank at the world boss", "asks(C_2_S_CROSS_SERVER_WORLD_BOSS_AUTO_ATTACK) player.day = 0", "", 60},
    {"the honours of the week", "player.arena.rank, player.began.events = 1, now() - 7 * Day - 6 * 3600 + 30", "", 60},
    {"an inn", "player.travel.step, player.travel.mayTake = 2, true asks(C_2_S_BUY_HOTEL)", "", 7200},
};

// `wealth()` takes the goods out of all letters and claims two other rewards. Then it lists some of the player's goods,
// and the level and experience of a general. Each second has its own sequence of random numbers, so that two runs can
// be compared.
constexpr const char* Ledger = R"(
    local second, luck
    function math.random(least, most)
        if second ~= now() then second, luck = now(), now() end
        luck = luck * 16807 % 2147483647
        if not least then return luck / 2147483647 end
        if not most then least, most = 1, least end
        return least + luck % (most - least + 1)
    end
    local report = battleReport
    function battleReport(...)  -- making a report must not change the random numbers that follow
        local before, luckBefore = second, luck
        local results = { report(...) }
        second, luck = before, luckBefore
        return unpack(results)
    end
    function wealth()
        for _, letter in ipairs(player.mails) do asks(C_2_S_MAIL_REWARD, u64(letter.id)) end
        asks(C_2_S_WORLD_CITY_REWARD_GAIN, u32(1))
        asks(C_2_S_CROSS_SERVER_CORPS_BATTLE_REWARD, u32(1))
        local one, all = player.generals[1], {}
        for _, kind in ipairs { Silver, Gold, Merit, Prestige, Food, Souls, Feats, 33 } do all[#all + 1] = owned(kind) end
        return table.concat(all, ' ') .. ', ' .. #player.items .. ' things, '
            .. table.concat({ one.level, one.exp, one.seaLevel or 1, one.seaExp or 0 }, ' ')
    end)";

enum Way { Watches, HasLeft, IsAway };

// Both texts come from `wealth()`: `before` is taken once the promise has begun, so that its price
// does not count as a change, and `after` at the end of the wait.
struct Outcome {
    std::string before, after;
};
Outcome live(const Promise& promise, Way way) {
    const std::string file = std::filesystem::temp_directory_path() / ("later" + std::to_string(getpid()));
    // Starts at nine o'clock UTC on a fixed day, so the runs do not depend on the real time.
    // 1,700,000,000 leaves 80,000 after whole days, which gives 1,699,920,000 + 32,400 =
    // 1,699,952,400.
    double now = 1'700'000'000 - 1'700'000'000 % 86400 + 9 * 3600;
    std::unique_ptr<Peer> servers;
    // Replaces the servers with a new Peer and logs the player in. The ledger is loaded again each
    // time, before `enter`, because a new Peer has not run it yet.
    const auto serve = [&] {
        servers = std::make_unique<Peer>(
            [&] { return now; }, [&](const std::string& line) { ADD_FAILURE() << promise.name << ": " << line; });
        servers->connect(1, [](const std::string&) {});
        // Only the IsAway run names a file, and both of its Peers get the same one. Besides the
        // clock, nothing else here links the second Peer to the first.
        if (way == IsAway) servers->run("keepIn('" + file + "')");
        servers->run(std::string(Ledger) + " player = { link = 1 } enter('veteran') asks(C_2_S_LOAD_CHAR_INFO)");
    };
    serve();
    servers->run(promise.begin);
    // `wealth()` claims rewards and so changes the player. Each way calls it at this same point,
    // which keeps the three runs comparable.
    const std::string before = servers->value("wealth()");
    if (way == HasLeft) servers->run(promise.leave);
    // After a last tick at the old time, the clock jumps over the whole wait and a new Peer takes
    // over. No tick happens in between.
    if (way == IsAway) {
        servers->tick();
        now += promise.seconds;
        serve();
    }
    // The clock moves before the tick, so a voyage of 130 seconds is ticked at 1 to 130 seconds
    // after the start.
    for (int second = 0; way != IsAway && second < promise.seconds; ++second) now += 1, servers->tick();
    // Lets the next promise start without the file of this one. The other ways name no file, and
    // `remove` accepts a missing one.
    std::filesystem::remove(file);
    return {before, servers->value("wealth()")};
}

// The watched run is also compared with its own start. Without that check, a promise that gives
// nothing could pass, because all three ends would be equal.
TEST(LaterRewards, AreTheSameEvenIfThePlayerClosesTheScreenOrLogsOut) {
    for (const Promise& promise : promises) {
        const auto [before, watched] = live(promise, Watches);
        EXPECT_NE(before, watched) << promise.name << " changes nothing, although the player stays on its screen";
        EXPECT_EQ(live(promise, HasLeft).after, watched)
            << promise.name << " ends differently if the player leaves the screen";
        EXPECT_EQ(live(promise, IsAway).after, watched) << promise.name << " ends differently if the player logs out";
    }
}

}  // namespace
