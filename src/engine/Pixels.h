// Memory for the pixels of pictures. For large pictures, it asks the system for huge pages of 2 MB. With small pages,
// the first accesses to them can take longer than unpacking the picture.
#pragma once
#include <sys/mman.h>

#include <cstdint>
#include <new>
#include <vector>

template <class Byte>
struct PixelMemory {
    using value_type = Byte;
    static constexpr size_t page = 2 << 20;

    Byte* allocate(size_t count) {
        if (!isLarge(count)) return static_cast<Byte*>(::operator new(count));
        void* memory = mmap(nullptr, wholePages(count), PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
        if (memory == MAP_FAILED) throw std::bad_alloc();
        madvise(memory, wholePages(count), MADV_HUGEPAGE);
        return static_cast<Byte*>(memory);
    }
    void deallocate(Byte* memory, size_t count) {
        if (isLarge(count))
            munmap(memory, wholePages(count));
        else
            ::operator delete(memory);
    }
    bool operator==(const PixelMemory&) const = default;

private:
    static bool isLarge(size_t count) { return count > page / 2; }
    static size_t wholePages(size_t count) { return (count + page - 1) / page * page; }
};
using Pixels = std::vector<uint8_t, PixelMemory<uint8_t>>;
