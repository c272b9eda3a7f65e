// A list for messages that may announce more rows than they contain: if the number of rows exceeds `Most`, only `Most`
// rows follow. A `List` would read the next fields as rows, too.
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
