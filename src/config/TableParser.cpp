/*
 * Turns the XML text of a table into flat arrays in a single pass. The main loop chooses a method
 * by the next one or two bytes, and each method moves `m_at` behind what it has read. Attribute
 * values go straight into `m_text`, while the text between tags is gathered per open element and
 * stored when the element closes. The first error is remembered and ends the pass. Each thread has
 * a parser of its own, which reuses its buffers for the next table.
 */
#include "config/TableParser.h"

#include <algorithm>
#include <bit>
#include <cstdlib>
#include <cstring>

#include "app/Cipher.h"
#include "config/Table.h"

namespace {
constexpr bool isBlank(char c) { return c == ' ' || c == '\n' || c == '\r' || c == '\t'; }
// The zero byte counts as an end too, so reading a name stops at the end of the text.
constexpr bool endsName(char c) { return isBlank(c) || c == '=' || c == '>' || c == '/' || c == '<' || !c; }

template <class Word>
Word load(const char* at) {
    Word word;
    std::memcpy(&word, at, sizeof word);
    return word;
}
// Compares the first and the last `Word` of two texts. If the texts are one to two `Word`s long, this covers every
// byte.
template <class Word>
bool isSame(const char* a, const char* b, size_t size) {
    // With 11 bytes and an 8-byte `Word`, `last` is 3, so the two comparisons cover bytes 0 to 7
    // and 3 to 10.
    const size_t last = size - sizeof(Word);
    return load<Word>(a) == load<Word>(b) && load<Word>(a + last) == load<Word>(b + last);
}
// The caller must make sure that `text` has at least as many bytes as `name`, because they are
// read without a check.
bool startsWith(const char* text, const std::string& name) {
    const size_t size = name.size();
    if (size > 16) return !std::memcmp(text, name.data(), size);
    if (size >= 8) return isSame<uint64_t>(text, name.data(), size);
    if (size >= 4) return isSame<uint32_t>(text, name.data(), size);
    return size < 2 ? *text == name[0] : isSame<uint16_t>(text, name.data(), size);
}

// Returns how many of the next 8 bytes come before the closing quote, "&", "<" or a byte below 0x20.
size_t plainBytes(uint64_t bytes, char quote) {
    constexpr uint64_t ones = 0x0101010101010101, tops = ones * 0x80;
    const auto find = [&](char c) {
        const uint64_t other = bytes ^ ones * uint8_t(c);
        // The top bit of a byte gets set where that byte equals `c`. A borrow can also set it
        // wrongly, but only in bytes above a real match, and the lowest match is all that counts.
        return (other - ones) & ~other;
    };
    const uint64_t low = (bytes - ones * ' ') & ~bytes;
    const uint64_t found = (find(quote) | find('&') | find('<') | low) & tops;
    // If the third byte is the first match, the lowest set bit is 23, and 23 / 8 gives 2. Without
    // a match, `countr_zero` returns 64, which gives 8. The first byte in memory must be the
    // lowest one of the number, as on little-endian processors.
    return size_t(std::countr_zero(found)) / 8;
}

// `m_at` is the parser's position. After an error, it points to the zero byte at the end of the text, so all loops end.
class Parser {
public:
    std::unique_ptr<Table> parse(const std::string& xml, const char*& fault) {
        m_at = xml.c_str();
        m_end = m_at + xml.size();
        m_fault = nullptr;
        m_depth = 0;
        m_kind = 0;
        m_kinds.clear();
        m_elements.clear();
        // Values are copied 8 bytes at a time, so the buffer must be a little larger than the XML text. The buffer's
        // first byte stays 0, because elements without text refer to it.
        if (m_text.size() < xml.size() + 9) m_text.resize(xml.size() + 9);
        m_used = 1;
        if (!std::strncmp(m_at, "\xef\xbb\xbf", 3)) m_at += 3;
        while (m_at < m_end) {
            if (*m_at != '<')
                characters();
            else if (m_at[1] == '/')
                closeElement();
            else if (m_at[1] == '?')
                skipTo("?>");
            else if (m_at[1] == '!')
                special();
            else
                openElement();
        }
        // After an earlier error this changes nothing, because `fail` keeps the first reason.
        if (m_depth || m_elements.empty()) fail("is cut short");
        fault = m_fault;
        if (m_fault) return nullptr;
        auto table = std::make_unique<Table>();
        // The arrays are copied and not moved, so that the parser keeps its memory for the next
        // table.
        table->kinds = m_kinds;
        table->elements = m_elements;
        table->text.assign(m_text.begin(), m_text.begin() + std::ptrdiff_t(m_used));
        return table;
    }

private:
    void fail(const char* why) {
        if (!m_fault) m_fault = why;
        m_at = m_end;
    }
    // This judges by the position, so call it while `m_at` is still at the mistake.
    void damaged() { fail(m_at < m_end ? "is not well-formed" : "is cut short"); }
    void skipBlanks() {
        while (isBlank(*m_at)) ++m_at;
    }
    void skipTo(const char* mark) {
        const char* found = std::strstr(m_at, mark);
        if (!found) return fail("is cut short");
        m_at = found + std::strlen(mark);
    }
    // The check of the byte behind the name keeps "item" from matching "items".
    bool isNext(const std::string& name) const {
        return size_t(m_end - m_at) > name.size() && !std::memcmp(m_at, name.data(), name.size()) &&
               endsName(m_at[name.size()]);
    }
    std::string name() {
        const char* start = m_at;
        while (!endsName(*m_at)) ++m_at;
        if (m_at == start) damaged();
        return {start, m_at};
    }

