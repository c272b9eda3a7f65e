// Handlers run when a message from the server arrives. Static lists tell which handler belongs to which message id.
// Most of these lists are in handlers/:
//
//     static const Handlers NAMELESS{
//         // Stores the message in the variable.
//         keep<&G::s_payTaxes>(S_2_C_PAY_TAXES),
//         // Stores the message, then calls the function with it.
//         keep<&G::s_travelPlayDice, play_dice>(S_2_C_PLAY_DICE),
//         // Only calls the function.
//         take<travel_change_owner>(S_2_C_TRAVEL_CHANGE_OWNER),
//         // Ignores the message's fields, and only sets its mark.
//         mark(S_2_C_GET_ROBBER_REWARD),
//     };
//
// After the handler, the game sets the message's mark: `G::s2c_msg[id]` becomes true. A screen that waits for the
// message sees this and clears the mark. Rows in `unmarked(…)` set no mark.
//
// When another role logs in, the game clears all marks, and the variables that `keep` has filled. Rows in
// `ofAllRoles(…)` keep their variable. If a handler stores something else, declare with an `Until` when the game must
// clear it (net/Until.h).
#pragma once
#include <initializer_list>

#include "net/Mark.h"
#include "net/Message.h"
#include "net/Until.h"

struct Handler {
    uint32_t first, last;
    void (*run)(uint32_t id, Rorize::Buffer& in);
    // If this returns true, the message waits for a later frame, and so do all messages that arrived after it (see
    // `inTurn`).
    bool (*busy)(uint32_t id) = nullptr;
    bool marks = true;
    void (*forget)() = nullptr;  // clears the stored message when another role logs in
};

class Handlers {
public:
    // Each id may have only one row in the whole program. A second one aborts the program when it starts.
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
// Passes the message's bytes to a function that reads them itself.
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
// The row's variable keeps its value when another role logs in.
constexpr Handler ofAllRoles(Handler row) {
    row.forget = nullptr;
    return row;
}
// For a screen that shows one change after the other. Each message of this kind sets its mark in `G::s2c_msg`. While
// `*IsOpen` is true, the next one waits until the screen has cleared this mark.
template <auto IsOpen>
constexpr Handler inTurn(Handler row) {
    row.busy = [](uint32_t id) { return *IsOpen && G::s2c_msg[id]; };
    return row;
}
