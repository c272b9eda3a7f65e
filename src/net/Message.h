// Reads, writes and measures messages. A message is a plain struct. Its fields stand in the order of transmission:
//
//     struct Packet_C2S_BuyMedal { static constexpr uint32_t cmdId = C_2_S_BUY_MEDAL; uint16_t medalId{}; };
//     struct Packet_S2C_BuyMedal { uint8_t result{}; };
//
// Only messages to the server need a cmdId. These are the usual types of fields:
//
//     uint16_t count{};          // a number, which always needs the {}. Use uint8_t for a flag.
//     std::string text;          // its length in 16 bits, then its bytes
//     Text<36> name;             // its length, then always 36 bytes
//     List<Row> rows;            // the number of rows, then the rows. They are numbers, or structs like a message.
//     std::array<Row, 3> three;  // always three rows
//
// If the server sends a field only in some cases, the message needs a function `walk`. It passes the fields to `io`,
// which reads, writes or measures them:
//
//     constexpr void walk(auto& io) { io(kind); if (kind == 3) io(rewards); }
#pragma once
#include <algorithm>
#include <array>
#include <bit>
#include <string>
#include <string_view>
#include <vector>

#include "net/Buffer.h"
#include "net/commands.h"
#include "net/fields.h"

static_assert(std::endian::native == std::endian::little);

template <class IO>
struct Walker {
    constexpr void operator()(auto&... fields) { (walk(static_cast<IO&>(*this), fields), ...); }
};
struct Reader : Walker<Reader> {
    explicit Reader(Rorize::Buffer& buffer) : in(buffer) {}
    void raw(void* to, size_t length) { in.copyOut(to, length); }
    Rorize::Buffer& in;
};
struct Writer : Walker<Writer> {
    explicit Writer(Rorize::Buffer& buffer) : out(buffer) {}
    void raw(const void* from, size_t length) { out.copyIn(from, length); }
    Rorize::Buffer& out;
};
struct Sizer : Walker<Sizer> {
    constexpr void raw(const void*, size_t length) { size += length; }
    size_t size = 0;
};
// True if the class `IO` reads messages. False if it writes or measures them.
template <class IO>
constexpr bool reads = std::is_same_v<IO, Reader>;

template <class IO, class T>
constexpr void walk(IO& io, T& field) {
    if constexpr (requires { field.walk(io); }) {
        field.walk(io);
    } else if constexpr (std::is_arithmetic_v<T>) {
        static_assert(!std::is_same_v<T, bool>, "take uint8_t: the byte may be neither 0 nor 1");
        // Reading the number at compile time makes g++ reject a field that was declared without {}. The value of such a
        // field would be undefined.
        if constexpr (std::is_same_v<IO, Sizer>) field = T(field);
        io.raw(&field, sizeof field);
    } else if constexpr (std::is_same_v<T, std::string>) {
        uint16_t length = uint16_t(std::min<size_t>(field.size(), UINT16_MAX));
        io.raw(&length, 2);
        if constexpr (reads<IO>) field.resize(std::min<size_t>(length, io.in.left()));
        io.raw(field.data(), std::min<size_t>(length, field.size()));
        if constexpr (reads<IO>)
            if (field.size() < length) io.in.fallShort();
    } else if constexpr (requires { std::tuple_size<T>::value; }) {
        if constexpr (std::is_arithmetic_v<typename T::value_type> && !std::is_same_v<IO, Sizer>)
            io.raw(field.data(), sizeof field);
        else
            for (auto& one : field) walk(io, one);
    } else {
        eachField(field, [&](auto&... each) { io(each...); });
    }
}
// The size of a newly created message in bytes. All its strings and lists are empty.
template <class T>
constexpr size_t measureWire() {
    if constexpr (std::is_arithmetic_v<T>) {
        return sizeof(T);
    } else {
        T none;
        Sizer sizer;
        sizer(none);
        return sizer.size;
    }
}
#ifdef __clang__  // clang 14 can't create a string of libstdc++ 12 at compile time
template <class T>
const size_t wireSize = measureWire<T>();
#else
template <class T>
constexpr size_t wireSize = measureWire<T>();
#endif

// Replaces line breaks, tabs and the like with blanks. Otherwise a player's name could take several lines.
std::string oneLine(std::string text);

// A text without line breaks, only for display. It can differ from the text that the server has sent, so don't send it
// back.
struct TextLine : std::string {
    using std::string::string;
    constexpr void walk(auto& io) {
        std::string& text = *this;
        io(text);
        if constexpr (reads<std::remove_cvref_t<decltype(io)>>) text = oneLine(text);
    }
};

// The length of a text, then always N bytes. The bytes stay as they arrived, so a name can be sent back to the server.
template <size_t N, class Length = uint16_t>
struct Text {
    Length length = 0;
    std::array<char, N> area{};

