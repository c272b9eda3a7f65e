// What happens to a server message: one row for each id or range of ids, in a static list beside the code that needs
// it.
//
//     static const Handlers arena{
//         store<&GlobelValue::s_loadAthleticsInfo>(3667),  // reads it, keeps it, marks it arrived
//         {3677, 3677, athletics_get_server_time},
//     };
#pragma once
#include <initializer_list>

#include "app/GlobelValue.h"
#include "net/Message.h"

struct Handler {
    uint32_t first, last;
    void (*run)(uint32_t id, Rorize::Buffer& in);
    // True while a screen has not taken the previous message: this one and those behind it wait.
    bool (*busy)() = nullptr;
};

class Handlers {
public:
    // An id belongs to one row: a second one for it ends the program as soon as it starts.
    Handlers(std::initializer_list<Handler> rows);
    static const Handler* find(uint32_t id);
};

// Keeps the message in its member of the global state, and marks nothing.
template <auto Member>
constexpr Handler keep(uint32_t id) {
    return {id, id, [](uint32_t, Rorize::Buffer& in) {
                std::remove_pointer_t<decltype(Member)> message;
                message << in;
                *Member = std::move(message);
            }};
}
template <auto Member>
constexpr Handler store(uint32_t id) {
    return {id, id, [](uint32_t which, Rorize::Buffer& in) {
                keep<Member>(which).run(which, in);
                GlobelValue::s2c_msg[which] = true;
            }};
}
// Only marks the id.
constexpr Handler mark(uint32_t first, uint32_t last) {
    return {first, last, [](uint32_t id, Rorize::Buffer&) { GlobelValue::s2c_msg[id] = true; }};
}
constexpr Handler mark(uint32_t id) { return mark(id, id); }
