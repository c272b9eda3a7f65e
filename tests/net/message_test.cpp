/*
 * Checks how messages are converted between bytes and structs, and when the game handles a message
 * that has arrived. The small structs here combine the field types: texts, lists, blocks and
 * numbers. `<<` fills a struct from a buffer, and `>>` writes it with four extra bytes in front,
 * which the tests skip where they read or compare the fields. Damaged input must give shortened or
 * zero fields and must not shift the fields behind them.
 */
#include "net/Message.h"

#include <gtest/gtest.h>

#include "engine/Notifications.h"
#include "net/BattleRecords.h"
#include "net/CCCmdManager.h"
#include "net/Handlers.h"
#include "net/messages/cup_tournament.h"
#include "net/messages/war_fight.h"
#include "support/Stage.h"

namespace {

struct Row {
    uint32_t id{};
    uint8_t level{};
};
struct Reply {
    static constexpr uint32_t cmdId = 999001;
    Text<6> name;
    List<Row> rows;
    int16_t last{};
};
// The text takes 2 bytes for its length and a fixed 6 for its characters, the list 2 for its
// count, and `last` 2. Rows don't count, because a list may be empty.
static_assert(wireSize<Reply> == 2 + 6 + 2 + 2);

// The name's length 2, "ab" filled up to 6 bytes, the count 2, two rows of 5 bytes each, and -1.
// The size 22 must be given, because the string would otherwise end at its first zero byte.
const std::string sampleBytes("\x02\0ab\0\0\0\0\x02\0\x01\0\0\0\x07\x02\0\0\0\x08\xff\xff", 22);

TEST(Message, AMessageThatIsReadAndWrittenAgainHasTheSameBytes) {
    Rorize::Buffer in(sampleBytes), out;
    Reply reply;
    reply << in;
    EXPECT_EQ(reply.name.str(), "ab");
    ASSERT_EQ(reply.rows.size(), 2u);
    EXPECT_EQ(reply.rows[1].level, 8);
    EXPECT_EQ(reply.last, -1);
    EXPECT_FALSE(in.isReadAble());
    reply >> out;
    EXPECT_EQ(out.data.substr(4), sampleBytes);
}

TEST(Message, AListWithAWrongCountHasOnlyTheRowsThatArrived) {
    std::string lying = sampleBytes;
    // The count follows the 2 + 6 bytes of the name, so it now says 65535. After two rows only 2
    // bytes are left, too few for another row of 5.
    lying[8] = lying[9] = '\xff';
    Rorize::Buffer in(lying);
    Reply reply;
    reply << in;
    EXPECT_EQ(reply.rows.size(), 2u);
}

struct Ship {
    uint64_t id{};
    uint32_t hold{};
};
struct Letter {
    std::string title;
    // The block begins with the number of bytes in use, but it takes 36 bytes in the message
    // however many are used. A ship takes 12 bytes, so at most three fit.
    Block<Ship, 36> ships;
    // The count takes one byte here, and at most one row is kept.
    List<Row, uint8_t, 1> best;
    uint8_t last{};
};
TEST(Message, TheSizeOfAnEmptyMessageIncludesItsLengthFields) { EXPECT_EQ(wireSize<Letter>, 2u + 2 + 36 + 1 + 1); }

TEST(Message, ACutOffRowDoesNotShiftTheFieldsBehindIt) {
    const std::string ship("\x05\0\0\0\0\0\0\0\x09\0\0\0", 12);
    struct {
        const char* name;
        uint16_t used;
        size_t ships;
    } cases[] = {
        {"whole rows", 24, 2}, {"a row cut short", 25, 2}, {"more than the block holds", 999, 3}, {"empty", 0, 0}};
    // The used bytes are divided by 12 and rounded down: 25 gives two ships. 999 is limited to the
    // 36 bytes that exist, which gives three.
    for (const auto& [name, used, ships] : cases) {
        SCOPED_TRACE(name);
        std::string sent("\x03\0abc", 5);
        sent.append(reinterpret_cast<const char*>(&used), 2).append(ship + ship + ship);
        // Two rows for `best`, although it keeps one, and then 0x63 for `last`.
        sent.append("\x02\x01\0\0\0\x01\x02\0\0\0\x02\x63", 12);
        Rorize::Buffer in(sent);
        Letter letter;
        letter << in;
        EXPECT_EQ(letter.title, "abc");
        ASSERT_EQ(letter.ships.size(), ships);
        for (const Ship& one : letter.ships) EXPECT_EQ(one.hold, 9u);
        EXPECT_EQ(letter.best.size(), 1u);
        // `count` still holds the number that was sent. The bytes of the second row must be
        // skipped, or `last` would be read from them.
        EXPECT_EQ(letter.best.count, 2);
        EXPECT_EQ(letter.last, 0x63);
    }
}

TEST(Message, MissingFieldsAtTheEndAreReadAsZero) {
    // The longest piece has 20 bytes and ends just before `last`, so `last` is missing in every
    // round.
    for (size_t length = 0; length < sampleBytes.size() - 1; ++length) {
        Rorize::Buffer in(sampleBytes.substr(0, length));
        Reply reply;
        reply << in;
        EXPECT_EQ(reply.last, 0);
        EXPECT_FALSE(in.isReadAble());
    }
    // The length says 65535, but only two characters follow. The title gets these two.
    Rorize::Buffer in(
        std::string("\xff\xff"
                    "ab",
                    4));
    Letter letter;
    letter << in;
    EXPECT_EQ(letter.title, "ab");
}

TEST(Message, ANameWithLineBreaksIsShownOnOneLineButSentBackUnchanged) {
    const struct {
        std::string sent, shown;
    } cases[] = {
        {"Ann", "Ann"},
        {"Tôn Nữ 孙尚香 ❤️", "Tôn Nữ 孙尚香 ❤️"},
        {"\u3000Li\u3000\u00a0Bai  \u200b", "\u3000Li\u3000\u00a0Bai  \u200b"},
        {"hi\r\n[Area]\tAnn:", "hi  [Area] Ann:"},
        {"", ""},
    };
    // Each control character becomes one blank, so "\r\n" turns into two. The text must keep the
    // original bytes beside the shown ones, because writing it has to give the same bytes again.
    for (const auto& [sent, shown] : cases) {
        Rorize::Buffer wire, back;
        Writer server(wire), game(back);
        Reader arrives(wire);
        Text<60> name = sent, read;
        server(name);
        arrives(read);
        EXPECT_EQ(read.str(), shown);
        game(read);
        EXPECT_EQ(back.data, wire.data);
    }
}

TEST(Message, LineBreaksInBattleReportsAndWarMessagesBecomeBlanks) {
    // The zero bytes fill the fields before the text: none in the duel, 3 in the cup record and 12
    // in the war message. The fields behind it are missing and are read as zero.
    const std::string name("\x07\0Ann\n\tLi", 9), nothing(12, '\0');
    Rorize::Buffer duel(name), cup(nothing.substr(0, 3) + name), war(nothing + name);
    Reader duelIn(duel), cupIn(cup), warIn(war);
    ChallengeBattle battle;
    Protocol::Packet_S2C_CompetitionBattleRecord::BattleRecord record;
    Protocol::Packet_S2C_WorldCityMsg message;
    battle.read(duelIn);
    cupIn(record);
    warIn(message);
    for (const std::string& read : {battle.attacker.name, record.name1, message.msg}) EXPECT_EQ(read, "Ann  Li");
}

TEST(Message, ATextThatIsTooLongIsCutAfterAWholeCharacter) {
    const std::string emoji = "😀", name = "孙尚香";
    std::string many;
    for (int i = 0; i < 23; ++i) many += emoji;
    // The 23 emojis take 92 bytes. Cutting at 90 would split the last one, so 22 of them with 88
    // bytes remain.
    EXPECT_EQ(Text<90>(many).str(), many.substr(0, 88));
    EXPECT_EQ(Text<9>(name).str(), name);
    // Each of these characters takes 3 bytes, so only two fit into 8. All three fit into exactly
    // 9.
    EXPECT_EQ(Text<8>(name).str(), "孙尚");
}

int allocations = 0;
// `weak`, because this function only exists in a build with sanitizers.
extern "C" [[gnu::weak]] int __sanitizer_install_malloc_and_free_hooks(void (*)(const volatile void*, size_t),
                                                                       void (*)(const volatile void*));

TEST(Message, ReadingAListOfAHundredRowsAllocatesMemoryOnce) {
    // The address of a weak function is null if nothing defines it.
    if (!__sanitizer_install_malloc_and_free_hooks) GTEST_SKIP();
    Reply sent, reply;
    sent.rows.resize(100);
    Rorize::Buffer buffer;
    sent >> buffer;
    buffer.consume(4);
    // The hooks stay installed, so `static` keeps them from being added again when the test is
    // repeated. They can't capture anything, which is why the counter is global.
    static const int hooks = __sanitizer_install_malloc_and_free_hooks(
        [](const volatile void*, size_t) { ++allocations; }, [](const volatile void*) {});
    ASSERT_TRUE(hooks);
    // Set back directly before the reading, so that building and writing the message don't count.
    allocations = 0;
    reply << buffer;
    EXPECT_EQ(allocations, 1);
    EXPECT_EQ(reply.rows.size(), 100u);
}

int handled = 0;
bool isBusy = false;
// The last function decides whether a message has to wait. The range includes 999002, which is the
// message sent below.
const Handlers messageRows{
    {999001, 999002, [](uint32_t, Rorize::Buffer&) { ++handled; }, [](uint32_t) { return isBusy; }}};

TEST(CmdManager, AMessageWaitsUntilTheScreenIsReadyForIt) {
    Stage stage;
    CCObject observer;
    int announced = 0;
    Notifications::shared().add(&observer, "__CMD_ID__",
                                [&](CCObject* about) { announced = static_cast<ObserverParamStu*>(about)->value; });
    const uint32_t id = 999002;
    isBusy = true;
    // The message consists of its number alone, without any fields.
    CCCmdManager::arrived(std::string(reinterpret_cast<const char*>(&id), 4));
    stage.frame();
    EXPECT_EQ(handled, 0);
    isBusy = false;
    stage.frame();
    EXPECT_EQ(handled, 1);
    // The notification carries the number of the message that was handled.
    EXPECT_EQ(announced, 999002);
    // The observer and the captured `announced` are local, so the subscription must end before
    // they do.
    Notifications::shared().removeAll(&observer);
}

}  // namespace
