/*
 * Checks the sample players "beginner", "newcomer" and "veteran" from both sides. The tests with
 * the fixture log in through the game's own code, then compare what the game has stored in
 * GlobelValue or shows on its screens with what the server's scripts say. The other tests need no
 * game: they run a Peer, play through its scripts and move its clock by hand. Those for saved
 * players end one Peer and start another on the same file, so only the file connects them.
 */
#include <unistd.h>

#include <filesystem>

#include "net/CCCmdManager.h"
#include "net/messages/character.h"
#include "net/messages/general_training.h"
#include "net/messages/generals.h"
#include "net/messages/items.h"
#include "net/messages/login.h"
#include "net/messages/tavern.h"
#include "net/send.h"
#include "peer/Peer.h"
#include "state/campaign.h"
#include "state/etchings.h"
#include "state/fightForce.h"
#include "state/GlobelValue.h"
#include "state/newbie_guides.h"
#include "state/smithy.h"
#include "state/world.h"
#include "support/PlayerTest.h"
#include "ui/Openable.h"

namespace {

namespace G = GlobelValue;

struct SamplePlayers : PlayerTest {
    // Logs in as each sample player. Fails if `fact` isn't true for this one, or is true for another.
    void expectOnly(const std::string& player, const std::function<bool()>& fact) {
        // A player who is missing from this list would turn the check around: the fact would have
        // to be false for all three.
        for (const char* name : {"beginner", "newcomer", "veteran"}) {
            logIn(name);
            EXPECT_EQ(fact(), name == player) << name;
            // Leaves the screen that `fact` may have opened, so the next player doesn't find it.
            // The director changes scenes with the next frame, hence the short run.
            CCDirector::shared().replaceScene(make<CCScene>());
            stage.run(0.1f);
        }
    }
    // Gives the screen three seconds of the stage's time before it looks for the text, which may
    // also be the file name of a picture.
    bool shows(const char* screen, const char* text) {
        open(screen);
        stage.run(3);
        return stage.shows(text);
    }
};

TEST_F(SamplePlayers, TheBeginnerStartsAtLevel1TheNewcomerAt30AndTheVeteranAt200) {
    const struct {
        const char* name;
        int level, vipLevel;
    } cases[] = {{"beginner", 1, 0}, {"newcomer", 30, 3}, {"veteran", 200, 9}};
    for (const auto& [name, level, vipLevel] : cases) {
        logIn(name);
        EXPECT_EQ(G::mainLevel(), level) << name;
        EXPECT_EQ(G::charInfo.vipLevel, vipLevel) << name;
    }
}

TEST_F(SamplePlayers, AllButTheBeginnerHave14Generals) {
    for (const auto& [name, generals] : {std::pair("beginner", 1), {"newcomer", 14}, {"veteran", 14}}) {
        logIn(name);
        EXPECT_EQ(G::generalList.size(), size_t(generals)) << name;
    }
}

TEST_F(SamplePlayers, ItemsAndFormationsAreLoadedAtEachLogin) {
    for (const char* name : {"beginner", "newcomer", "veteran"}) {
        // Cleared before each login, because a flag left from the previous player would satisfy
        // the check.
        G::isLoadItems = G::isloadFormationInfo = false;
        logIn(name);
        EXPECT_TRUE(G::isLoadItems && G::isloadFormationInfo) << name;
    }
}

TEST_F(SamplePlayers, OnlyTheVeteranHasPassedTheCampaignsThatOpenFeatures) {
    for (const int campaign : {1, 13, 17, 32, 90, 98}) {
        // expectOnly names only the player in a failure, so this adds the campaign.
        SCOPED_TRACE(campaign);
        expectOnly("veteran", [=] { return G::isPassInstance(campaign); });
    }
}

TEST_F(SamplePlayers, OnlyTheVeteranHasFinishedTheTutorial) {
    constexpr int lastLesson = 7;
    expectOnly("veteran", [=] { return G::tutorialMap.contains(lastLesson); });
}

TEST_F(SamplePlayers, OnlyTheVeteranHasReachedTheYear190) {
    expectOnly("veteran", [] { return G::gameTime.year >= 190; });
}

TEST_F(SamplePlayers, OnlyTheVeteranBelongsToALegion) {
    constexpr int member = 2;
    expectOnly("veteran", [=] { return G::charInfo.legionState == member; });
}

TEST_F(SamplePlayers, OnlyTheVeteranSeesTheArenaInHisCity) {
    // The caption is a picture, so the test looks for its file name.
    const char* const captionOfArena = "f213.png";
    expectOnly("veteran", [=, this] { return shows("CCMainCtiyScene", captionOfArena); });
}

TEST_F(SamplePlayers, OnlyTheVeteranSeesThePrisonOnTheWorldMap) {
    expectOnly("veteran", [this] { return shows("CWorldScene", "Prison"); });
}

TEST_F(SamplePlayers, OnlyTheVeteranIsOfferedTheFeatOfTrials) {
    expectOnly("veteran", [this] {
        open("CCCheckInDialog");
        tap("Feats");
        return stage.shows("Trials");
    });
}

TEST_F(SamplePlayers, OnlyTheBeginnerHasNotBegunTodaysTasks) {
    // atServer gives the value as text, hence the quotes around the 0. For the other two players
    // it must be something else.
    expectOnly("beginner", [this] { return stage.atServer("done(player.todaysTasks[1], 'today')") == "0"; });
}

// The game calculates the player's force itself, so it must get the same result as the server.
TEST_F(SamplePlayers, TheGameAndTheServerCalculateTheSameFightForce) {
    namespace D = CCDataTools;
    for (const char* name : {"veteran", "newcomer", "beginner"}) {
        SCOPED_TRACE(name);
        logIn(name);
        // The game can only count what it has received, so the server answers here as if the game
        // had asked for each of these data.
        arrives(R"(sendForce()
                   for _, id in ipairs { C_2_S_TECHNOLOGY_LOAD, C_2_S_MEDAL_INFO, C_2_S_GENERAL_SOUL_INFO, C_2_S_BOSOM_FRIEND_INFO,
                       C_2_S_BOSOM_FRIEND_SYS_INFO, C_2_S_BOSOM_FRIEND_NPC_INFO, C_2_S_HORSE_INFO } do asks(id) end
                   asks(C_2_S_BOSOM_FRIEND_PERSONAL_INFO, u32(player.harem.wife)))");
        D::medalAboutFightForce();
        GlobelValue::rankPowerAtriInfo.extraRate = D::resetForceTechRate();
        // Without this, two results of 0 would pass as equal.
        EXPECT_GT(D::resetFormationPower(), 0);
        EXPECT_EQ(std::to_string(D::resetFormationPower()), stage.atServer("playerForce()"));
    }
}

TEST_F(SamplePlayers, StrengtheningAGeneralRaisesTheFightForceAtOnce) {
    using namespace Protocol;
    logIn("veteran");
    const uint32_t id = G::rankPowerAtriInfo.generalPowers.front().generalId;
    // Provides what the deeds below use up. The numbers 7, 8 and 9 return in the messages: 7 is
    // the piece that the general wears, and the last deed casts all three.
    arrives("newItem(2, { uniqueId = 7, general = " + std::to_string(id) +
            ", etched = { 8, 0, 0 } }) player.recast.equip = 7 sendGeneral(" + std::to_string(id) +
            ") newItem(18, { uniqueId = 8 }) newItem(20, { uniqueId = 9 }) grant(OrangeJade, 40) grant(AttributeStone, "
            "1, 20) "
            "grant(SkillCard, 17, 90) player.tavern.pool[27] = 50 "
            "asks(C_2_S_EQUIPMENT_LOADALL) "
            "sendForce()");
    send(Packet_C2S_LoadSingleEquipmentInfo{7});
    stage.settle();
    // Carries out one deed and checks two things: the force moves in the direction of `sign`, and
    // the game and the server still agree on it. The deeds build on each other, so their order
    // matters.
    const auto changes = [&](const char* deed, const auto& message, int sign = 1) {
        const int32_t before = CCDataTools::resetFormationPower();
        send(message);
        stage.settle();
        const int32_t force = CCDataTools::resetFormationPower();
        // With a sign of -1 a fall counts as success: from 100 to 90 gives -1 * -10 = 10.
        EXPECT_GT(sign * (force - before), 0) << deed;
        EXPECT_EQ(std::to_string(force), stage.atServer("playerForce()")) << deed;
    };
    changes("a raised skill", Packet_C2S_GeneralSkillLevelUp{id, 1});
    changes("points of the tavern", Packet_C2S_TavernAttriAdd{id, 27, 50});
    changes("a lesson", Packet_C2S_TavernAllocatePoints{id, 3, TavernNpcInfo::Teacher});
    // No settle follows these nine, so their replies can be handled together with that of the
    // tenth, and the deed is judged by ten stones instead of one.
    for (int i = 0; i < 9; ++i) send(Packet_C2S_RebuildEqAttStone{1});
    changes("stones", Packet_C2S_RebuildEqAttStone{1});
    changes("a refined etching", Packet_C2S_EtchedHouseStampUpgrade{7, 29, 8});
    G::askForNotch({7, 29, 0});
    changes("an etching taken out", Packet_C2S_EtchedHouseUnBrand{7, 29}, -1);
    changes("a cast piece", Packet_C2S_EtchedHouseCasting{{7, 8, 9}});
}

TEST_F(SamplePlayers, PlayersOfEachCountryHaveACityToMoveToAtLevels40And60And80) {
    for (const int country : {1, 2, 3})
        for (const int tier : {40, 60, 80}) {
            // Set by hand instead of by a login, as no sample player is needed to look up the
            // cities.
            GlobelValue::charInfo.country = uint8_t(country);
            EXPECT_FALSE(CCDataTools::getNextCityInfos(tier).empty()) << country << " at " << tier;
        }
}

// The login name "new1234" has no role yet. After the player has created one, his next login finds it.
TEST_F(SamplePlayers, ANewRoleIsFoundAtTheNextLogin) {
    // Hides the logIn of the fixture. It empties the record of received messages first, so the
    // result tells whether this very login has loaded a character.
    const auto logIn = [this] {
        GlobelValue::s2c_msg.clear();
        CCCmdManager::login("new1234");
        stage.settle();
        return GlobelValue::s2c_msg[S_2_C_CHAR_LOAD_END];
    };
    EXPECT_FALSE(logIn());
    // Shows that the server did answer the login; otherwise the missing character could also mean
    // that nothing came back.
    EXPECT_TRUE(GlobelValue::s2c_msg[S_2_C_LOGIN_RESULT]);
    Protocol::send(Protocol::Packet_C2S_AccountCreate{std::string("Lusu"), 3});
    stage.settle();
    EXPECT_TRUE(logIn());
    EXPECT_EQ(GlobelValue::accinfo.roleName.str(), "Lusu");
    EXPECT_EQ(GlobelValue::charInfo.country, 3);
    EXPECT_EQ(GlobelValue::mainLevel(), 1);
}

TEST(Beginner, GetsArenaRewardsOnlyAfterTheFirstVisitToTheArena) {
    double now = 1'700'000'000;
    Peer peer([&] { return now; }, [](const std::string& line) { ADD_FAILURE() << line; });
    peer.connect(1, [](const std::string&) {});
    peer.run("player = { link = 1 } enter('beginner')");
    // Lets the days pass one by one with a tick after each, then returns the number of all letters
    // so far, not only of the new ones.
    const auto lettersAfterDays = [&](int days) {
        for (; days > 0; --days) now += 86400, peer.tick();
        return peer.value("#player.mails");
    };
    EXPECT_EQ(lettersAfterDays(2), "0");
    // Hands the server the request that the game sends on entering the arena. Until then, two days
    // have brought no letter; the same two days afterwards bring one.
    peer.run("received(1, u32(C_2_S_ENTER_ATHLETICS))");
    EXPECT_EQ(lettersAfterDays(2), "1");
}

// The player trains his generals, then gives one of them a new weapon, then strengthens the weapon. Each step must be
// enough to beat an army that was slightly stronger before.
TEST(Advice, TrainingOrABetterWeaponIsEnoughToBeatASlightlyStrongerArmy) {
    double now = 1'700'000'000;
    Peer peer([&] { return now; }, [](const std::string& line) { ADD_FAILURE() << line; });
    peer.connect(1, [](const std::string&) {});
    const struct { int level, generals, weapon; } players[] = {{10, 2, 23}, {30, 4, 2}, {150, 5, 24}};
    for (const auto& [level, generals, weapon] : players) {
        // Makes the three values global in Lua, where all scripts below read them. At level 10 the
        // loop over the equipment would run from 34 to 0, so it does nothing; at level 30 each
        // general gets the six items 34 to 39 at level 15.
        peer.run("level, generals, weapon = " + std::to_string(level) + ", " + std::to_string(generals) + ", " +
                 std::to_string(weapon));
        // The generals have half the level of the city. If the city is above level 10, they wear cheap equipment.
        peer.run(R"(player = { link = 1 } forget('beginner') enter('beginner')
            for _, one in ipairs(player.buildings) do one.level = level end
            player.silver, player.gold, player.soldiers, player.items = 1e9, 1e9, 1e9, {}
            for id = 1, generals do
                player.generals[id], player.formations[1].places[id] = newGeneral(id, level / 2), id
                for itemId = 34, level > 10 and 39 or 0 do newItem(itemId, { general = id, level = level / 2 }) end
            end)");
        // Builds the army anew from the player's present strength, so each piece of advice must
        // win by itself and can't profit from the one before. The army must be stronger at first,
        // or the step would prove nothing.
        const auto winsAfter = [&](const char* advice, const char* script, int hours = 0) {
            peer.run("army = inspired(me(), 1)");
            EXPECT_EQ(peer.value("isStronger(me(), army)"), "false") << level << advice;
            peer.run(script);
            // Moves on hour by hour with a tick after each, so the server works through the time
            // as it would in play. Only the training needs this.
            for (; hours > 0; --hours) now += 3600, peer.tick();
            EXPECT_EQ(peer.value("isStronger(me(), army)"), "true") << level << advice;
        };
        winsAfter(" train", "for id = 1, generals do asks(C_2_S_ADD_TRAIN_GENERAL, u32(id), u8(0), u8(2), u8(5)) end",
                  24);
        // The new weapon is the last of the items. `id` is global, because the next script
        // strengthens the same weapon; this step must therefore come first.
        winsAfter(" wear",
                  "giveItem(weapon) id = u32(player.items[#player.items].uniqueId) "
                  "asks(C_2_S_EQUIP_ITEM, u32(1), id)");
        winsAfter(" strengthen", "for _ = 1, 2 * level do asks(C_2_S_EQUIPMENT_ACTION, id, u8(1), u8(0), u32(1)) end");
    }
}

TEST(SavedPlayer, ContinuesWithTheSameGoodsAfterTheServerRestarts) {
    // The process number keeps two test runs at the same time from sharing a file.
    const std::string file = std::filesystem::temp_directory_path() / ("servers" + std::to_string(getpid()));
    // One life of the server. The Peer is destroyed at the end, so the next call knows only what
    // the file tells it. An assert that fails in a script is reported as a line and so fails the
    // test.
    const auto serve = [&](const std::string& starts, const std::string& script) {
        Peer peer([] { return 1.7e9; }, [](const std::string& line) { ADD_FAILURE() << line; });
        peer.run(starts + " keepIn('" + file + "') player = { link = 1 } " + script);
        peer.tick();
    };
    const std::string first = "start(function() player.gift, player.herd = 1, { 'a', 'b' } end) ";
    // Stands for a newer state of the scripts, with a second start function. A player saved before
    // it must get its new fields, but not get back what he has used up.
    const std::string later = first + R"(start(function()
        player.paddock, player.levy.bonus, player.herd[3] = byPlayer(0, 1, 2), 5, 'c'
    end))";
    // Saves awkward values on purpose: removed fields, a number with 16 digits, a text with a
    // quote, a line break and a zero byte, and a function and a player that contains himself,
    // neither of which can be written as plain data.
    serve(first, R"(enter('veteran')
        player.gold, player.levy.used, player.gift, player.herd[2] = 7, 4, nil, nil
        player.ticket, player.words, player.action, player.self = 2 ^ 53 - 1, 'a"\n\0b', print, player)");
    serve(later, "enter('newcomer')");  // the data of "veteran" is kept while another player plays
    serve(later, R"(enter('veteran')
        assert(player.gold == 7 and player.levy.used == 4 and player.ticket == 2 ^ 53 - 1 and player.words == 'a"\n\0b')
        assert(player.gift == nil and #player.herd == 1 and not player.herd[3], 'what he has used up is back')
        assert(player.paddock == 2 and player.levy.bonus == 5, 'the later start is missing')
        player.paddock = nil)");
    // The paddock was removed in the previous life, so the second start function must not hand it
    // out again.
    serve(later, "enter('veteran') assert(player.paddock == nil and player.gold == 7)");
    serve(later, R"(enter('newcomer')
        local other = player
        player = { link = 2 } enter('veteran')
        assert(other.link == 1, 'he has taken the connection of another player'))");
    std::filesystem::remove(file);
}