    Text() = default;
    constexpr Text(std::string_view text) {
        size_t most = std::min(text.size(), N);
        if (most < text.size())
            while (most > 0 && (text[most] & 0xc0) == 0x80) --most;  // don't cut a UTF-8 character in two
        length = Length(most);
        std::copy_n(text.data(), most, area.data());
    }
    constexpr Text(const char* text) : Text(std::string_view(text)) {}
    constexpr Text(const std::string& text) : Text(std::string_view(text)) {}
    // The text as the server sent it. Use it for whatever goes back to the server.
    std::string exact() const { return {area.data(), std::min<size_t>(length, N)}; }
    // The text for display. If N is less than 200, line breaks become blanks.
    std::string str() const { return N < 200 ? oneLine(exact()) : exact(); }
    friend bool operator==(const Text& a, const Text& b) { return a.str() == b.str(); }
    template <class IO>
    constexpr void walk(IO& io) {
        io.raw(&length, sizeof length);
        io.raw(area.data(), N);
    }
};

// The name of a player in a request. The server only finds him by the exact name, but `str()` may have changed it for
// display. So the constructor from a string is explicit: nobody should pass the result of `str()` by accident.
struct PlayerName : Text<36> {
    PlayerName() = default;
    PlayerName(const Text<36>& name) : Text(name) {}
    explicit PlayerName(const std::string& exactName) : Text(exactName) {}
};

// The number of rows, then the rows. If the message ends too early, the last rows are missing or incomplete. If there
// are more than `Most` rows, the list skips the others.
template <class Row, class Count = uint16_t, size_t Most = SIZE_MAX>
struct List : std::vector<Row> {
    static_assert(Most == SIZE_MAX || std::is_trivially_copyable_v<Row>, "only rows of one size can be passed over");
    using std::vector<Row>::vector;
    Count count = 0;  // the number that the server sent; size() can be smaller

    template <class IO>
    constexpr void walk(IO& io) {
        if constexpr (std::is_same_v<IO, Writer>) count = Count(this->size());
        io.raw(&count, sizeof count);
        if constexpr (reads<IO>) {
            const size_t told = count > 0 ? size_t(count) : 0, there = std::min(told, io.in.left() / wireSize<Row>);
            this->assign(std::min(there, Most), Row{});
            for (auto& row : *this) io(row);
            // If the message ends inside the list, skip the rest. It is a part of a row, not the next field.
            if (there < told)
                io.in.fallShort();
            else if (told > Most)
                io.in.consume((told - Most) * wireSize<Row>);
        } else {
            for (auto& row : *this) io(row);
        }
    }
};

// The length of all rows in bytes (16 bits), then the rows. If `Area` isn't 0, the rows are padded to `Area` bytes.
// Drops a last row that is cut off. Only the server sends such blocks.
template <class Row, size_t Area = 0>
struct Block : std::vector<Row> {
    using std::vector<Row>::vector;

    template <class IO>
    constexpr void walk(IO& io) {
        uint16_t used = 0;
        io(used);
        if constexpr (reads<IO>) {
            readRows(io.in, used);
        } else {
            static_assert(std::is_same_v<IO, Sizer>);
            io.raw(nullptr, Area);
        }
    }

private:
    void readRows(Rorize::Buffer& in, uint16_t used) {
        const size_t length = std::min<size_t>({used, Area ? Area : used, in.left()});
        Rorize::Buffer block(in.left() ? in.data.substr(in.idx, length) : "", in.arrived);
        in.consume(Area ? Area : used);
        Reader reader(block);
        this->clear();
        this->reserve(length / wireSize<Row>);
        while (block.left() >= wireSize<Row>) {
            reader(this->emplace_back());
            if (block.idx > length) this->pop_back();
        }
    }
};

// The local time in seconds at which the message arrived. Add it to a message as a field. It is set when the message is
// read, and takes no bytes.
struct Arrived {
    int64_t at = 0;
    template <class IO>
    constexpr void walk(IO& io) {
        if constexpr (reads<IO>) at = io.in.arrived;
    }
    // Returns the current time or, while a message is handled, the time at which that message arrived.
    static int64_t now();
};

namespace Rorize {  // the compiler finds these operators here, because `Buffer` is in the same namespace
// `message << in` reads the message from the buffer. `message >> out` writes its id and its fields.
template <class M>
void operator<<(M& message, Buffer& in) {
    Reader reader(in);
    reader(message);
}
template <class M>
void operator>>(const M& message, Buffer& out) {
    out.copyIn(&M::cmdId, 4);
    Writer writer(out);
    M copy = message;
    writer(copy);
}
}  // namespace Rorize
