// eachField(message, f) calls f with all fields of a plain struct: f(first, second, third). C++ can only unpack a
// struct into a fixed number of names, so there is one case for each number of fields.
#pragma once
#include <cstddef>
#include <type_traits>

struct AnyField {
    template <class T>
    constexpr operator T() const;
};
// Counts the fields of M. It adds values to the initializer `M{…}` until the compiler rejects it.
template <class M, class... A>
consteval size_t fieldCount() {
    if constexpr (requires { M{A{}..., AnyField{}}; })
        return fieldCount<M, A..., AnyField>();
    else
        return sizeof...(A);
}

// clang-format off
#define F1 f1
#define F2 F1, f2
#define F3 F2, f3
#define F4 F3, f4
#define F5 F4, f5
#define F6 F5, f6
#define F7 F6, f7
#define F8 F7, f8
#define F9 F8, f9
#define F10 F9, f10
#define F11 F10, f11
#define F12 F11, f12
#define F13 F12, f13
#define F14 F13, f14
#define F15 F14, f15
#define F16 F15, f16
#define F17 F16, f17
#define F18 F17, f18
#define F19 F18, f19
#define F20 F19, f20
#define F21 F20, f21
#define F22 F21, f22
#define F23 F22, f23
#define F24 F23, f24
#define F25 F24, f25
#define F26 F25, f26
#define F27 F26, f27
#define F28 F27, f28
#define F29 F28, f29
#define F30 F29, f30
#define F31 F30, f31
#define F32 F31, f32
#define F33 F32, f33
#define F34 F33, f34
#define F35 F34, f35
#define F36 F35, f36
#define F37 F36, f37
#define F38 F37, f38
#define F39 F38, f39
#define F40 F39, f40
#define CASE(n) else if constexpr (N == n) { auto& [F##n] = m; f(F##n); }
constexpr void eachField(auto& m, auto f) {
    constexpr size_t N = fieldCount<std::remove_cvref_t<decltype(m)>>();
    if constexpr (N == 0) {}
    CASE(1) CASE(2) CASE(3) CASE(4) CASE(5) CASE(6) CASE(7) CASE(8) CASE(9) CASE(10)
    CASE(11) CASE(12) CASE(13) CASE(14) CASE(15) CASE(16) CASE(17) CASE(18) CASE(19) CASE(20)
    CASE(21) CASE(22) CASE(23) CASE(24) CASE(25) CASE(26) CASE(27) CASE(28) CASE(29) CASE(30)
    CASE(31) CASE(32) CASE(33) CASE(34) CASE(35) CASE(36) CASE(37) CASE(38) CASE(39) CASE(40)
    else static_assert(N <= 40, "group some fields in a struct of their own");
}
#undef CASE
// clang-format on