    void openElement() {
        ++m_at;
        // `m_open` and `m_texts` have room for `deepest` levels.
        if (m_depth == Table::deepest) return fail("nests too deeply");
        if (!m_depth && !m_elements.empty()) return fail("has more than one root");
        // The position must be taken before `readKind`, which already stores the values.
        const auto element = uint32_t(m_elements.size()), values = uint32_t(m_used);
        const size_t kind = readKind();
        m_elements.push_back({uint32_t(kind), m_depth ? m_open[m_depth - 1] : Table::none, element + 1, values, 0});
        m_open[m_depth] = element;
        m_texts[m_depth++].clear();
        if (*m_at == '/') ++m_at, closed();
        // The step back keeps `m_at` from passing the end of the text, and lets `damaged` see
        // whether the text ended here.
        if (*m_at++ != '>') --m_at, damaged();
    }
    // Reads the name and the attributes of an element. First tries those of the previous element, because that is
    // faster.
    size_t readKind() {
        // Goes round the known kinds once, beginning with the latest. It compares only the names,
        // so the kind it finds may have other attributes.
        size_t tries = 0;
        while (tries < m_kinds.size() && !isNext(m_kinds[m_kind].name)) ++tries, m_kind = (m_kind + 1) % m_kinds.size();
        Table::Kind other;
        if (tries < m_kinds.size()) {
            const auto& [name, attributes] = m_kinds[m_kind];
            m_at += name.size();
            const auto read = readExpected(attributes);
            skipBlanks();
            if (read == attributes.end() && (*m_at == '>' || *m_at == '/')) return m_kind;
            // The values of these attributes are already stored, so their names must be kept. If
            // "id, name, icon" was expected and "id, name, size" comes, `other` starts with "id,
            // name", and the loop below adds "size".
            other = {name, {attributes.begin(), read}};
        } else {
            other.name = name();
        }
        for (skipBlanks(); *m_at != '>' && *m_at != '/' && !m_fault; skipBlanks()) {
            other.attributes.push_back(name());
            readValue();
        }
        // The order of the attributes matters in this comparison, because a value is found by its
        // place.
        m_kind = size_t(std::find(m_kinds.begin(), m_kinds.end(), other) - m_kinds.begin());
        if (m_kind == m_kinds.size()) m_kinds.push_back(std::move(other));
        return m_kind;
    }
    // Reads attributes quickly if they have exactly these names, in this order. Returns the first name that it couldn't
    // read.
    std::vector<std::string>::const_iterator readExpected(const std::vector<std::string>& names) {
        auto name = names.begin();
        // `at` and `to` move on only after a complete attribute. If one can't be read here,
        // `readValue` later reads it from its beginning and overwrites the bytes that were copied
        // for it.
        const char* at = m_at;
        char* to = &m_text[m_used];
        for (; name != names.end(); ++name) {
            while (isBlank(*at)) ++at;
            const size_t size = name->size();
            if (m_end - at < std::ptrdiff_t(size + 2) || !startsWith(at, *name) || at[size] != '=') break;
            const char quote = at[size + 1];
            if (quote != '"' && quote != '\'') break;
            const char* from = at + size + 2;
            char* end = to;
            // Each round copies 8 bytes but advances only by the plain ones. A value of 11 bytes
            // takes two rounds, with 8 and 3, and the surplus is overwritten. Entities, line ends
            // and the last few bytes of the XML are left to `readValue`.
            for (size_t plain = 8; plain == 8 && m_end - from >= 8; from += plain, end += plain) {
                const auto bytes = load<uint64_t>(from);
                std::memcpy(end, &bytes, 8);
                plain = plainBytes(bytes, quote);
            }
            if (*from != quote) break;
            *end = 0;
            to = end + 1;
            at = from + 1;
        }
        m_at = at;
        m_used = size_t(to - m_text.data());
        return name;
    }
    void readValue() {
        skipBlanks();
        if (*m_at != '=') return damaged();
        ++m_at;
        skipBlanks();
        const char quote = *m_at;
        if (quote != '"' && quote != '\'') return damaged();
        char* to = &m_text[m_used];
        // A line end or a tab in a value becomes a space. If `entity` fails, `m_at` is at the
        // final zero byte, and the next round returns.
        for (++m_at; *m_at != quote;) {
            if (*m_at == '&')
                to = entity(to);
            else if (*m_at == '<' || !*m_at)
                return damaged();
            else
                *to++ = isBlank(*m_at) ? ' ' : *m_at, ++m_at;
        }
        ++m_at;
        *to++ = 0;
        m_used = size_t(to - m_text.data());
    }
    void closeElement() {
        m_at += 2;
        // Only the innermost open element may be closed, so crossed tags are an error.
        if (!m_depth || !isNext(m_kinds[m_elements[m_open[m_depth - 1]].kind].name)) return damaged();
        skipTo(">");
        closed();
    }
    void closed() {
        Table::Element& element = m_elements[m_open[--m_depth]];
        element.end = uint32_t(m_elements.size());
        // Without text, `text` stays 0 and refers to the empty text at the start of the buffer.
        // Text around child elements is joined: "<a>x<b/>y</a>" gives "xy".
        if (m_texts[m_depth].empty()) return;
        element.text = uint32_t(m_used);
        const size_t size = m_texts[m_depth].size() + 1;
        std::memcpy(&m_text[m_used], m_texts[m_depth].c_str(), size);
        m_used += size;
    }