TEST(SavedPlayer, ADamagedFileIsKeptUnderAnotherName) {
    namespace fs = std::filesystem;
    const fs::path folder = testing::TempDir() + "kept", file = folder / "servers.lua",
                   aside = folder / "servers.lua.damaged";
    fs::create_directories(folder);
    double now = 1.7e9;
    int complaints = 0;
    const auto serve = [&] {
        // Counts the reported lines instead of failing, because the damage should lead to exactly
        // one.
        auto peer = std::make_unique<Peer>([&] { return now; }, [&](const std::string&) { ++complaints; });
        peer->run("keepIn('" + file.string() + "') player = { link = 1 } enter('veteran')");
        return peer;
    };
    serve()->tick();
    const auto whole = fs::file_size(file);
    // Cuts the file to half and then to nothing. The empty length is written as whole * 0 because
    // all elements of the list must have the same type.
    for (const auto length : {whole / 2, whole * 0}) {
        fs::resize_file(file, length);
        complaints = 0;
        serve()->tick();
        EXPECT_EQ(complaints, 1) << length;
        // The damaged file lies aside with its cut length, also the second time, when one is
        // already there, while a complete file has taken its old place.
        EXPECT_EQ(fs::file_size(aside), length);
        EXPECT_EQ(fs::file_size(file), whole);
    }

    const auto peer = serve();
    // On Linux, each write to /dev/full fails as if the disk were full. The link stands where the
    // server writes the new version of the file, so saving fails from here on.
    fs::create_symlink("/dev/full", file.string() + ".new");
    complaints = 0;
    // Changes the player twice, so there is something new to save each time. Both attempts fail,
    // but the server may complain only once.
    for (const char* gold : {"1", "2"}) {
        peer->run(std::string("player.gold = ") + gold);
        now += 1;
        peer->tick();
    }
    EXPECT_EQ(complaints, 1);
    fs::remove_all(folder);
}

}  // namespace
