// In some messages, the number of rows is larger than `Most`, but only `Most` rows follow it. Use this list for them. A
// `List` would treat the fields after these rows as more rows.
#pragma once
#include "net/Message.h"

template <class Row, class Count, size_t Most>
struct Capped : std::vector<Row> {
    using std::vector<Row>::vector;

    template <class IO>
    constexpr void walk(IO& io) {
        Count count = Count(this->size());
        io(count);
        if constexpr (reads<IO>) {
            const size_t sent = count > 0 ? std::min(size_t(count), Most) : 0;
            this->assign(std::min(sent, io.in.left() / wireSize<Row>), Row{});
            for (Row& row : *this) io(row);
            if (this->size() < sent) io.in.fallShort();
        } else {
            for (Row& row : *this) io(row);
        }
    }
};
