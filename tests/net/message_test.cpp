#include "net/Message.h"

#include <gtest/gtest.h>

#include "engine/Notifications.h"
#include "net/CCCmdManager.h"
#include "net/Handlers.h"

namespace {

struct Row {
    uint32_t id{};
    uint8_t level{};
};
struct Reply {
    static constexpr uint32_t id = 999001;
    Text<6> name;
    List<Row> rows;
    int16_t last{};
};
static_assert(wireSize<Reply> == 2 + 6 + 2 + 2);

const std::string bytes("\x02\0ab\0\0\0\0\x02\0\x01\0\0\0\x07\x02\0\0\0\x08\xff\xff", 22);

TEST(Message, GoesTheSameWayInAndOut) {
    Rorize::Buffer in(bytes), out;
    Reply reply;
    reply << in;
    EXPECT_EQ(reply.name.str(), "ab");
    ASSERT_EQ(reply.rows.size(), 2u);
    EXPECT_EQ(reply.rows[1].level, 8);
    EXPECT_EQ(reply.last, -1);
    EXPECT_FALSE(in.isReadAble());
    reply >> out;
    EXPECT_EQ(out.data.substr(4), bytes);
}

TEST(Message, ACountThatLiesGivesOnlyTheRowsThatAreThere) {
    std::string lying = bytes;
    lying[8] = lying[9] = '\xff';
    Rorize::Buffer in(lying);
    Reply reply;
    reply << in;
    EXPECT_EQ(reply.rows.size(), 2u);
}

int handled = 0;
bool isBusy = false;
const Handlers rows{{999001, 999002, [](uint32_t, Rorize::Buffer&) { ++handled; }, [] { return isBusy; }}};

TEST(CmdManager, AMessageWaitsForABusyScreenAndIsAnnouncedOnceHandled) {
    CCObject observer;
    int announced = 0;
    Notifications::shared().add(&observer, "__CMD_ID__",
                                [&](CCObject* about) { announced = static_cast<ObserverParamStu*>(about)->value; });
    const uint32_t id = 999002;
    isBusy = true;
    CCCmdManager::arrived(std::string(reinterpret_cast<const char*>(&id), 4));
    CCCmdManager::deliver();
    EXPECT_EQ(handled, 0);
    isBusy = false;
    CCCmdManager::deliver();
    EXPECT_EQ(handled, 1);
    EXPECT_EQ(announced, 999002);
    Notifications::shared().removeAll(&observer);
}

}  // namespace