    // Reads the text between two tags, without line ends and tabs.
    void characters() {
        m_outside.clear();
        std::string& text = m_depth ? m_texts[m_depth - 1] : m_outside;
        while (*m_at && *m_at != '<') {
            if (*m_at == '&') {
                char decoded[4];
                const char* const end = entity(decoded);
                if (end > decoded && (*decoded == ' ' || !isBlank(*decoded)))
                    text.append(decoded, size_t(end - decoded));
            } else {
                const char c = *m_at++;
                if (c == ' ' || !isBlank(c)) text += c;
            }
        }
        // Outside the root, only blanks are allowed. This calls `fail` directly, because `damaged`
        // would report a cut text if the stray characters reach the end.
        if (m_outside.find_first_not_of(' ') != m_outside.npos) fail("is not well-formed");
        // A zero byte in the middle of the text stops the loop above. Without this error, `parse`
        // would call this method again and again at the same place.
        if (!*m_at && m_at < m_end) damaged();
    }
    void special() {
        if (!std::strncmp(m_at, "<!--", 4)) return skipTo("-->");
        if (std::strncmp(m_at, "<![CDATA[", 9) || !m_depth) return damaged();
        const char* start = m_at + 9;
        skipTo("]]>");
        if (m_fault) return;
        // The last three bytes before `m_at` are the closing mark. Entities aren't decoded here.
        for (const char* at = start; at < m_at - 3; ++at)
            if (*at == ' ' || !isBlank(*at)) m_texts[m_depth - 1] += *at;
    }

    // Decodes an entity like "&lt;", and stores the character at `to`. Returns the position after the stored character.
    char* entity(char* to) {
        static constexpr struct {
            std::string_view name;
            char value;
        } known[] = {{"&lt;", '<'}, {"&gt;", '>'}, {"&amp;", '&'}, {"&quot;", '"'}, {"&apos;", '\''}};
        for (const auto& one : known)
            if (!std::strncmp(m_at, one.name.data(), one.name.size())) {
                m_at += one.name.size();
                *to++ = one.value;
                return to;
            }
        char* behind = nullptr;
        unsigned long c = 0;
        if (m_at[1] == '#')
            c = m_at[2] == 'x' ? std::strtoul(m_at + 3, &behind, 16) : std::strtoul(m_at + 2, &behind, 10);
        // `c` must be checked first: for an unknown name like "&x;" it is 0 and `behind` is still
        // null.
        if (!c || c > 0x10ffff || *behind != ';') {
            damaged();
            return to;
        }
        m_at = behind + 1;
        if (c < 0x80) {
            *to++ = char(c);
            return to;
        }
        // Encodes the character as UTF-8. For 0xe9, `more` is 1, and the bytes are 0xc0 | 3 = 0xc3
        // and 0x80 | 0x29 = 0xa9.
        static constexpr unsigned long first[] = {0, 0xc0, 0xe0, 0xf0};
        const int more = c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
        *to++ = char(first[more] | c >> (6 * more));
        for (int i = more - 1; i >= 0; --i) *to++ = char(0x80 | ((c >> (6 * i)) & 0x3f));
        return to;
    }

    const char *m_at = nullptr, *m_end = nullptr, *m_fault = nullptr;
    std::vector<Table::Kind> m_kinds;
    std::vector<Table::Element> m_elements;
    std::vector<char> m_text;
    // `m_used` is where the next text goes in `m_text`, and `m_kind` is the kind of the latest
    // element.
    size_t m_used = 0, m_kind = 0;
    int m_depth = 0;
    uint32_t m_open[Table::deepest];
    std::string m_texts[Table::deepest], m_outside;
};
}  // namespace

std::unique_ptr<Table> parseTable(const std::string& xml, const char*& fault) {
    thread_local Parser parser;
    return parser.parse(xml, fault);
}

std::unique_ptr<Table> openTable(std::string bytes, const char*& fault) {
    thread_local Cipher cipher;
    size_t length = bytes.size();
    const bool whole = cipher.decipher(bytes.data(), length);
    // The parser takes the end of the text from the string's size, so the new length must be set
    // first.
    bytes.resize(length);
    if (whole) return parseTable(bytes, fault);
    fault = "cannot be deciphered. Either it is damaged, or the setting cipher_key is wrong";
    return nullptr;
}
