#include "config/TableParser.h"

#include <cstdlib>
#include <cstring>
#include <string>

#include "app/CCGameSysTools.h"
#include "config/Table.h"

namespace {
constexpr bool isBlank(char c) { return c == ' ' || c == '\n' || c == '\r' || c == '\t'; }
constexpr bool endsName(char c) { return isBlank(c) || c == '=' || c == '>' || c == '/' || c == '<' || !c; }

// Walks a text that ends in a zero. A fault stops it everywhere, since `m_at` is then at that end.
class Parser : TableBuilder {
public:
    std::unique_ptr<Table> parse(const std::string& xml, const char*& fault) {
        m_at = xml.c_str();
        m_end = m_at + xml.size();
        m_fault = nullptr;
        m_depth = 0;
        begin(xml.size() + 16);  // what is kept is never longer than its source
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
        if (!m_fault && (m_depth || m_elements.empty())) m_fault = "is cut short";
        fault = m_fault;
        return m_fault ? nullptr : finish();
    }

private:
    void fail(const char* why) {
        if (!m_fault) m_fault = why;
        m_at = m_end;
    }
    void damaged() { fail(m_at < m_end ? "is not well-formed" : "is cut short"); }
    void skipBlanks() {
        while (isBlank(*m_at)) ++m_at;
    }
    void skipTo(const char* mark) {
        const char* found = std::strstr(m_at, mark);
        if (!found) return fail("is cut short");
        m_at = found + std::strlen(mark);
    }

    uint32_t name() {
        for (size_t i = 0; i < m_names.size(); ++i) {
            if (++m_lastName >= m_names.size()) m_lastName = 0;
            const Table::Name known = m_names[m_lastName];
            if (size_t(m_end - m_at) > known.size && !std::memcmp(m_at, &m_text[known.place], known.size) &&
                endsName(m_at[known.size])) {
                m_at += known.size;
                return uint32_t(m_lastName);
            }
        }
        const char* start = m_at;
        while (!endsName(*m_at)) ++m_at;
        if (m_at == start) damaged();
        return number({start, size_t(m_at - start)});
    }

    void openElement() {
        ++m_at;
        if (m_depth == Table::deepest) return fail("nests too deeply");
        if (!m_depth && !m_elements.empty()) return fail("has more than one root");
        open(name());
        m_texts[m_depth++].clear();
        for (;;) {
            skipBlanks();
            if (*m_at == '>') {
                ++m_at;
                return;
            }
            if (*m_at == '/' && m_at[1] == '>') {
                m_at += 2;
                return closed();
            }
            const uint32_t number = name();
            skipBlanks();
            if (*m_at != '=') return damaged();
            ++m_at;
            skipBlanks();
            if (*m_at != '"' && *m_at != '\'') return damaged();
            const char quote = *m_at++;
            const size_t place = m_used;
            char* to = &m_text[place];
            while (*m_at != quote) {
                const char c = *m_at;
                if (c == '&')
                    to = entity(to);
                else if (c == '<' || !c)
                    return damaged();
                else
                    *to++ = isBlank(c) ? ' ' : c, ++m_at;
            }
            ++m_at;
            *to++ = 0;
            m_used = size_t(to - m_text.data());
            attribute(number, uint32_t(place));
        }
    }
    void closeElement() {
        m_at += 2;
        if (!m_depth || name() != m_elements[m_open].name) return damaged();
        skipBlanks();
        if (*m_at != '>') return damaged();
        ++m_at;
        closed();
    }
    void closed() {
        if (const std::string& text = m_texts[--m_depth]; !text.empty()) attribute(Table::ownText, keep(text));
        close();
    }

    // Line ends and tabs lay out the file and belong to no text.
    void characters() {
        std::string outside;
        std::string& text = m_depth ? m_texts[m_depth - 1] : outside;
        while (*m_at && *m_at != '<') {
            if (*m_at == '&') {
                char decoded[8];
                text.append(decoded, entity(decoded));
            } else {
                const char c = *m_at++;
                if (c == ' ' || !isBlank(c)) text += c;
            }
        }
        if (!m_depth && outside.find_first_not_of(' ') != outside.npos) fail("is not well-formed");
        if (!*m_at && m_at < m_end) damaged();
    }
    void special() {
        if (!std::strncmp(m_at, "<!--", 4)) return skipTo("-->");
        if (std::strncmp(m_at, "<![CDATA[", 9) || !m_depth) return damaged();
        const char* start = m_at + 9;
        skipTo("]]>");
        if (m_fault) return;
        for (const char* at = start; at < m_at - 3; ++at)
            if (*at == ' ' || !isBlank(*at)) m_texts[m_depth - 1] += *at;
    }

    // Writes what an entity stands for and returns the place behind it.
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
        if (!c || c > 0x10ffff || *behind != ';') {
            damaged();
            return to;
        }
        m_at = behind + 1;
        return writeUtf8(to, uint32_t(c));
    }
    static char* writeUtf8(char* to, uint32_t c) {
        if (c < 0x80) {
            *to++ = char(c);
            return to;
        }
        const int more = c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
        static constexpr uint32_t first[] = {0, 0xc0, 0xe0, 0xf0};
        *to++ = char(first[more] | c >> (6 * more));
        for (int i = more - 1; i >= 0; --i) *to++ = char(0x80 | ((c >> (6 * i)) & 0x3f));
        return to;
    }

    const char *m_at = nullptr, *m_end = nullptr, *m_fault = nullptr;
    int m_depth = 0;
    std::string m_texts[Table::deepest];
};
}  // namespace

std::unique_ptr<Table> parseTable(const std::string& xml, const char*& fault) {
    thread_local Parser parser;
    return parser.parse(xml, fault);
}

std::unique_ptr<Table> openTable(const std::string& bytes, const char*& fault) {
    const std::string xml = CCGameSysTools::AES_CBC_DECRYPY(bytes);
    if (!xml.empty()) return parseTable(xml, fault);
    fault = "cannot be deciphered";
    return nullptr;
}
