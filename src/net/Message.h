// A message is a plain struct with its fields in wire order; one walk reads, writes and measures every one of them.
//
//     struct Packet_C2S_AthleticsSave { static constexpr uint32_t id = 1375; uint32_t generalId{}; };
//     struct Packet_S2C_AthleticsSave { uint8_t result{}; };
//
// Numbers carry their {}. Records are structs of the same kind. A message with a rule of its own has a member
// `constexpr void walk(auto& io)` that walks its fields one by one.
#pragma once
#include <algorithm>
#include <array>
#include <bit>
#include <string_view>
#include <vector>

#include "net/Buffer.h"
#include "net/fields.h"

static_assert(std::endian::native == std::endian::little);

struct Reader {
    Rorize::Buffer& in;
    void raw(void* to, size_t length) { in.copyOut(to, length); }
};
struct Writer {
    Rorize::Buffer& out;
    void raw(const void* from, size_t length) { out.copyIn(from, length); }
};
struct Sizer {
    size_t size = 0;
    constexpr void raw(const void*, size_t length) { size += length; }
};
template <class IO>
constexpr bool reads = std::is_same_v<IO, Reader>;

template <class IO, class T>
constexpr void walk(IO& io, T& field) {
    if constexpr (requires { field.walk(io); }) {
        field.walk(io);
    } else if constexpr (std::is_arithmetic_v<T>) {
        if constexpr (std::is_same_v<IO, Sizer>) field = T(field);  // a field without its {} does not compile
        io.raw(&field, sizeof field);
    } else if constexpr (requires { std::tuple_size<T>::value; }) {
        for (auto& one : field) walk(io, one);
    } else {
        eachField(field, [&](auto&... each) { (walk(io, each), ...); });
    }
}
// Bytes on the wire, a list counted as empty.
template <class T>
constexpr size_t wireSize = [] {
    T none;
    Sizer sizer;
    walk(sizer, none);
    return sizer.size;
}();

// A 16-bit length, then always N bytes.
template <size_t N>
struct Text {
    uint16_t length = 0;
    std::array<char, N> area{};

    Text() = default;
    Text(std::string_view text) : length(uint16_t(std::min(text.size(), N))) {
        std::copy_n(text.data(), length, area.data());
    }
    Text(const char* text) : Text(std::string_view(text)) {}
    Text(const std::string& text) : Text(std::string_view(text)) {}
    std::string str() const { return {area.data(), std::min<size_t>(length, N)}; }
    friend bool operator==(const Text& a, const Text& b) { return a.str() == b.str(); }
    constexpr void walk(auto& io) {
        io.raw(&length, 2);
        io.raw(area.data(), N);
    }
};

// A count, then that many rows. Never more than the bytes that are left can hold; rows beyond `Most` are passed over.
template <class Row, class Count = uint16_t, size_t Most = SIZE_MAX>
struct List : std::vector<Row> {
    static_assert(Most == SIZE_MAX || std::is_trivially_copyable_v<Row>, "only rows of one size can be passed over");
    using std::vector<Row>::vector;
    Count count = 0;  // as the server sent it

    template <class IO>
    constexpr void walk(IO& io) {
        if constexpr (std::is_same_v<IO, Writer>) count = Count(this->size());
        io.raw(&count, sizeof count);
        if constexpr (reads<IO>) {
            const size_t rows = count > 0 ? std::min<size_t>(size_t(count), io.in.left() / wireSize<Row>) : 0;
            this->assign(std::min(rows, Most), Row{});
            for (auto& row : *this) ::walk(io, row);
            if (rows > Most) io.in.consume((rows - Most) * wireSize<Row>);
        } else {
            for (auto& row : *this) ::walk(io, row);
        }
    }
};

// Not on the wire: the local time at which the message was read.
struct Arrived {
    int64_t at = 0;
    template <class IO>
    constexpr void walk(IO&) {
        if constexpr (reads<IO>) at = now();
    }

private:
    static int64_t now();
};

namespace Rorize {  // found through the buffer
template <class M>
void operator<<(M& message, Buffer& in) {
    Reader reader{in};
    walk(reader, message);
}
template <class M>
void operator>>(const M& message, Buffer& out) {
    out.copyIn(&M::id, 4);
    Writer writer{out};
    M copy = message;
    walk(writer, copy);
}
}  // namespace Rorize
