/*
 * Handles the server's answer to a login and asks for the next data. A nonzero result ends it
 * here.
 */
#include "net/messages/login.h"

#include "app/DebugLog.h"
#include "net/CCCmdManager.h"
#include "net/Handlers.h"

using namespace Protocol;

Packet_S2C_KeepActive GlobelValue::s_keepActive;

static void login_result(uint32_t id, Rorize::Buffer& in) {
    Packet_S2C_LoginResult message;
    message << in;
    if (message.result != 0) return;
    // Without a character only the flag is raised; 2 requests the multi-account data, and 1 or 3
    // requests the character's info.
    switch (message.characters) {
        case 0:
            GlobelValue::s2c_msg[id] = true;
            break;
        case 2:
            send(Packet_C2S_LoadMultiAccount());
            break;
        default:
            send(Packet_C2S_LoadCharInfo());
    }
}

static const Handlers login{
    {2113, 2113, login_result},
    mark(2164),
};
