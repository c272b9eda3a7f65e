// What happens to a server message: one row for each id or range of ids, in a static list beside the code that needs
// it.
//
//     static const Handlers arena{
//         keep<&G::s_athleticsSave>(S_2_C_ATHLETICS_SAVE),  // reads it into its member
//         keep<&G::s_athleticsGetServerTime, athletics_get_server_time>(S_2_C_ATHLETICS_GET_SERVER_TIME),  // then this
//         take<athletics_status>(S_2_C_ATHLETICS_STATUS),  // reads it and calls the function with it
//         mark(S_2_C_ATHLETICS_VIEW_REWARD),               // nothing more than that it has arrived
//     };
//
// Each of them then marks its id in G::s2c_msg, for the screen that waits. Those in `unmarked(…)` don't.
// Another role finds no mark and the members of `keep` empty; how long all else lasts, an `Until` tells.
#pragma once
#include <initializer_list>

#include "app/GlobelValue.h"
#include "app/Until.h"
#include "net/Message.h"

struct Handler {
    uint32_t first, last;
    void (*run)(uint32_t id, Rorize::Buffer& in);
    // True while a screen has not taken the previous message: this one and those behind it wait.
    bool (*busy)(uint32_t id) = nullptr;
    bool marks = true;
    void (*forget)() = nullptr;  // for another role
};

class Handlers {
public:
    // An id belongs to one row: a second one for it ends the program as soon as it starts.
    Handlers(std::initializer_list<Handler> rows);
    static const Handler* find(uint32_t id);
};

template <auto Member, auto... Then>
constexpr Handler keep(uint32_t id) {
    const auto store = [](uint32_t, Rorize::Buffer& in) {
        std::remove_pointer_t<decltype(Member)> message;
        message << in;
        *Member = message;
        (Then(message), ...);
    };
    return {.first = id, .last = id, .run = store, .forget = [] { *Member = {}; }};
}
template <class Message>
std::remove_cvref_t<Message> messageOf(void (*)(Message));
template <auto Use>
constexpr Handler take(uint32_t id) {
    return {id, id, [](uint32_t, Rorize::Buffer& in) {
                decltype(messageOf(Use)) message;
                message << in;
                Use(message);
            }};
}
// For a function that reads the bytes itself.
template <void (*Run)(uint32_t id, Rorize::Buffer& in)>
constexpr Handler takeBytes(uint32_t id) {
    return {id, id, Run};
}
constexpr Handler mark(uint32_t first, uint32_t last) {
    return {first, last, [](uint32_t, Rorize::Buffer&) {}};
}
constexpr Handler mark(uint32_t id) { return mark(id, id); }
constexpr Handler unmarked(Handler row) {
    row.marks = false;
    return row;
}
// For what may be told before a role is chosen, and holds for all of them.
constexpr Handler ofAllRoles(Handler row) {
    row.forget = nullptr;
    return row;
}
// For a screen that shows one change after the other: while it is open, the next message waits until it has cleared the
// mark of the last.
template <auto IsOpen>
constexpr Handler inTurn(Handler row) {
    row.busy = [](uint32_t id) { return *IsOpen && G::s2c_msg[id]; };
    return row;
}
